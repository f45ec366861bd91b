/*
 * Encrypts and decrypts 8-byte blocks with the 16 rounds of Blowfish. A key, whether random, read
 * or made from text, goes through SetKey, which derives the subkeys and boxes from it. The base
 * class then hands over single blocks, and Run works on them with these tables. Without a key, Run
 * and WriteKey throw.
 */
#include "streams/NBlowfishStream.h"

#include <cstring>
#include <functional>
#include <random>
#include <ranges>

constexpr NBlowfishStream::Tables NBlowfishStream::initialTables = {
#include "streams/PiDigits.inc"
};

NBlowfishStream::NBlowfishStream(NStream& inner, std::unique_ptr<BlockModificationProcessor> processor)
    : NCryptoStream(inner, std::move(processor)) {
    SetBlockSizes(8, 8);
}

void NBlowfishStream::GenerateKeys() {
    std::random_device source;
    Key key;
    std::ranges::generate(key, std::ref(source));
    SetKey(key);
}

void NBlowfishStream::WriteKey(NStream& target, NKeyUse) {
    RequireKey(hasKey_);
    target.Write(key_);
}

void NBlowfishStream::ReadKey(NStream& source, NKeyUse) {
    Key key;
    source.ReadExactly(key);
    SetKey(key);
}

void NBlowfishStream::SetKeyText(const NString& text) {
    Key key{};
    const int count = std::min<int>(text.Length(), key.size());
    for (int index = 0; index < count; ++index) key[index] = static_cast<std::uint8_t>(text[index]);
    SetKey(key);
}

void NBlowfishStream::SetKey(const Key& key) {
    key_ = key;
    // Set before the loop below, since EncryptBlock throws without a key.
    hasKey_ = true;
    tables_ = initialTables;
    // The key repeats over the 72 subkey bytes, high byte first: bytes 56 to 71 take key bytes 0
    // to 15 again.
    for (std::size_t byte = 0; byte < sizeof tables_.subkeys; ++byte)
        tables_.subkeys[byte / 4] ^= std::uint32_t{key[byte % key.size()]} << (24 - 8 * (byte % 4));

    const NWritableBytes bytes(reinterpret_cast<std::uint8_t*>(&tables_), sizeof tables_);
    std::array<std::uint8_t, 8> block{};
    // Each block is encrypted with the tables as changed so far and then overwrites the next 8
    // bytes, so the order counts. The 4168 bytes take 521 passes.
    for (std::size_t place = 0; place < bytes.size(); place += block.size()) {
        EncryptBlock(block, block);
        std::ranges::copy(block, bytes.begin() + place);
    }
}

void NBlowfishStream::EncryptBlock(NBytes plain, NWritableBytes coded) { Run(tables_.subkeys, plain, coded); }

void NBlowfishStream::DecryptBlock(NBytes coded, NWritableBytes plain) {
    // The same rounds with the subkeys backwards undo an encryption.
    Run(std::views::reverse(tables_.subkeys), coded, plain);
}

template <class Subkeys>
void NBlowfishStream::Run(const Subkeys& subkeys, NBytes from, NWritableBytes to) const {
    RequireKey(hasKey_);
    std::uint32_t halves[2];
    std::memcpy(halves, from.data(), sizeof halves);
    auto& [left, right] = halves;
    for (int round = 0; round < 16; ++round) {
        left ^= subkeys[round];
        right ^= Substitute(left);
        std::swap(left, right);
    }
    left ^= subkeys[16];
    right ^= subkeys[17];
    // Cancels the swap that ended the last round. Decryption by the same steps depends on it.
    std::swap(left, right);
    std::memcpy(to.data(), halves, sizeof halves);
}

std::uint32_t NBlowfishStream::Substitute(std::uint32_t half) const {
    const auto& boxes = tables_.boxes;
    // Each byte of the half, from the top, picks from its own box. The sums wrap at 2^32.
    return ((boxes[0][half >> 24] + boxes[1][half >> 16 & 255]) ^ boxes[2][half >> 8 & 255]) +
           boxes[3][half & 255];
}
