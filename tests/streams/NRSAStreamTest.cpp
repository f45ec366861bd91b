/*
 * Encrypts a text with a given key, generates keys and checks their layout, and tries the stream
 * before it is ready. A stream needs its key length first, then a key that is read or generated,
 * and only then data.
 */
#include <gtest/gtest.h>

#include "streams/NHexaStream.h"
#include "streams/NMemoryStream.h"
#include "streams/NRSAStream.h"
#include "tests/Texts.h"

TEST(NRSAStream, GivesTheBlocksOfPythonsPow) {
    NMemoryStream key(
        NMemoryBlock::Lend(NBytesOf("59C0DE726DB0CF128CB7C9F3BEB169CE01000100000000000000000000000000")));
    NHexaStream keyBytes(key);
    NMemoryStream target;
    NRSAStream stream(target);
    stream.SetKeyLength(65);
    stream.ReadKey(keyBytes, NKeyUse::Encrypt);
    // These 12 characters come out as 32 bytes, so the encrypted text is longer than the plain
    // one. FlushBlock must come before the target is read, as it writes out what does not fill a
    // block.
    stream.WriteString("NBrevanetail");
    stream.FlushBlock();
    target.Seek(0);
    EXPECT_EQ(target.ReadAllHex(), "49480A0193E92CD9610F74730C8702A133BB5DC661C68577D77EB1E6358A600B");
}

TEST(NRSAStream, GeneratesKeysOfFullLength) {
    for (const auto exponent : {NRSAStream::Exponent::Common, NRSAStream::Exponent::Random}) {
        NMemoryStream stream, publicKey, privateKey;
        NRSAStream rsa(stream);
        rsa.SetKeyLength(256);
        rsa.GenerateKeys(exponent);
        rsa.WriteKey(publicKey, NKeyUse::Encrypt);
        ASSERT_EQ(publicKey.GetSize(), 64);
        // The public key is the modulus in 32 bytes, then the exponent in 32. Numbers start with
        // their lowest byte, so byte 31 is the highest of the modulus, and its top bit shows that
        // all 256 bits are in use.
        EXPECT_GE(publicKey.GetBytes()[31], 0x80);
        const NBigInteger e = NBigInteger::FromBytes(publicKey.GetBytes().subspan(32));
        // Covers both rounds: Common has to give 65537, Random another number.
        EXPECT_EQ(e == 65537, exponent == NRSAStream::Exponent::Common);
    }
}

TEST(NRSAStream, AsksForALengthAndAKey) {
    NMemoryStream target;
    NRSAStream stream(target);
    const auto write = [&] { stream.WriteString("A block of 16 b."); };
    EXPECT_EQ(MessageOf(write), "The buffering stream has not been initialized.");
    EXPECT_EQ(MessageOf([&] { stream.GenerateKeys(); }), "The big integer has not been initialized.");
    // The same write now gets past the missing length and fails for want of a key.
    stream.SetKeyLength(256);
    EXPECT_EQ(MessageOf(write), "The crypto stream has no key.");
    EXPECT_EQ(MessageOf([&] { stream.WriteKey(target, NKeyUse::Encrypt); }), "The crypto stream has no key.");
}
