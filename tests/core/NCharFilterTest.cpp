#include <gtest/gtest.h>

#include "core/NCharFilter.h"
#include "tests/Texts.h"

TEST(NCharFilter, KeepsWhatItAccepts) {
    const NString text = u"gF7c+ -.,\u00C9\u0141";
    const struct {
        const NCharFilter& filter;
        NString kept;
        int keys;
    } cases[] = {{NCharFilter::AllFilter, text, 23},       {NCharFilter::LettersFilter, "gFc", 1},
                 {NCharFilter::AlphaFilter, "gF7c -.", 7}, {NCharFilter::AlphaStrictFilter, "gF7c", 3},
                 {NCharFilter::IntegerFilter, "7-", 2},    {NCharFilter::IntegerHexaFilter, "F7c", 10},
                 {NCharFilter::FloatFilter, "7-.", 6}};
    for (const auto& [filter, kept, keys] : cases) {
        EXPECT_EQ(filter.Filter(text), kept);
        EXPECT_EQ(filter.keys, keys);
    }
}
