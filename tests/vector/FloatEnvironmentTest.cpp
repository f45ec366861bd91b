#include <algorithm>
#include <array>
#include <bit>
#include <cfenv>
#include <cmath>
#include <cstdint>
#include <gtest/gtest.h>
#include <vector>

#include "tests/vector/HostFloatEnvironments.h"
#include "vector/FloatEnvironment.h"

/** The bits of the products: under a host's settings, comparing subnormal numbers would hide a difference. */
static std::array<std::uint32_t, 3> Products(const std::vector<float>& numbers) {
    std::array<std::uint32_t, 3> products;
    std::ranges::transform(numbers, products.begin(),
                           [](float number) { return std::bit_cast<std::uint32_t>(number * 0.7f); });
    return products;
}

TEST(FloatEnvironment, GivesTheSameResultsUnderEveryHost) {
    const std::vector<float> numbers = {1e-40f, 1.2e-38f, 0.1f};
    const auto expected = Products(numbers);

    for (const unsigned bits : hostFloatEnvironments) {
        SCOPED_TRACE(bits);
        const ScopedHostFloats host(bits);
        EXPECT_NE(Products(numbers), expected);
        const unsigned before = _mm_getcsr();
        {
            const NFloatEnvironment environment;
            EXPECT_EQ(Products(numbers), expected);
        }
        EXPECT_EQ(_mm_getcsr(), before);
    }
}

TEST(FloatEnvironment, SoundEndsNoHostThatTrapsDivisionsByZero) {
    volatile float zero = 0, quotient = 0;
    feenableexcept(FE_DIVBYZERO);
    {
        const NFloatEnvironment environment(NSubnormals::Zero);
        quotient = 1 / zero;
    }
    fedisableexcept(FE_DIVBYZERO);
    EXPECT_TRUE(std::isinf(quotient));
}
