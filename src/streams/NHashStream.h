#pragma once

#include <array>
#include <vector>

#include "streams/NStream.h"

/** Computes the digest of all that is written to it. Call Finish, then GetDigest. */
class NHashStream : public NStream {
public:
    void Write(NBytes bytes) override;
    void Finish();

    /** Starts a new digest. */
    void Reset();

    /** Valid until the next Reset. */
    NBytes GetDigest() const;
    NString GetDigestHex() const;

protected:
    using Block = std::array<std::uint32_t, 16>;

    /** The final state is the digest, as little-endian words. */
    explicit NHashStream(std::vector<std::uint32_t> initialState)
        : initialState_(std::move(initialState)), state_(initialState_) {}

    virtual void ProcessBlock(const Block& words, std::span<std::uint32_t> state) const = 0;

private:
    std::vector<std::uint32_t> initialState_;
    std::vector<std::uint32_t> state_;
    std::array<std::uint8_t, sizeof(Block)> block_{};
    std::uint64_t size_ = 0;
};
