#include <gtest/gtest.h>

#include "plugin/NParameterMatcher.h"
#include "tests/Texts.h"

TEST(NParameterMatcher, FindsWhatOlderVersionsCalledOtherwise) {
    const NParameterMatcher matcher({"Mix", "Band 1 - Gain", "Band 2 - Gain", "Low Band 2 Frequency",
                                     "Band 2 - Side Enable", "LFO - Shape - Shape", "Side Side Gain",
                                     "Output - Limit"});
    const struct {
        NString id;
        int index;
    } cases[] = {
        {"", 0},
        {"mix", 0},
        {"BAND 2 - GAIN", 2},
        {"Gain", 1},
        {"Band 2 Gain", 2},
        {"Low Frequency (Band 2)", 3},
        {"Band 2 Enable (Side)", 4},
        {"LFO Shape", 5},
        {"(Side) Gain", 6},
        {"Limit of the output", 7},
        {"Nothing known", 0},
        {"(", 1},
        {")(", 1},
        {"()()", 1},
        {"((Gain)", 1},
    };
    for (const auto& [id, index] : cases) EXPECT_EQ(matcher.Match(id), index) << testing::PrintToString(id);
    EXPECT_EQ(matcher.Find("Band 2 Gain"), -1);
}

TEST(NParameterMatcher, TakesNoTimeForEndlessNames) {
    const NParameterMatcher matcher({"Mix", "Band 1 - Gain"});
    std::string name = "Band 1 - Gains ";
    for (int word = 0; word < 100'000; ++word) name += "(a) ";
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(matcher.Match(NString::Copy(name)), 1);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
}
