/*
 * Passes data through zlib, with compressed_ holding the compressed side on its way to or from
 * inner_. Compressing runs from Write through Deflate and needs Finish at the end; decompressing
 * runs from Read through Inflate, which refills compressed_. Between reads, zlib_ keeps its place
 * in compressed_, so unused input waits there for the next one.
 */
#include "streams/NZLibStream.h"

#include <algorithm>

#include "core/NException.h"

namespace {

/** zlib counts in 32 bits. */
constexpr std::size_t mostAtOnce = 1 << 30;

}  // namespace

NZLibStream::NZLibStream(NStream& inner, Mode mode, int quality) : inner_(inner), mode_(mode) {
    // Quality 100 gives level 9, 50 gives 4 and 10 gives 0.
    const int level = std::clamp((quality - 1) / 10, 0, 9);
    if (mode == Mode::Compress && deflateInit(&zlib_, level) != Z_OK)
        throw NException("Could not initialize deflating.", 257);
    if (mode == Mode::Decompress && inflateInit(&zlib_) != Z_OK)
        throw NException("Could not initialize inflating.", 257);
}

NZLibStream::~NZLibStream() { mode_ == Mode::Compress ? deflateEnd(&zlib_) : inflateEnd(&zlib_); }

void NZLibStream::Write(NBytes bytes) {
    while (!bytes.empty()) {
        const NBytes piece = bytes.first(std::min(bytes.size(), mostAtOnce));
        Deflate(piece, Z_NO_FLUSH);
        bytes = bytes.subspan(piece.size());
    }
}

void NZLibStream::Deflate(NBytes bytes, int flush) {
    zlib_.next_in = const_cast<std::uint8_t*>(bytes.data());
    zlib_.avail_in = static_cast<uInt>(bytes.size());
    // A full buffer may mean that more output is waiting, so only a partly filled one ends the
    // loop.
    do {
        zlib_.next_out = compressed_.data();
        zlib_.avail_out = compressed_.size();
        // Writing after Finish ends up here. Z_BUF_ERROR passes, as it only says that nothing was
        // left to do.
        if (deflate(&zlib_, flush) == Z_STREAM_ERROR) ThrowNotImplemented("write to stream");
        const NBytes produced(compressed_.data(), zlib_.next_out);
        if (!produced.empty()) inner_.Write(produced);
    } while (zlib_.avail_out == 0);
}

NWritableBytes NZLibStream::Read(NWritableBytes buffer) {
    buffer = buffer.first(std::min(buffer.size(), mostAtOnce));
    zlib_.next_out = buffer.data();
    zlib_.avail_out = static_cast<uInt>(buffer.size());
    bool isValid = true;
    while (isValid && !isAtEnd_ && zlib_.avail_out > 0) isValid = Inflate();
    if (IsTooLarge()) throw NException("The compressed stream is too large.", 256);

    const NWritableBytes inflated = buffer.first(buffer.size() - zlib_.avail_out);
    const bool isStuck = !isValid && inflated.empty();  // all that stands before the damage has been read
    if (isStuck) throw NException("The compressed stream has invalid content.", 256);
    return inflated;
}

bool NZLibStream::IsTooLarge() const {
    const auto inflated = static_cast<std::int64_t>(zlib_.total_out);
    // 20 MiB from 100 KiB is more than 64-fold, so the limit is 16 MiB; from 400 KiB it would be
    // 256 MiB.
    const bool isLikely = inflated / likelyRatio <= static_cast<std::int64_t>(zlib_.total_in);
    return inflated > (isLikely ? mostInflatedBytes : mostUnlikelyBytes);
}

std::int64_t NZLibStream::GetPosition() {
    return static_cast<std::int64_t>(mode_ == Mode::Compress ? zlib_.total_in : zlib_.total_out);
}

bool NZLibStream::Inflate() {
    if (zlib_.avail_in == 0) {
        // Happens only once all earlier input is used, and may also take bytes from inner_ that
        // follow the compressed data.
        const NBytes piece = inner_.Read(compressed_);
        zlib_.next_in = compressed_.data();
        zlib_.avail_in = static_cast<uInt>(piece.size());
    }
    const int result = inflate(&zlib_, Z_SYNC_FLUSH);
    isAtEnd_ = result == Z_STREAM_END;
    // Input that ends too early gives Z_BUF_ERROR and so counts as invalid.
    return isAtEnd_ || result == Z_OK;
}
