#include <algorithm>
#include <cmath>
#include <cstdint>
#include <gtest/gtest.h>
#include <limits>

#include "tests/vector/FramedArray.h"
#include "tests/vector/VectorLevels.h"
#include "vector/VectorReductions.h"

static std::vector<float> Waves(int count) {
    std::vector<float> values;
    for (int i = 0; i < count; ++i)
        values.push_back(static_cast<float>(i * 37 % 23 - 11));  // each value comes often
    return values;
}

TEST(VectorReductions, FindExtremesAndWhereTheyStandFirst) {
    for (const NVectorLevel level : VectorLevels())
        for (int offset = 0; offset < 16; ++offset)
            for (int count = 1; count <= 70; ++count) {
                const ScopedVectorLevel scope(level);
                const std::vector<float> values = Waves(count);
                const auto [smallest, largest] = std::minmax_element(values.begin(), values.end());
                FramedArray<float> array(offset, values);

                float minimum, maximum;
                int minimumIndex, maximumIndex;
                ASSERT_EQ(NVectorMinMaxFloat(&minimum, &maximum, array.Data(), count), VectorSuccess);
                ASSERT_EQ(minimum, *smallest);
                ASSERT_EQ(maximum, *largest);
                ASSERT_EQ(NVectorMinIndexFloat(&minimum, &minimumIndex, array.Data(), count), VectorSuccess);
                ASSERT_EQ(NVectorMaxIndexFloat(&maximum, &maximumIndex, array.Data(), count), VectorSuccess);
                ASSERT_EQ(minimumIndex, std::find(values.begin(), values.end(), minimum) - values.begin());
                ASSERT_EQ(maximumIndex, std::find(values.begin(), values.end(), maximum) - values.begin());
            }
}

TEST(VectorReductions, NaNIsAnExtremeOnlyAtTheStart) {
    for (const int place : {0, 1, 31, 32, 69}) {
        std::vector<float> values = Waves(70);
        values[place] = NAN;
        float maximum;
        int index;
        NVectorMaxIndexFloat(&maximum, &index, values.data(), 70);
        EXPECT_EQ(std::isnan(maximum), place == 0);
        EXPECT_EQ(index, place == 0 ? 0 : 18);
    }
}

TEST(VectorReductions, DotProductIsTheSameAtAnyAddress) {
    for (const NVectorLevel level : VectorLevels())
        for (int count = 1; count <= 70; ++count) {
            const ScopedVectorLevel scope(level);
            std::vector<float> a, b;
            double expected = 0;
            for (int i = 0; i < count; ++i) {
                a.push_back(std::sin(i + 1.0f));
                b.push_back(std::cos(i * 2.0f));
                expected += double(a[i]) * b[i];
            }
            float aligned;
            ASSERT_EQ(NVectorDotProductFloat(&aligned, a.data(), b.data(), count), VectorSuccess);
            ASSERT_NEAR(aligned, expected, 1e-5);
            for (int offset = 1; offset < 16; ++offset) {
                float shifted;
                NVectorDotProductFloat(&shifted, FramedArray<float>(offset, a).Data(),
                                       FramedArray<float>(5, b).Data(), count);
                ASSERT_EQ(shifted, aligned);
            }
        }
}

TEST(VectorReductions, OnlyTheOldestProcessorsSumInOrder) {
    const float a[] = {1e8, 1, -1e8}, ones[] = {1, 1, 1};
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        float sum;
        NVectorDotProductFloat(&sum, a, ones, 3);
        EXPECT_EQ(sum, level == NVectorLevel::SSE2 ? 0 : 1);
    }
}

TEST(VectorReductions, RefuseWithoutWriting) {
    const float source = 1;
    float result = 7;
    EXPECT_EQ(NVectorMaxFloat(&result, nullptr, 0), VectorNullPointer);
    EXPECT_EQ(NVectorMaxFloat(nullptr, &source, 0), VectorNullPointer);
    EXPECT_EQ(NVectorMaxFloat(&result, &source, 0), VectorBadLength);
    EXPECT_EQ(NVectorMaxIndexFloat(&result, nullptr, &source, 0), VectorBadLength);
    EXPECT_EQ(NVectorDotProductFloat(&result, &source, nullptr, 0), VectorNullPointer);
    EXPECT_EQ(NVectorDotProductFloat(&result, &source, &source, 0), VectorBadLength);
    EXPECT_EQ(result, 7);
}

TEST(VectorReductions, TakeElementsOfAnyType) {
    const std::uint8_t bytes[] = {200, 3, 250};
    std::uint8_t least, most;
    NVectorMinMax(&least, &most, bytes, 3);
    EXPECT_EQ(least, 3);
    EXPECT_EQ(most, 250);

    const double doubles[] = {1, -5, 7, 7};
    double largest;
    int index;
    NVectorExtreme<std::greater<>>(&largest, &index, doubles, 4);
    EXPECT_EQ(largest, 7);
    EXPECT_EQ(index, 2);

    const std::int16_t lowest[] = {-32768, -32768};
    std::int64_t sum;
    NVectorDotProduct<std::int64_t>(&sum, lowest, lowest, 2);
    EXPECT_EQ(sum, std::int64_t{1} << 31);

    const float reals[] = {2, 3};
    const NComplex<float> numbers[] = {{1, 2}, {3, 4}};
    NComplex<double> complexSum;
    NVectorDotProduct<double>(&complexSum, reals, numbers, 2);
    EXPECT_EQ(complexSum, (NComplex<double>{11, 16}));
    NVectorDotProduct<double>(&complexSum, numbers, numbers, 2);
    EXPECT_EQ(complexSum, (NComplex<double>{-10, 28}));
}
