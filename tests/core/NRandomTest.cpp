#include <gtest/gtest.h>
#include <set>

#include "core/NRandom.h"

TEST(NRandom, DrawsTheKnownSequence) {
    NRandom random(1);
    for (const int expected : {41, 18467, 6334, 26500, 19169}) EXPECT_EQ(random.Draw() & 0x7FFF, expected);
    for (int draw = 0; draw < 100000; ++draw) {
        const double fraction = random.DrawFraction(), offset = random.DrawSigned();
        ASSERT_TRUE(fraction >= 0 && fraction <= 1 && offset > -1 && offset <= 1);
    }
}

TEST(NNextGeneratorSeed, NeverRepeatsItself) {
    std::set<std::uint64_t> seeds;
    for (int seed = 0; seed < 1000; ++seed) seeds.insert(NNextGeneratorSeed());
    EXPECT_EQ(seeds.size(), 1000);
}
