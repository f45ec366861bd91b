#pragma once

#include <array>
#include <zlib.h>

#include "streams/NStream.h"

/** Compresses what is written into another stream, or decompresses what is read from it, in zlib format. */
class NZLibStream final : public NStream {
public:
    enum class Mode { Compress, Decompress };

    // A few compressed bytes can expand to more than there is memory. Reading throws beyond the first of
    // these sizes, and beyond the second one when the data has grown more times than data of any use does.
    static constexpr std::int64_t mostInflatedBytes = 1 << 28;
    static constexpr std::int64_t mostUnlikelyBytes = 1 << 24;
    static constexpr std::int64_t likelyRatio = 64;

    /** A quality of 1 to 10 stores the data uncompressed, 91 to 100 makes it as small as possible. */
    NZLibStream(NStream& inner, Mode mode, int quality = 100);
    NZLibStream(const NZLibStream&) = delete;
    ~NZLibStream() override;

    void Write(NBytes bytes) override;

    /** Ends the compressed data. Without it nobody can read them. */
    void Finish() { Deflate({}, Z_FINISH); }

    NWritableBytes Read(NWritableBytes buffer) override;
    /** True once a read has reached the end of the data. */
    bool IsEnd() override { return isAtEnd_; }

    /** Counts uncompressed bytes. */
    std::int64_t GetPosition() override;
    void Flush() override { inner_.Flush(); }
    NStream& GetSubstream() override { return inner_; }

private:
    void Deflate(NBytes bytes, int flush);
    /** False when the data is damaged or ends too early. */
    bool Inflate();
    bool IsTooLarge() const;

    NStream& inner_;
    Mode mode_;
    bool isAtEnd_ = false;
    z_stream zlib_{};
    std::array<std::uint8_t, 4096> compressed_;
};
