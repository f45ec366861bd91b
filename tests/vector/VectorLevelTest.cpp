#include <gtest/gtest.h>

#include "tests/vector/VectorLevels.h"

TEST(VectorLevel, ChoosesTheKernelOfTheProcess) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        EXPECT_EQ(AtVectorLevel([]<NVectorLevel Level> { return Level; }), level);
    }
}
