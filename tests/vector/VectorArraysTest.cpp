#include <bit>
#include <cstdint>
#include <gmock/gmock.h>
#include <numeric>

#include "tests/vector/ElementwiseOperation.h"
#include "vector/NComplex.h"
#include "vector/VectorArrays.h"

static const ElementwiseOperation<float> floatOperations[] = {
    {"zero", 0, [](auto data, auto, auto, int n) { return NVectorZeroFloat(data, n); }},
    {"set", 2.5, [](auto data, auto, auto, int n) { return NVectorSetFloat(data, n, 2.5); }},
    {"copy", -3, [](auto to, auto a, auto, int n) { return NVectorCopyFloat(to, a, n); }},
    {"move", -3, [](auto to, auto a, auto, int n) { return NVectorMoveFloat(to, a, n); }},
    {"a + 0.25", -2.75, [](auto to, auto a, auto, int n) { return NVectorAddConstantFloat(to, a, n, 0.25); }},
    {"+= 0.25", -6.75,
     [](auto data, auto, auto, int n) { return NVectorAddConstantFloatInPlace(data, n, 0.25); }},
    {"a * 1.5", -4.5,
     [](auto to, auto a, auto, int n) { return NVectorMultiplyConstantFloat(to, a, n, 1.5); }},
    {"*= 1.5", -10.5,
     [](auto data, auto, auto, int n) { return NVectorMultiplyConstantFloatInPlace(data, n, 1.5); }},
    {"a + b", 2, [](auto to, auto a, auto b, int n) { return NVectorAddFloat(to, a, b, n); }},
    {"+= a", -10, [](auto data, auto a, auto, int n) { return NVectorAddFloatInPlace(data, a, n); }},
    {"a - b", -8, [](auto to, auto a, auto b, int n) { return NVectorSubtractFloat(to, a, b, n); }},
    {"-= a", -4, [](auto data, auto a, auto, int n) { return NVectorSubtractFloatInPlace(data, a, n); }},
    {"+= a * b", -22, [](auto data, auto a, auto b, int n) { return NVectorAddProductFloat(data, a, b, n); }},
    {"magnitude", 3, [](auto to, auto a, auto, int n) { return NVectorAbsFloat(to, a, n); }},
    {"own magnitude", 7, [](auto data, auto, auto, int n) { return NVectorAbsFloatInPlace(data, n); }},
    {"square", 9, [](auto to, auto a, auto, int n) { return NVectorSquareFloat(to, a, n); }},
    {"own square", 49, [](auto data, auto, auto, int n) { return NVectorSquareFloatInPlace(data, n); }},
};

static const ElementwiseOperation<double> doubleOperations[] = {
    {"zero", 0, [](auto data, auto, auto, int n) { return NVectorZeroDouble(data, n); }},
    {"set", 2.5, [](auto data, auto, auto, int n) { return NVectorSetDouble(data, n, 2.5); }},
    {"copy", -3, [](auto to, auto a, auto, int n) { return NVectorCopyDouble(to, a, n); }},
    {"a + 0.25", -2.75,
     [](auto to, auto a, auto, int n) { return NVectorAddConstantDouble(to, a, n, 0.25); }},
    {"+= 0.25", -6.75,
     [](auto data, auto, auto, int n) { return NVectorAddConstantDoubleInPlace(data, n, 0.25); }},
    {"*= 1.5", -10.5,
     [](auto data, auto, auto, int n) { return NVectorMultiplyConstantDoubleInPlace(data, n, 1.5); }},
    {"magnitude", 3, [](auto to, auto a, auto, int n) { return NVectorAbs(to, a, n); }},
    {"square", 9, [](auto to, auto a, auto, int n) { return NVectorSquare(to, a, n); }},
};

TEST(VectorArrays, TreatEachElementAlone) {
    Check(floatOperations);
    Check(doubleOperations);
}

TEST(VectorArrays, SpecialConstantsDoNotCompute) {
    const auto bits = [](const std::vector<float>& values) {
        std::vector<std::uint32_t> all;
        for (const float value : values) all.push_back(std::bit_cast<std::uint32_t>(value));
        return all;
    };
    const std::vector<float> awkward = {-0.0f, -5, INFINITY, NAN, 1e-40f};
    for (const float zero : {0.0f, -0.0f}) {
        auto data = awkward;
        NVectorAddConstantFloatInPlace(data.data(), 5, zero);
        EXPECT_EQ(bits(data), bits(awkward));
        NVectorAddConstantFloat(data.data(), awkward.data(), 5, zero);
        EXPECT_EQ(bits(data), bits(awkward));
        NVectorMultiplyConstantFloatInPlace(data.data(), 5, 1);
        EXPECT_EQ(bits(data), bits(awkward));
        NVectorMultiplyConstantFloatInPlace(data.data(), 5, zero);
        EXPECT_EQ(bits(data), bits({0, 0, 0, 0, 0}));
    }
}

TEST(VectorArrays, DestinationMayBeASource) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        std::vector<float> a(40), b(40, 1);
        std::iota(a.begin(), a.end(), 0);
        NVectorSubtractFloat(a.data(), b.data(), a.data(), 40);
        NVectorSubtractFloat(a.data(), a.data(), b.data(), 40);
        for (int i = 0; i < 40; ++i) EXPECT_EQ(a[i], -i);
    }
}

TEST(VectorArrays, MoveWithinAnArray) {
    std::vector<float> data(100);
    std::iota(data.begin(), data.end(), 0);
    NVectorMoveFloat(data.data() + 1, data.data(), 99);
    NVectorMoveFloat(data.data() + 1, data.data() + 2, 98);
    for (int i = 1; i < 99; ++i) EXPECT_EQ(data[i], i);
}

TEST(VectorArrays, ProductsAddUpAlongAnOverlap) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        std::vector<float> data(70, 1), ones(70, 1);
        NVectorAddProductFloat(data.data() + 1, data.data(), ones.data(), 69);
        for (int i = 0; i < 70; ++i) EXPECT_EQ(data[i], i + 1);
    }
}

template <class T> static void ExpectReversal() {
    for (int count = 1; count <= 70; ++count) {
        std::vector<T> values(count);
        std::iota(values.begin(), values.end(), 0);
        const std::vector<T> expected(values.rbegin(), values.rend());
        FramedArray<T> copy(3, std::vector<T>(count));
        EXPECT_EQ(NVectorReverse(copy.Data(), values.data(), count), VectorSuccess);
        EXPECT_EQ(copy.Values(), expected);
        EXPECT_TRUE(copy.IsFrameWhole());
        EXPECT_EQ(NVectorReverseInPlace(values.data(), count), VectorSuccess);
        EXPECT_EQ(values, expected);
    }
}

TEST(VectorArrays, ReverseElementsOfAnySize) {
    ExpectReversal<std::uint8_t>();
    ExpectReversal<std::uint16_t>();
    ExpectReversal<float>();
}

TEST(VectorArrays, SmallestIntegerHasTheLargestMagnitude) {
    std::int16_t values[] = {-32768, -7, 7};
    NVectorAbs(values, values, 3);
    EXPECT_THAT(values, testing::ElementsAre(32767, 7, 7));
}

TEST(VectorArrays, SquareComplexNumbersByThePlainFormula) {
    NComplex<double> values[] = {{3, 4}, {INFINITY, 0}};
    NVectorSquare(values, values, 2);
    EXPECT_EQ(values[0].re, -7);
    EXPECT_EQ(values[0].im, 24);
    EXPECT_TRUE(std::isnan(values[1].im));
}
