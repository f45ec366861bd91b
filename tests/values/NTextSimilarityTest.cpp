/*
 * Fixes the scores for pairs of names. Equal texts get INT_MAX, "Gain" and "gain" get 1, and "Low
 * Cut Freq" and "High Cut Freq", with two common words in a row, get 5.
 */
#include <climits>
#include <gtest/gtest.h>

#include "values/NTextSimilarity.h"

TEST(NTextSimilarity, CountsSharedWordsAndTheirOrder) {
    const struct {
        NString a, b;
        int score;
    } cases[] = {{"Gain", "Gain", INT_MAX},
                 {"Gain", "gain", 1},
                 {"Band 1 Enable", "Band 2 Enable", 1},
                 {"Low Cut Freq", "High Cut Freq", 5},
                 {"Low Freq", "Freq (Hz)", 1},
                 {"", "Gain", INT_MAX},
                 {"Gain", " - ", INT_MAX}};
    for (const auto& [a, b, score] : cases) EXPECT_EQ(NTextSimilarity(a, b), score);
}
