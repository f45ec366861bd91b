#include <gtest/gtest.h>

#include "core/NFormatParser.h"
#include "core/NPairText.h"
#include "tests/Texts.h"

TEST(NFormatParser, ReadsWhatFormatsWrote) {
    int from = -1, to = -1;
    NFormatParser("{0}-{1}", "12-34") >> from >> to;
    EXPECT_EQ(from, 12);
    EXPECT_EQ(to, 34);

    double value = 0;
    NFormatParser("{{{1} \t{0;.2}dB", "{7  -3.5dB") >> value >> to;
    EXPECT_EQ(value, -3.5);
    EXPECT_EQ(to, 7);
    NFormatParser("{0x}", "ff") >> to;
    EXPECT_EQ(to, 255);

    std::int16_t narrow = 0;
    NFormatParser("{0}", "70000") >> narrow;
    EXPECT_EQ(narrow, 32767);
}

TEST(NFormatParser, LeavesValuesThatTheTextDoesNotReach) {
    for (const NString& text : NStringList{"12", "12/34", "12-"}) {
        int from = -1, to = -1;
        NFormatParser("{0}-{1}", text) >> from >> to;
        EXPECT_EQ(from, 12);
        EXPECT_EQ(to, -1);
    }
    EXPECT_EQ(NFormatParser("{0}", "").Count(), 0);
    EXPECT_EQ(MessageOf([] { NFormatParser("{0", "1"); }), "The format ends within an argument.");
}

TEST(NFormatParser, StopsAtWhatIsNoNumber) {
    int first = -1, second = -1;
    NFormatParser parser("{0},{1}", "ab,2");
    parser >> first >> second;
    EXPECT_EQ(first, 0);
    EXPECT_EQ(second, -1);
    EXPECT_EQ(parser.Count(), 0);

    double fraction = -1;
    EXPECT_EQ((NFormatParser("{0} dB", "loud dB") >> fraction).Count(), 0);
    EXPECT_EQ((NFormatParser("{0} dB", "0 dB") >> fraction).Count(), 1);
}

TEST(NFormatParser, TakesNoMorePiecesThanItHolds) {
    NString pattern, text;
    for (int piece = 0; piece < 100; ++piece) {
        pattern += NFormatText("{{{0}}},", piece);
        text += "7,";
    }
    NFormatParser parser(pattern, text);
    int value = 0, sum = 0;
    for (int piece = 0; piece < 100; ++piece, value = 0) {
        parser >> value;
        sum += value;
    }
    EXPECT_EQ(sum, 7 * NFormatParser::mostPlaceholders);
}

TEST(NPairText, IsReadWithEitherSeparator) {
    EXPECT_EQ(NPairFromString<int>(NIntPairToString(-5, 12)), std::pair(-5, 12));
    EXPECT_EQ(NPairFromString<int>("800;600"), std::pair(800, 600));
    EXPECT_EQ(NPairFromString<int>(""), std::pair(0, 0));
    EXPECT_EQ(NPairFromString<double>("0.25;0.75"), std::pair(0.25, 0.75));
    EXPECT_EQ(NPairFromString<double>("0.5"), std::pair(0.5, 0.0));
    EXPECT_EQ(NPairFromString<int>("x,5"), std::pair(0, 5));
}
