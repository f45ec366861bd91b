#include <array>
#include <bit>
#include <gtest/gtest.h>

#include "streams/NBlowfishStream.h"
#include "streams/NMemoryStream.h"
#include "tests/Texts.h"

TEST(NBlowfishStream, GivesThePublishedBlocks) {
    using Block = std::array<std::uint8_t, 8>;
    using Halves = std::array<std::uint32_t, 2>;
    const struct {
        Block key;
        Halves plain, coded;
    } cases[] = {
        {{}, {0, 0}, {0x4EF99745, 0x6198DD78}},
        {{0x30}, {0x10000000, 0x00000001}, {0x7D856F9A, 0x613063F2}},
        {{0xFE, 0xDC, 0xBA, 0x98, 0x76, 0x54, 0x32, 0x10},
         {0x01234567, 0x89ABCDEF},
         {0x0ACEAB0F, 0xC6A0A28D}},
    };
    for (const auto& [key, plain, coded] : cases) {
        NMemoryStream target, repeatedKey;
        for (int count = 0; count < 7; ++count) repeatedKey.Write(key);
        NBlowfishStream stream(target);
        stream.ReadKeyFromMemory(repeatedKey.GetBytes(), NKeyUse::Encrypt);
        stream.Write(std::bit_cast<Block>(plain));
        EXPECT_TRUE(std::ranges::equal(target.GetBytes(), std::bit_cast<Block>(coded)));
    }
}

TEST(NBlowfishStream, ChainsBlocksWithAKeyText) {
    NMemoryStream target;
    NBlowfishStream stream(target, std::make_unique<NBufferingStream::CBCBlockModification>());
    stream.SetKeyText("NBrevaneNBrevaneNBrevaneNBrevaneNBrevaneNBrevaneNBrevane and more");
    stream.WriteString("8 bytes.8 bytes.8 b");
    stream.FlushBlock();
    target.Seek(0);
    EXPECT_EQ(target.ReadAllHex(), "ABFE7860C3AF3CFE38E101A37CD1E4C8000000");  // as OpenSSL, but for the tail
}

TEST(NBlowfishStream, FillsUpAShortKeyText) {
    NMemoryStream key;
    NBlowfishStream stream(key);
    stream.SetKeyText(u"a\u0162");
    stream.WriteKey(key, NKeyUse::Encrypt);
    const std::array<std::uint8_t, 56> expected = {'a', 0x62};
    EXPECT_TRUE(std::ranges::equal(key.GetBytes(), expected));
}

TEST(NBlowfishStream, AsksForAKey) {
    NMemoryStream target;
    NBlowfishStream stream(target);
    EXPECT_EQ(MessageOf([&] { stream.WriteString("8 bytes."); }), "The crypto stream has no key.");
    EXPECT_EQ(MessageOf([&] { stream.WriteKey(target, NKeyUse::Encrypt); }), "The crypto stream has no key.");
}
