#include <gtest/gtest.h>

#include "tests/vector/VectorLevels.h"
#include "vector/ProcessorIdentity.h"

TEST(ProcessorIdentity, TellsTheFeaturesThatTheLevelStandsFor) {
    const VectorCpuIdentity identity = VectorCpuGetIdentity();
    EXPECT_EQ(identity.features & 7, 7u);  // every 64-bit processor has MMX, SSE and SSE2
    EXPECT_EQ((identity.features >> 9 & 1) != 0, VectorLevel == NVectorLevel::AVX);
    EXPECT_GT(identity.logicalProcessors, 0u);
}

TEST(ProcessorIdentity, KnownCodesSetTheLevel) {
    const ScopedVectorLevel scope(VectorLevel);
    EXPECT_EQ(VectorSetCpuLevel(34), VectorSuccess);
    EXPECT_EQ(VectorLevel, NVectorLevel::SSSE3);
    EXPECT_EQ(VectorSetCpuLevel(71), VectorUnknownProcessor);
    EXPECT_EQ(VectorLevel, NVectorLevel::SSSE3);
}
