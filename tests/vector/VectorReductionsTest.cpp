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
                ASSERT_EQ(NVectorMinMaxFloat(array.Data(), count, &minimum, &maximum), VectorSuccess);
                ASSERT_EQ(minimum, *smallest);
                ASSERT_EQ(maximum, *largest);
                ASSERT_EQ(NVectorMinIndexFloat(array.Data(), count, &minimum, &minimumIndex), VectorSuccess);
                ASSERT_EQ(NVectorMaxIndexFloat(array.Data(), count, &maximum, &maximumIndex), VectorSuccess);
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
        NVectorMaxIndexFloat(values.data(), 70, &maximum, &index);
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
            ASSERT_EQ(NVectorDotProductFloat(a.data(), b.data(), count, &aligned), VectorSuccess);
            ASSERT_NEAR(aligned, expected, 1e-5);
            for (int offset = 1; offset < 16; ++offset) {
                float shifted;
                NVectorDotProductFloat(FramedArray<float>(offset, a).Data(), FramedArray<float>(5, b).Data(),
                                       count, &shifted);
                ASSERT_EQ(shifted, aligned);
            }
        }
}

TEST(VectorReductions, OnlyTheOldestProcessorsSumInOrder) {
    const float a[] = {1e8, 1, -1e8}, ones[] = {1, 1, 1};
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        float sum;
        NVectorDotProductFloat(a, ones, 3, &sum);
        EXPECT_EQ(sum, level == NVectorLevel::SSE2 ? 0 : 1);
    }
}

TEST(VectorReductions, RefuseWithoutWriting) {
    const float source = 1;
    float result = 7;
    EXPECT_EQ(NVectorMaxFloat(nullptr, 0, &result), VectorNullPointer);
    EXPECT_EQ(NVectorMaxFloat(&source, 0, nullptr), VectorNullPointer);
    EXPECT_EQ(NVectorMaxFloat(&source, 0, &result), VectorBadLength);
    EXPECT_EQ(NVectorMaxIndexFloat(&source, 0, &result, nullptr), VectorBadLength);
    EXPECT_EQ(NVectorDotProductFloat(&source, nullptr, 0, &result), VectorNullPointer);
    EXPECT_EQ(NVectorDotProductFloat(&source, &source, 0, &result), VectorBadLength);
    EXPECT_EQ(result, 7);
}

TEST(VectorReductions, TakeElementsOfAnyType) {
    const std::uint8_t bytes[] = {200, 3, 250};
    std::uint8_t least, most;
    NVectorMinMax(bytes, 3, &least, &most);
    EXPECT_EQ(least, 3);
    EXPECT_EQ(most, 250);

    const double doubles[] = {1, -5, 7, 7};
    double largest;
    int index;
    NVectorExtreme<std::greater<>>(doubles, 4, &largest, &index);
    EXPECT_EQ(largest, 7);
    EXPECT_EQ(index, 2);

    const std::int16_t lowest[] = {-32768, -32768};
    std::int64_t sum;
    NVectorDotProduct<std::int64_t>(lowest, lowest, 2, &sum);
    EXPECT_EQ(sum, std::int64_t{1} << 31);

    const float reals[] = {2, 3};
    const NComplex<float> numbers[] = {{1, 2}, {3, 4}};
    NComplex<double> complexSum;
    NVectorDotProduct<double>(reals, numbers, 2, &complexSum);
    EXPECT_EQ(complexSum, (NComplex<double>{11, 16}));
    NVectorDotProduct<double>(numbers, numbers, 2, &complexSum);
    EXPECT_EQ(complexSum, (NComplex<double>{-10, 28}));
}
