#include <gmock/gmock.h>
#include <vector>

#include "tests/vector/VectorLevels.h"
#include "vector/fft/BitReversal.h"
#include "vector/fft/ComplexFFT.h"
#include "vector/fft/NComplexTransform.h"
#include "vector/fft/TwiddleFactors.h"

using FFT = simd::ComplexFFT<4, NFFTDirection::Forward>;

static constexpr int order = 9, count = 1 << order;

/** What a transform of `count` points needs at a level whose last pass joins eight parts. */
class ComplexFFTTest : public testing::Test {
protected:
    const ScopedVectorLevel scope_{NVectorLevel::SSSE3};
    const NFFTPasses passes_{order};
    const NAlignedFloats factors_ = simd::MakeTwiddleFactors(passes_, 4);
    std::vector<float> work_ = std::vector<float>(2 * count), other_ = work_;
};

TEST_F(ComplexFFTTest, TakesRealAndImaginaryPartsFromTheirOwnArrays) {
    std::vector<float> real(count), imaginary(count), points, bins;
    for (int i = 0; i < count; ++i) {
        real[i] = 37 * i % 101;
        imaginary[i] = 53 * i % 97;
        points.insert(points.end(), {real[i], imaginary[i]});
    }
    FFT(passes_, factors_.data())
        .Transform(simd::SplitComplex<4>{real.data(), imaginary.data()}, {work_.data()}, {other_.data()});
    for (int i = 0; i < count; ++i) bins.insert(bins.end(), {real[i], imaginary[i]});

    NComplexTransform(order).Forward(points.data());
    EXPECT_EQ(bins, points);
}

TEST_F(ComplexFFTTest, LeavesTheTransformsOfEveryEighthPointBeforeItsLastPass) {
    std::vector<float> points(2 * count);
    for (int i = 0; i < 2 * count; ++i) points[i] = 37 * i % 101;
    const simd::InterleavedComplex<4> data{points.data()};
    const simd::ComplexBlocks<4> parts =
        FFT(passes_, factors_.data()).TransformWithoutLastPass(data, {work_.data()}, {other_.data()});

    for (int part = 0; part < 8; ++part) {
        std::vector<float> eighth, bins(count / 4);
        for (int i = 2 * part; i < 2 * count; i += 16)
            eighth.insert(eighth.end(), {points[i], points[i + 1]});
        for (int place = 0; place < count / 8; place += 4)
            simd::InterleavedComplex<4>{bins.data()}.WriteAt(place, parts.ReadAt(part * count / 8 + place));

        NComplexTransform(order - 3).Forward(eighth.data());
        EXPECT_EQ(bins, eighth);
    }

    std::vector<float> joined(2 * count);
    FFT(passes_, factors_.data()).LastPass(parts, simd::InterleavedComplex<4>{joined.data()});
    NComplexTransform(order).Forward(points.data());
    EXPECT_EQ(joined, points);
}

TEST(BitReversal, MovesElementsToTheMirroredPlace) {
    std::vector<double> elements = {0, 1, 2, 3, 4, 5, 6, 7};
    NReverseBits(std::span(elements));
    EXPECT_THAT(elements, testing::ElementsAre(0, 4, 2, 6, 1, 5, 3, 7));
}
