/*
 * Encrypts and decrypts single blocks by modular exponentiation, the two directions differing only
 * in the exponent. SetKeyLength must come first, because it fixes the block sizes and clears the
 * keys; GenerateKeys or ReadKey then supplies them. An exponent of 0 stands for a missing key.
 */
#include "streams/NRSAStream.h"

void NRSAStream::SetKeyLength(int bits) {
    // Computed in 64 bits, so large values cannot overflow: 1000 bits give 1063 / 64 * 8 = 128
    // bytes, negative ones 0.
    keyBytes_ = (std::max<std::int64_t>(bits, 0) + 63) / 64 * 8;
    SetBlockSizes(keyBytes_ / 2, keyBytes_);
    modulus_ = encryptExponent_ = decryptExponent_ = 0;
}

void NRSAStream::GenerateKeys(Exponent exponent) {
    const std::size_t primeDigits = keyBytes_ / 8;
    do {
        const NBigInteger p = NBigInteger::GeneratePrime(primeDigits);
        const NBigInteger q = NBigInteger::GeneratePrime(primeDigits);
        modulus_ = p * q;
        encryptExponent_ = exponent == Exponent::Common ? 65537 : NBigInteger::GeneratePrime(2 * primeDigits);
        // Equal primes are drawn again, because (p - 1) * (q - 1) fits only distinct ones.
        decryptExponent_ = p == q ? 0 : NBigInteger::ModInverse(encryptExponent_, (p - 1) * (q - 1));
    } while (decryptExponent_ == 0);
}

void NRSAStream::WriteKey(NStream& target, NKeyUse use) {
    RequireKey(ExponentFor(use) != 0);
    std::vector<std::uint8_t> key(2 * keyBytes_);
    modulus_.ToBytes(NWritableBytes(key).first(keyBytes_));
    ExponentFor(use).ToBytes(NWritableBytes(key).subspan(keyBytes_));
    target.Write(key);
}

void NRSAStream::ReadKey(NStream& source, NKeyUse use) {
    std::vector<std::uint8_t> key(2 * keyBytes_);
    source.ReadExactly(key);
    modulus_ = NBigInteger::FromBytes(NBytes(key).first(keyBytes_));
    // Only one exponent is replaced along with the modulus, so both halves must come from the same
    // pair.
    ExponentFor(use) = NBigInteger::FromBytes(NBytes(key).subspan(keyBytes_));
}

void NRSAStream::EncryptBlock(NBytes plain, NWritableBytes coded) {
    Transform(plain, coded, NKeyUse::Encrypt);
}

void NRSAStream::DecryptBlock(NBytes coded, NWritableBytes plain) {
    Transform(coded, plain, NKeyUse::Decrypt);
}

void NRSAStream::Transform(NBytes from, NWritableBytes to, NKeyUse use) {
    RequireKey(ExponentFor(use) != 0);
    NBigInteger::ModExp(NBigInteger::FromBytes(from), ExponentFor(use), modulus_).ToBytes(to);
}
