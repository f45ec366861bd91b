#include <algorithm>
#include <bit>
#include <complex>
#include <cstdint>
#include <fftw3.h>
#include <gtest/gtest.h>
#include <span>
#include <vector>

#include "tests/vector/VectorLevels.h"
#include "vector/fft/NComplexTransform.h"

static std::vector<float> MakePoints(int count) {
    std::vector<float> points;
    for (int i = 0; i < count; ++i) {
        points.push_back(((37 * i) % 101 - 50) / 64.0f);
        points.push_back(((53 * i) % 97 - 48) / 64.0f);
    }
    return points;
}

static std::vector<double> TransformInDouble(const std::vector<float>& points, int sign) {
    std::vector<double> bins(points.begin(), points.end());
    const auto data = reinterpret_cast<fftw_complex*>(bins.data());
    const fftw_plan plan = fftw_plan_dft_1d(bins.size() / 2, data, data, sign, FFTW_ESTIMATE);
    fftw_execute(plan);
    fftw_destroy_plan(plan);
    return bins;
}

/** The largest error beside the largest value. */
static double Error(const std::vector<float>& bins, const std::vector<double>& expected) {
    double error = 0, largest = 0;
    for (std::size_t i = 0; i < bins.size(); ++i) {
        error = std::max(error, std::abs(bins[i] - expected[i]));
        largest = std::max(largest, std::abs(expected[i]));
    }
    return error / largest;
}

TEST(NComplexTransform, AgreesWithDoublePrecision) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        for (int order = 0; order <= 18; ++order) {
            const std::vector<float> points = MakePoints(1 << order);
            NComplexTransform transform(order);
            std::vector<float> forward = points, inverse = points;
            transform.Forward(forward.data());
            transform.Inverse(inverse.data());
            EXPECT_LT(Error(forward, TransformInDouble(points, FFTW_FORWARD)), 2e-7) << order;
            EXPECT_LT(Error(inverse, TransformInDouble(points, FFTW_BACKWARD)), 2e-7) << order;
        }
    }
}

static std::uint32_t Hash(std::span<const float> values) {
    std::uint32_t hash = 0;
    for (const float value : values) hash = 31 * hash + std::bit_cast<std::uint32_t>(value);
    return hash;
}

TEST(NComplexTransform, GivesTheBitsOfItsLevelAtEveryAddress) {
    constexpr struct {
        int order;
        std::uint32_t hashes[5];  // by level
    } cases[] = {{7, {0xc257468d, 0xc257468d, 0x753f56d8, 0x753f56d8, 0x753f56d8}},
                 {9, {0x6b740d4c, 0x6b740d4c, 0x10e0a71c, 0x10e0a71c, 0x6b740d4c}},
                 {11, {0x6b7b9d0c, 0x6b7b9d0c, 0x6b7b9d0c, 0x6b7b9d0c, 0x56a12686}}};
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        for (const auto& [order, hashes] : cases) {
            for (const int offset : {0, 1}) {
                std::vector<float> data = MakePoints(1 << order);
                data.insert(data.begin(), offset, 0.0f);
                NComplexTransform(order).Forward(data.data() + offset);
                EXPECT_EQ(Hash(std::span(data).subspan(offset)), hashes[static_cast<int>(level)]) << order;
            }
        }
    }
}
