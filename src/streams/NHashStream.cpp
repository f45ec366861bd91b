#include "streams/NHashStream.h"

#include <bit>

#include "core/NHex.h"

void NHashStream::Write(NBytes bytes) {
    while (!bytes.empty()) {
        const std::size_t filled = size_ % block_.size();
        size_ += NMoveBytes(bytes, NWritableBytes(block_).subspan(filled));
        if (size_ % block_.size() == 0) ProcessBlock(std::bit_cast<Block>(block_), state_);
    }
}

void NHashStream::Finish() {
    const auto bits = std::bit_cast<std::array<std::uint8_t, 8>>(8 * size_);
    const std::uint8_t endMark = 0x80;
    Write({&endMark, 1});
    const std::size_t lengthPosition = block_.size() - bits.size();
    WritePadding((lengthPosition - size_) % block_.size());
    Write(bits);
}

void NHashStream::Reset() {
    state_ = initialState_;
    size_ = 0;
}

NBytes NHashStream::GetDigest() const {
    return {reinterpret_cast<const std::uint8_t*>(state_.data()), state_.size() * sizeof(state_[0])};
}

NString NHashStream::GetDigestHex() const { return NHexText(GetDigest()); }
