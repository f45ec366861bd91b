#include <gtest/gtest.h>

#include "core/NFormat.h"
#include "tests/Texts.h"

TEST(NFormat, FillsPlaceholdersInTheOrderOfTheirNumbers) {
    EXPECT_EQ(NFormatText("{0} of {1}", 3, 10), "3 of 10");
    EXPECT_EQ(NFormatText("{1}{0}", "a", "b"), "ba");
    EXPECT_EQ(NFormatText("{0}{1}{2}", 'a', "", u'c'), "ac");
    EXPECT_EQ(NFormatText("{1} before {0}", "a"), " before a");
    EXPECT_EQ(NFormatText("{1}{0}{1}", "a", "b"), "ab");
    EXPECT_EQ(NFormatText("{99}{}", "a", "b"), "a");
}

TEST(NFormat, FollowsTheOptions) {
    EXPECT_EQ(NFormatText("{0;.2} dB", 3.14159), "3.14 dB");
    EXPECT_EQ(NFormatText("{0}", 2.5), "2.5000");
    EXPECT_EQ(NFormatText("{0}", 2), "2");
    EXPECT_EQ(NFormatText("{+0.2}", 1.5), "+1.50");
    EXPECT_EQ(NFormatText("{+0.2}", 0.0), "0.00");
    EXPECT_EQ(NFormatText("{2+}", 1, 2, 3), "+3");
    EXPECT_EQ(NFormatText("{0x;02}", 10u), "0A");
    EXPECT_EQ(NFormatText("{0:04}|{1: 4}", -7, 7), "-0007|   7");
}

TEST(NFormat, KeepsDoubledBraces) {
    EXPECT_EQ(NFormatText("{{0}}", 1), "{0}");
    EXPECT_EQ(NFormatText("a}b}", 1), "ab");
    EXPECT_EQ(MessageOf([] { NFormat("abc{0"); }), "The format ends within an argument.");
}
