/*
 * Compares the digests of known texts with the expected ones and checks that neither earlier data
 * nor the division into several writes has an influence on a digest.
 */
#include <gtest/gtest.h>

#include "streams/NMD5Stream.h"
#include "tests/Texts.h"

TEST(NMD5Stream, GivesThePublishedDigests) {
    const struct {
        NString text, digest;
    } cases[] = {
        {"", "D41D8CD98F00B204E9800998ECF8427E"},
        {"abc", "900150983CD24FB0D6963F7D28E17F72"},
        {"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789",  // too long for one last block
         "D174AB98D277D9F5A5611C2C9F419D9F"},
        {"12345678901234567890123456789012345678901234567890123456789012345678901234567890",
         "57EDF4A22BE3C955AC49DA2E2107B67A"},
        {u"\u00E9", "E1671797C52E15F763380B45E841EC32"},  // that of "e"
    };
    for (const auto& [text, digest] : cases) EXPECT_EQ(NMD5Stream::HashText(text), digest);
}

TEST(NMD5Stream, DigestsPiecesAsTheWhole) {
    const std::vector<std::uint8_t> data(200, 'x');
    NMD5Stream whole, pieces;
    whole.Write(data);
    whole.Finish();

    // Reset has to drop these nine bytes, or the digests at the end would differ.
    pieces.WriteString("forgotten");
    pieces.Reset();
    // 1 + 63 bytes fill a block of 64 exactly, 64 are a whole block, and 72 go beyond one by 8.
    // Together they are the 200 bytes of data.
    for (const int size : {1, 63, 64, 72}) pieces.Write(NBytes(data).first(size));
    pieces.Finish();
    EXPECT_EQ(pieces.GetDigestHex(), whole.GetDigestHex());
}
