#pragma once

#include "streams/NMemoryBlock.h"
#include "streams/NStream.h"

/** Reads and writes bytes in memory. */
class NMemoryStream final : public NStream {
public:
    NMemoryStream() = default;

    /** Reads a block in place; copies it on the first write. */
    explicit NMemoryStream(NMemoryBlock block) : shared_(std::move(block)) {}

    void Write(NBytes bytes) override;
    NWritableBytes Read(NWritableBytes buffer) override;

    /** Positions outside the data are clamped to it. */
    void Seek(std::int64_t offset, NSeekOrigin origin = NSeekOrigin::Start) override;
    std::int64_t GetPosition() override { return static_cast<std::int64_t>(position_); }
    std::int64_t GetSize() override { return static_cast<std::int64_t>(GetBytes().size()); }
    bool IsEnd() override { return position_ == GetBytes().size(); }
    void Flush() override {}

    /** All bytes, wherever the position is. Valid until the next write. */
    NBytes GetBytes() const { return own_.empty() ? shared_.Bytes() : own_; }

    /** All bytes, shared: later writes go to a copy. */
    NMemoryBlock GetSharedBlock();

private:
    std::vector<std::uint8_t> own_;  // one of the two is empty
    NMemoryBlock shared_;
    std::size_t position_ = 0;
};
