#include <bit>
#include <cstdint>
#include <gmock/gmock.h>
#include <numeric>

#include "tests/vector/ElementwiseOperation.h"
#include "vector/NComplex.h"
#include "vector/VectorArrays.h"

static const ElementwiseOperation<float> floatOperations[] = {
    {"zero", 0, [](auto, auto, auto data, int n) { return NVectorZeroFloat(data, n); }},
    {"set", 2.5, [](auto, auto, auto data, int n) { return NVectorSetFloat(2.5, data, n); }},
    {"copy", -3, [](auto a, auto, auto to, int n) { return NVectorCopyFloat(a, to, n); }},
    {"move", -3, [](auto a, auto, auto to, int n) { return NVectorMoveFloat(a, to, n); }},
    {"a + 0.25", -2.75, [](auto a, auto, auto to, int n) { return NVectorAddConstantFloat(a, 0.25, to, n); }},
    {"+= 0.25", -6.75,
     [](auto, auto, auto data, int n) { return NVectorAddConstantFloatInPlace(0.25, data, n); }},
    {"a * 1.5", -4.5,
     [](auto a, auto, auto to, int n) { return NVectorMultiplyConstantFloat(a, 1.5, to, n); }},
    {"*= 1.5", -10.5,
     [](auto, auto, auto data, int n) { return NVectorMultiplyConstantFloatInPlace(1.5, data, n); }},
    {"a + b", 2, [](auto a, auto b, auto to, int n) { return NVectorAddFloat(a, b, to, n); }},
    {"+= a", -10, [](auto a, auto, auto data, int n) { return NVectorAddFloatInPlace(a, data, n); }},
    {"b - a", 8, [](auto a, auto b, auto to, int n) { return NVectorSubtractFloat(a, b, to, n); }},
    {"-= a", -4, [](auto a, auto, auto data, int n) { return NVectorSubtractFloatInPlace(a, data, n); }},
    {"+= a * b", -22, [](auto a, auto b, auto data, int n) { return NVectorAddProductFloat(a, b, data, n); }},
    {"magnitude", 3, [](auto a, auto, auto to, int n) { return NVectorAbsFloat(a, to, n); }},
    {"own magnitude", 7, [](auto, auto, auto data, int n) { return NVectorAbsFloatInPlace(data, n); }},
    {"square", 9, [](auto a, auto, auto to, int n) { return NVectorSquareFloat(a, to, n); }},
    {"own square", 49, [](auto, auto, auto data, int n) { return NVectorSquareFloatInPlace(data, n); }},
};

static const ElementwiseOperation<double> doubleOperations[] = {
    {"zero", 0, [](auto, auto, auto data, int n) { return NVectorZeroDouble(data, n); }},
    {"set", 2.5, [](auto, auto, auto data, int n) { return NVectorSetDouble(2.5, data, n); }},
    {"copy", -3, [](auto a, auto, auto to, int n) { return NVectorCopyDouble(a, to, n); }},
    {"a + 0.25", -2.75,
     [](auto a, auto, auto to, int n) { return NVectorAddConstantDouble(a, 0.25, to, n); }},
    {"+= 0.25", -6.75,
     [](auto, auto, auto data, int n) { return NVectorAddConstantDoubleInPlace(0.25, data, n); }},
    {"*= 1.5", -10.5,
     [](auto, auto, auto data, int n) { return NVectorMultiplyConstantDoubleInPlace(1.5, data, n); }},
    {"magnitude", 3, [](auto a, auto, auto to, int n) { return NVectorAbs(a, to, n); }},
    {"square", 9, [](auto a, auto, auto to, int n) { return NVectorSquare(a, to, n); }},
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
        NVectorAddConstantFloatInPlace(zero, data.data(), 5);
        EXPECT_EQ(bits(data), bits(awkward));
        NVectorAddConstantFloat(awkward.data(), zero, data.data(), 5);
        EXPECT_EQ(bits(data), bits(awkward));
        NVectorMultiplyConstantFloatInPlace(1, data.data(), 5);
        EXPECT_EQ(bits(data), bits(awkward));
        NVectorMultiplyConstantFloatInPlace(zero, data.data(), 5);
        EXPECT_EQ(bits(data), bits({0, 0, 0, 0, 0}));
    }
}

TEST(VectorArrays, DestinationMayBeASource) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        std::vector<float> a(40), b(40, 1);
        std::iota(a.begin(), a.end(), 0);
        NVectorSubtractFloat(a.data(), b.data(), a.data(), 40);
        NVectorSubtractFloat(b.data(), a.data(), a.data(), 40);
        for (int i = 0; i < 40; ++i) EXPECT_EQ(a[i], -i);
    }
}

TEST(VectorArrays, MoveWithinAnArray) {
    std::vector<float> data(100);
    std::iota(data.begin(), data.end(), 0);
    NVectorMoveFloat(data.data(), data.data() + 1, 99);
    NVectorMoveFloat(data.data() + 2, data.data() + 1, 98);
    for (int i = 1; i < 99; ++i) EXPECT_EQ(data[i], i);
}

TEST(VectorArrays, ProductsAddUpAlongAnOverlap) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        std::vector<float> data(70, 1), ones(70, 1);
        NVectorAddProductFloat(data.data(), ones.data(), data.data() + 1, 69);
        for (int i = 0; i < 70; ++i) EXPECT_EQ(data[i], i + 1);
    }
}

template <class T> static void ExpectReversal() {
    for (int count = 1; count <= 70; ++count) {
        std::vector<T> values(count);
        std::iota(values.begin(), values.end(), 0);
        const std::vector<T> expected(values.rbegin(), values.rend());
        FramedArray<T> copy(3, std::vector<T>(count));
        EXPECT_EQ(NVectorReverse(values.data(), copy.Data(), count), VectorSuccess);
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
