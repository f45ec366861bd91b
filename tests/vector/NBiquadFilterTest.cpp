#include <array>
#include <gtest/gtest.h>

#include "tests/vector/VectorLevels.h"
#include "vector/NBiquadFilter.h"

TEST(NBiquadFilter, RespondsToAnImpulse) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        NBiquadFilter filter;
        ASSERT_TRUE(filter.SetTaps({2, 4, 6, 2, -1, -0.5}));
        std::array<float, 4> sound = {1, 0, 0, 0};
        filter.Process(sound.data(), sound.data(), 4);
        EXPECT_EQ(sound, (std::array<float, 4>{1, 2.5, 4.5, 2.875}));
    }
}
