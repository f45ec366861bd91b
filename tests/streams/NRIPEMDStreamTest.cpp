/*
 * Writes each text into a fresh stream and compares the digest after Finish with the expected one.
 */
#include <gtest/gtest.h>

#include "streams/NRIPEMDStream.h"
#include "tests/Texts.h"

TEST(NRIPEMDStream, GivesThePublishedDigests) {
    const struct {
        NString text, digest;
    } cases[] = {
        {"", "9C1185A5C5E9FC54612808977EE8F548B2258D31"},
        {"abc", "8EB208F7E05D987A9B044A8E98C6B087F15A0BFC"},
        {"abcdbcdecdefdefgefghfghighijhijkijkljklmklmnlmnomnopnopq",  // too long for one last block
         "12A053384A9C0C88E405A06C27DCF49ADA62EB2B"},
        {"12345678901234567890123456789012345678901234567890123456789012345678901234567890",
         "9B752E45573D4B39F4DBD3323CAB82BF63326BFB"},
    };
    // The text of 56 letters needs a second block: with the byte 0x80 and the 8 bytes of the
    // length it takes 65 bytes, one more than a block has.
    for (const auto& [text, digest] : cases) {
        NRIPEMDStream stream;
        stream.WriteString(text);
        stream.Finish();
        EXPECT_EQ(stream.GetDigestHex(), digest);
    }
}
