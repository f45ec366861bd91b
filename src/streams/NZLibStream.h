#pragma once

#include <array>
#include <zlib.h>

#include "streams/NStream.h"

/** Writes to another stream what it compresses, or reads from it what it decompresses, in zlib's format. */
class NZLibStream final : public NStream {
public:
    enum class Mode { Compress, Decompress };

    /** With a quality of 1 to 10 the data is only wrapped, with 91 to 100 it becomes as small as possible. */
    NZLibStream(NStream& inner, Mode mode, int quality = 100);
    NZLibStream(const NZLibStream&) = delete;
    ~NZLibStream() override;

    void Write(NBytes bytes) override;

    /** Writes the last of the compressed data: without it nobody can read the rest. */
    void Finish() { Deflate({}, Z_FINISH); }

    NWritableBytes Read(NWritableBytes buffer) override;
    /** True when a read has met the end of the data. */
    bool IsEnd() override { return isAtEnd_; }

    /** Counts the bytes as they are outside of the compressed data. */
    std::int64_t GetPosition() override;
    void Flush() override { inner_.Flush(); }
    NStream& GetSubstream() override { return inner_; }

private:
    void Deflate(NBytes bytes, int flush);
    /** False when the data is damaged or ends too early. */
    bool Inflate();

    NStream& inner_;
    Mode mode_;
    bool isAtEnd_ = false;
    z_stream zlib_{};
    std::array<std::uint8_t, 4096> compressed_;
};
