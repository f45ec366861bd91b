#pragma once

#include "streams/NBigInteger.h"
#include "streams/NCryptoStream.h"

/**
 * Textbook RSA, without random padding: equal blocks look equal. An encrypted block is twice as long. Set the
 * key length first, then the keys.
 */
class NRSAStream final : public NCryptoStream {
public:
    enum class Exponent { Common, Random };

    explicit NRSAStream(NStream& inner, std::unique_ptr<BlockModificationProcessor> processor = nullptr)
        : NCryptoStream(inner, std::move(processor)) {}

    /** Rounded up to a multiple of 64. */
    void SetKeyLength(int bits) override;

    void GenerateKeys() override { GenerateKeys(Exponent::Common); }
    /** The public exponent is 65537, or a random prime. */
    void GenerateKeys(Exponent exponent);

    /** The modulus, then the exponent, both little-endian and as long as the key. */
    void WriteKey(NStream& target, NKeyUse use) override;
    void ReadKey(NStream& source, NKeyUse use) override;

private:
    void EncryptBlock(NBytes plain, NWritableBytes coded) override;
    void DecryptBlock(NBytes coded, NWritableBytes plain) override;

    void Transform(NBytes from, NWritableBytes to, NKeyUse use);
    NBigInteger& ExponentFor(NKeyUse use) {
        return use == NKeyUse::Encrypt ? encryptExponent_ : decryptExponent_;
    }

    std::size_t keyBytes_ = 0;
    NBigInteger modulus_, encryptExponent_, decryptExponent_;
};
