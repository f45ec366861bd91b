#include <climits>
#include <gtest/gtest.h>
#include <thread>

#include "core/NStringList.h"
#include "tests/Texts.h"

TEST(NString, CopiesShareUntilOneIsChanged) {
    NString text = u"Gain";
    const NString copy = text;
    text += u'!';
    EXPECT_EQ(copy, "Gain");
    EXPECT_EQ(text, "Gain!");

    text += text;
    text.Insert(0, text);
    EXPECT_EQ(text, "Gain!Gain!Gain!Gain!");
    text = *&text;
    EXPECT_EQ(text.Length(), 20);
}

TEST(NString, ConstantsAreBorrowedAndReadAsSignedBytes) {
    static constinit NString constant = "\xE9";
    EXPECT_EQ(constant[0], 0xFFE9);
    EXPECT_EQ(constant, NString::Copy("\xE9"));
    EXPECT_EQ(NString(static_cast<const char*>(nullptr)), "");
    EXPECT_TRUE(NString(u'\0').IsEmpty());
}

TEST(NString, CopiesLiveAndDieOnSeveralThreads) {
    const NString shared = u"one block for all";
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([copy = shared] {
            for (int round = 0; round < 1000; ++round) {
                NString own = copy;
                own += u'.';
                ASSERT_EQ(own.Length(), copy.Length() + 1);
            }
        });
}

TEST(NString, WritesNumbers) {
    EXPECT_EQ(NString::FromInteger(0), "0");
    EXPECT_EQ(NString::FromInteger(-255, 16, 4, '0'), "-00FF");
    EXPECT_EQ(NString::FromInteger(-5, 10, 4, ' '), "-   5");
    EXPECT_EQ(NString::FromInteger(LLONG_MIN), "-9223372036854775808");
    EXPECT_EQ(NString::FromUnsigned(ULLONG_MAX, 2, 99, '0').Length(), 64);
    EXPECT_EQ(NString::FromDouble(3.14159, 2), "3.14");
    EXPECT_EQ(NString::FromDouble(-0.004, 2), "0.00");
    EXPECT_EQ(NString::FromDouble(0.1, 12), "0.1");
    EXPECT_EQ(NString::FromDouble(1e300, 9).Length(), 311);
    EXPECT_EQ(NString::Printf("%.1f of %s", 0.5, "ten"), "0.5 of ten");
}

TEST(NString, ReadsNumbers) {
    const struct {
        NString text;
        int base;
        std::int64_t value;
        int consumed;
    } integers[] = {{"-12ab", 10, -12, 3},
                    {"-12ab", 16, -0x12AB, 5},
                    {"x", 10, 0, 0},
                    {u"-9223372036854775808", 10, LLONG_MIN, 20},
                    {"-9223372036854775809", 10, LLONG_MIN, 20},
                    {"99999999999999999999", 10, LLONG_MAX, 20},
                    {"FFFFFFFFFFFFFFFF", 16, -1, 16},
                    {"", 10, 0, 0}};
    for (const auto& [text, base, value, length] : integers) {
        int consumed = -1;
        EXPECT_EQ(text.ToInteger(base, &consumed), value);
        EXPECT_EQ(consumed, length);
    }

    const struct {
        NString text;
        double value;
        int consumed;
    } doubles[] = {{" +2.5 dB", 2.5, 5}, {"-1e-3", -0.001, 5}, {"1,5", 1, 1},   {"0", 0, 1}, {"dB", 0, 0},
                   {"inf", 0, 0},        {"nan", 0, 0},        {"1e999", 0, 0}, {"+", 0, 0}, {"", 0, 0}};
    for (const auto& [text, value, length] : doubles) {
        int consumed = -1;
        EXPECT_EQ(text.ToDouble(&consumed), value) << testing::PrintToString(text);
        EXPECT_EQ(consumed, length) << testing::PrintToString(text);
    }
}

TEST(NString, TellsWhetherTheWholeTextIsANumber) {
    const struct {
        NString text;
        std::optional<std::int64_t> integer;
        std::optional<double> number;
    } cases[] = {{"12", 12, 12},        {u" +12\n", 12, 12},
                 {"-1e-3", {}, -0.001}, {"9223372036854775808", {}, 9223372036854775808.0},
                 {"1,5", {}, {}},       {"12 dB", {}, {}},
                 {u"1\u0132", {}, {}},  // whose low byte is that of "2"
                 {"+-1", {}, {}},       {"abc", {}, {}},
                 {"nan", {}, {}},       {"inf", {}, {}},
                 {"1e999", {}, {}},     {" ", {}, {}},
                 {"", {}, {}}};
    for (const auto& [text, integer, number] : cases) {
        EXPECT_EQ(text.ParseInteger(), integer) << testing::PrintToString(text);
        EXPECT_EQ(text.ParseDouble(), number) << testing::PrintToString(text);
    }
    EXPECT_EQ(NString("-fF").ParseInteger(16), -255);
}

template <class Value>
concept CanBeAppended = requires(NString text, Value value) {
    text += value;
};
static_assert(CanBeAppended<NString> && CanBeAppended<char16_t> && CanBeAppended<char>);
static_assert(!CanBeAppended<double> && !CanBeAppended<bool> && !CanBeAppended<short> && !CanBeAppended<int>);
static_assert(!CanBeAppended<NString::Iterator> && !CanBeAppended<std::string>);

TEST(NString, ComparesNamesWithoutCaseAndAccents) {
    const struct {
        NString a, b;
        int order;
    } cases[] = {{"Hello", u"hELLO", 0},
                 {u"\u00C9", "e", 0},
                 {"abc", "abd", -1},
                 {"ab", "abc", -'c'},
                 {u"abc", "ab", 'c'},
                 {u"\u1EA5\u01D5", "AU", 0},
                 {"", "", 0},
                 {"\xC9", u"\u00C9", 0xFFC9 - 'e'}};
    for (const auto& [a, b, order] : cases) {
        EXPECT_EQ(NString::CompareNoCase(a, b), order);
        EXPECT_EQ(a.Hash() == b.Hash(), order == 0);
    }
    EXPECT_EQ(NString::CompareNoCase("xab", 1, "abd", 0, 2), 0);
    EXPECT_EQ(NString::CompareNoCase("a", 0, "b", 0, 0), 0);
    EXPECT_EQ(NString::CompareNoAccent(u"\u00C9", "e"), 'E' - 'e');
}

TEST(NString, FindsAndCuts) {
    const NString text = u"Hello";
    EXPECT_EQ(text.Find("LO"), 3);
    EXPECT_EQ(text.Find("LO", 4), -1);
    EXPECT_EQ(text.Find("LO", 6), -1);
    EXPECT_EQ(text.ReverseFind(u'l'), 3);
    EXPECT_EQ(text.ReverseFind(u'l', 2), 2);
    EXPECT_TRUE(text.StartsWith("Hel") && text.StartsWith("") && text.StartsWith(text));
    EXPECT_FALSE(text.StartsWith("hel") || text.StartsWith("Hello!"));
    EXPECT_TRUE(text.EndsWith("llo") && text.EndsWith("") && text.EndsWith(text));
    EXPECT_FALSE(text.EndsWith("Llo") || text.EndsWith("!Hello"));
    EXPECT_EQ(std::ranges::count(text, u'l'), 2);
    EXPECT_EQ(text.Mid(2, 100), "llo");
    EXPECT_EQ(text.Mid(5), "");
    EXPECT_EQ(text.Mid(-1), "");
    EXPECT_EQ(text.ToUpper() + text.ToLower(), "HELLOhello");

    NString edited = "  Hello \n";
    edited.Trim();
    edited.Delete(1, 3);
    EXPECT_EQ(edited, "Ho");
    EXPECT_EQ(edited.Replace(u'o', "oo"), 1);
    EXPECT_EQ(edited.Replace("OO", "a"), 1);
    EXPECT_EQ(edited.Replace("", "x"), 0);
    EXPECT_EQ(edited, "Ha");
}

TEST(NString, SplitsIntoPieces) {
    EXPECT_EQ(NString(",a,,b,").Split(u','), (NStringList{"a", "", "b"}));
    EXPECT_EQ(NString(",,").Split(u','), NStringList{});
    EXPECT_EQ(NString(",a,").Split(","), (NStringList{"", "a"}));
    EXPECT_EQ(NString("").Split(","), NStringList{});
}

TEST(NString, JoinsWhatIsThere) {
    EXPECT_EQ(NJoinWithDash("Gain", "Input"), "Gain - Input");
    EXPECT_EQ(NJoinWithDash("", "Input"), "Input");
    EXPECT_EQ(NJoinWithDash("Gain", ""), "Gain");
}
