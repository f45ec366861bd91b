#include <bit>
#include <cstdint>
#include <gtest/gtest.h>
#include <xmmintrin.h>

#include "tests/vector/FramedArray.h"
#include "tests/vector/VectorLevels.h"
#include "vector/VectorComplex.h"

static std::vector<float> Spiral(int count) {
    std::vector<float> pairs;
    for (int i = 0; i < count; ++i) {
        const double length = std::pow(1.5, i % 40 - 20);
        pairs.push_back(static_cast<float>(length * std::cos(i * 0.9)));
        pairs.push_back(static_cast<float>(length * std::sin(i * 0.9)));
    }
    return pairs;
}

TEST(VectorComplex, FollowsTheFormulasAtAnyAddress) {
    for (const NVectorLevel level : VectorLevels())
        for (int offset = 0; offset < 16; ++offset)
            for (int count = 1; count <= 70; ++count) {
                const ScopedVectorLevel scope(level);
                const std::vector<float> z = Spiral(count);
                FramedArray<float> source(offset, z), square(7, z), length(offset, std::vector<float>(count)),
                    angle = length;
                ASSERT_EQ(NVectorMultiplyComplex(square.Data(), source.Data(), square.Data(), count),
                          VectorSuccess);
                ASSERT_EQ(NVectorMagnitudeComplex(length.Data(), source.Data(), count), VectorSuccess);
                ASSERT_EQ(NVectorPhaseComplex(angle.Data(), source.Data(), count), VectorSuccess);
                ASSERT_TRUE(square.IsFrameWhole() && length.IsFrameWhole() && angle.IsFrameWhole());
                for (int i = 0; i < count; ++i) {
                    const float re = z[2 * i], im = z[2 * i + 1];
                    ASSERT_EQ(square.Values()[2 * i], re * re - im * im);
                    ASSERT_EQ(square.Values()[2 * i + 1], im * re + re * im);
                    const double exactLength = std::hypot(double(re), im);
                    ASSERT_NEAR(length.Values()[i], exactLength, 4e-7 * exactLength);
                    ASSERT_NEAR(angle.Values()[i], std::atan2(double(im), re), 6e-7);
                }
            }
}

TEST(VectorComplex, PhasesOfSpecialNumbers) {
    const float endless = INFINITY, pi = 3.14159274f;
    const struct {
        float re, im, angle;
    } cases[] = {
        {0, 0, 0},
        {-0.0f, -0.0f, 0},
        {0, -NAN, NAN},
        {0, 5, pi / 2},
        {-0.0f, -endless, -pi / 2},
        {-NAN, 1, NAN},
        {-endless, -1, -pi},
        {-endless, endless, 2.35619450f},
        {endless, -1, 0},
        {endless, -endless, -0.785398185f},
        {endless, -NAN, NAN},
        {3, -endless, -pi / 2},
        {3, -NAN, NAN},
        {1, -0.0f, -0.0f},
        {-1, -0.0f, -pi},
    };
    for (const NVectorLevel level : VectorLevels()) {
        if (level == NVectorLevel::SSE2) continue;  // these have the table of std::atan2
        const ScopedVectorLevel scope(level);
        for (const auto& number : cases)
            for (const float neighbour : {1.0f, NAN, endless}) {
                std::vector<float> pairs(2 * 17, neighbour), angles(17);
                pairs[2 * 5] = number.re;
                pairs[2 * 5 + 1] = number.im;
                NVectorPhaseComplex(angles.data(), pairs.data(), 17);
                EXPECT_EQ(std::bit_cast<std::uint32_t>(angles[5]), std::bit_cast<std::uint32_t>(number.angle))
                    << number.re << " + " << number.im << "i";
            }
        EXPECT_FALSE(_mm_getcsr() & (_MM_EXCEPT_INVALID | _MM_EXCEPT_UNDERFLOW));
    }
}

TEST(VectorComplex, RefuseWithoutWriting) {
    float pair[] = {1, 2}, result = 7;
    EXPECT_EQ(NVectorMultiplyComplex(pair, pair, nullptr, 0), VectorNullPointer);
    EXPECT_EQ(NVectorMagnitudeComplex(&result, nullptr, 0), VectorNullPointer);
    EXPECT_EQ(NVectorPhaseComplex(nullptr, pair, 0), VectorNullPointer);
    EXPECT_EQ(NVectorMultiplyComplex(pair, pair, pair, 0), VectorBadLength);
    EXPECT_EQ(NVectorMagnitudeComplex(&result, pair, 0), VectorBadLength);
    EXPECT_EQ(NVectorPhaseComplex(&result, pair, 0), VectorBadLength);
    EXPECT_EQ(result, 7);
}

TEST(VectorComplex, PartsMayStandApart) {
    const double re[] = {3, -1}, im[] = {4, 0};
    double lengths[2];
    NVectorMagnitude<double>(lengths, re, im, 2);
    EXPECT_EQ(lengths[0] + lengths[1], 6);

    const float x = -1, y = -1;
    float angle;
    EXPECT_EQ(NVectorPhaseSplitFloat(&angle, &x, &y, 1), VectorSuccess);
    EXPECT_NEAR(angle, -2.35619450f, 6e-7);
}
