#include <gtest/gtest.h>

#include "core/NHex.h"
#include "tests/Texts.h"

TEST(NHex, ReadsAndWritesDigits) {
    const std::uint8_t bytes[] = {0x00, 0xAB, 0xFF, 0x19};
    EXPECT_EQ(NHexText(bytes), "00ABFF19");
    EXPECT_EQ(NHexDigitValue(u'9'), 9);
    EXPECT_EQ(NHexDigitValue(u'F'), 15);
    EXPECT_EQ(NHexDigitValue(u'a'), 10);
    for (const char16_t wrong : {u'/', u':', u'@', u'G', u'g', u'`', u'\u0141', u'\u0100', u'\uFFC1'})
        EXPECT_EQ(MessageOf([&] { NHexDigitValue(wrong); }),
                  "Invalid character to be converted to a "
                  "number.");
}
