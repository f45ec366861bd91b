/*
 * Cuts a stream of bytes into blocks for a cipher and applies the mode of operation around it.
 * Written bytes gather in plain_ until a block is full, then pass through the processor and
 * EncryptBlock to the inner stream. Reading goes the other way, and decoded_ keeps what the
 * caller's buffer could not take. SetBlockSizes must come first, and both directions share the
 * same buffers.
 */
#include "streams/NBufferingStream.h"

#include <algorithm>
#include <functional>

#include "core/NException.h"
#include "core/NTranslate.h"

// Stops at the shorter of the two, which lets a partial block use a full-size mask.
static void Xor(NWritableBytes bytes, NBytes mask) {
    std::ranges::transform(bytes, mask, bytes.begin(), std::bit_xor());
}

NBufferingStream::NBufferingStream(NStream& inner, std::unique_ptr<BlockModificationProcessor> processor)
    : inner_(inner),
      processor_(processor ? std::move(processor) : std::make_unique<BlockModificationProcessor>()) {}

void NBufferingStream::SetBlockSizes(std::size_t plain, std::size_t coded) {
    plain_.resize(plain);
    coded_.resize(coded);
    waiting_ = 0;
    decoded_ = {};
    processor_->Initialize(plain);
}

void NBufferingStream::RequireBlockSizes() const {
    if (plain_.empty()) throw NException(NTranslate("The buffering stream has not been initialized."), 258);
}

void NBufferingStream::Write(NBytes bytes) {
    RequireBlockSizes();
    while (!bytes.empty()) {
        waiting_ += NMoveBytes(bytes, NWritableBytes(plain_).subspan(waiting_));
        if (waiting_ == plain_.size()) WriteBlock();
    }
}

void NBufferingStream::FlushBlock() {
    if (waiting_ == 0) return;
    const NWritableBytes tail = NWritableBytes(plain_).first(waiting_);
    // With 3 of 8 bytes waiting, chaining writes 3 masked bytes. A processor that returns false
    // gets 5 zeros added and a whole block written.
    if (!processor_->ModifyTail(tail)) {
        std::ranges::fill(plain_.begin() + waiting_, plain_.end(), 0);
        return WriteBlock();
    }
    inner_.Write(tail);
    waiting_ = 0;
}

void NBufferingStream::WriteBlock() {
    waiting_ = 0;
    processor_->PrepareEncrypt(plain_);
    EncryptBlock(plain_, coded_);
    processor_->AfterEncrypt(coded_);
    inner_.Write(coded_);
}

NWritableBytes NBufferingStream::Read(NWritableBytes buffer) {
    RequireBlockSizes();
    std::size_t count = 0;
    while (count < buffer.size()) {
        // decoded_ points into plain_ or coded_, so the next block is read only when it is used
        // up.
        if (decoded_.empty()) decoded_ = ReadBlock();
        if (decoded_.empty()) break;
        count += NMoveBytes(decoded_, buffer.subspan(count));
    }
    return buffer.first(count);
}

NBytes NBufferingStream::ReadBlock() {
    const NWritableBytes coded = inner_.ReadFully(coded_);
    if (coded.empty()) return {};
    if (coded.size() < coded_.size()) {
        // FlushBlock leaves a tail only below the plain block size, and none at all where the
        // processor pads.
        if (coded.size() >= plain_.size() || !processor_->ModifyTail(coded)) ThrowReadError();
        return coded;
    }
    DecryptBlock(coded_, plain_);
    processor_->AfterDecrypt(plain_, coded_);
    return plain_;
}

void NBufferingStream::CBCBlockModification::Initialize(std::size_t plainSize) {
    lastPlain_.assign(plainSize, 0);
    lastCoded_.assign(plainSize, 0);
}

void NBufferingStream::CBCBlockModification::PrepareEncrypt(NWritableBytes plain) {
    // Kept before the XOR, because ModifyTail masks with the unchained plain block.
    std::ranges::copy(plain, lastPlain_.begin());
    Xor(plain, lastCoded_);
}

void NBufferingStream::CBCBlockModification::AfterEncrypt(NBytes coded) {
    std::ranges::copy(coded.first(lastCoded_.size()), lastCoded_.begin());
}

void NBufferingStream::CBCBlockModification::AfterDecrypt(NWritableBytes plain, NBytes coded) {
    // Here lastCoded_ is still the block before this one; AfterEncrypt then replaces it.
    Xor(plain, lastCoded_);
    std::ranges::copy(plain, lastPlain_.begin());
    AfterEncrypt(coded);
}

bool NBufferingStream::CBCBlockModification::ModifyTail(NWritableBytes tail) {
    // XOR undoes itself, so this serves both directions.
    Xor(tail, lastPlain_);
    return true;
}
