/*
 * Serves bytes from a shared block until the first write copies them into a vector, and keeps the
 * position between 0 and the size, as the subtractions here require.
 */
#include "streams/NMemoryStream.h"

#include <algorithm>

void NMemoryStream::Write(NBytes bytes) {
    if (own_.empty()) own_.assign(shared_.Bytes().begin(), shared_.Bytes().end());
    shared_ = {};

    // With 10 bytes and position 8, writing 5 replaces 2 and appends 3.
    const std::size_t replaced = std::min(bytes.size(), own_.size() - position_);
    std::ranges::copy(bytes.first(replaced), own_.begin() + position_);
    own_.insert(own_.end(), bytes.begin() + replaced, bytes.end());
    position_ += bytes.size();
}

NWritableBytes NMemoryStream::Read(NWritableBytes buffer) {
    const NBytes rest = GetBytes().subspan(position_);
    const std::size_t count = std::min(buffer.size(), rest.size());
    std::ranges::copy(rest.first(count), buffer.begin());
    position_ += count;
    return buffer.first(count);
}

void NMemoryStream::Seek(std::int64_t offset, NSeekOrigin origin) {
    const std::int64_t size = GetSize();
    // Clamping before adding keeps extreme offsets from overflowing.
    offset = std::clamp(offset, -size, size);
    if (origin == NSeekOrigin::Current) offset += GetPosition();
    if (origin == NSeekOrigin::End) offset += size;
    position_ = std::clamp<std::int64_t>(offset, 0, size);
}

NMemoryBlock NMemoryStream::GetSharedBlock() {
    // Moves the vector into the block, so the next write copies again.
    if (!own_.empty()) shared_ = NMemoryBlock(std::exchange(own_, {}));
    return shared_;
}
