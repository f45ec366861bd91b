#include <array>
#include <cmath>
#include <gmock/gmock.h>
#include <numbers>
#include <random>

#include "vector/NRecursiveResampler.h"

using testing::FloatNear;
using testing::Pointwise;

static constexpr int sectionCount = NRecursiveResampler::sectionCount;

/** A Butterworth low-pass at 0.9 of half the lower rate. */
static std::array<NBiquadTaps, sectionCount> DesignLowPass(int factor) {
    std::array<NBiquadTaps, sectionCount> sections;
    const double angle = 0.9 * std::numbers::pi / factor, c = std::cos(angle);
    for (int k = 0; k < sectionCount; ++k) {
        const double alpha = std::sin(angle) * std::sin((2 * k + 1) * std::numbers::pi / (4 * sectionCount));
        sections[k] = {(1 - c) / 2, 1 - c, (1 - c) / 2, 1 + alpha, -2 * c, 1 - alpha};
    }
    return sections;
}

TEST(NRecursiveResampler, SoundsAsItsSectionsInSeries) {
    for (const int factor : {2, 3, 4, 5, 16}) {
        SCOPED_TRACE(factor);
        const auto sections = DesignLowPass(factor);
        NRecursiveResampler resampler;
        resampler.Setup(sections, factor);
        const auto filter = [&](std::vector<double> samples) {
            for (const NBiquadTaps& taps : sections) {
                NBiquadFilter section;
                section.SetTaps(taps);
                section.Process(samples.data(), samples.data(), static_cast<int>(samples.size()));
            }
            return samples;
        };

        constexpr int count = 1000, firstCount = 333;
        std::mt19937 random;
        std::uniform_real_distribution<float> noise(-1, 1);
        std::vector<float> low(count), high(count * factor);
        std::vector<double> stuffed(count * factor);
        for (int i = 0; i < count; ++i) stuffed[i * factor] = factor * (low[i] = noise(random));
        resampler.RaiseRate(high.data(), low.data(), firstCount);
        resampler.RaiseRate(&high[firstCount * factor], &low[firstCount], count - firstCount);
        EXPECT_THAT(high, Pointwise(FloatNear(1e-6f), filter(stuffed)));

        std::ranges::generate(high, [&] { return noise(random); });
        const std::vector<double> filtered = filter({high.begin(), high.end()});
        std::vector<float> expected(count);
        for (int i = 0; i < count; ++i) expected[i] = static_cast<float>(filtered[i * factor]);
        resampler.LowerRate(high.data(), high.data(), count);
        high.resize(count);
        EXPECT_THAT(high, Pointwise(FloatNear(1e-6f), expected));
    }
}

TEST(NRecursiveResampler, ForgetsBrokenSamples) {
    NRecursiveResampler resampler;
    resampler.Setup(DesignLowPass(2), 2);
    std::array<float, 100> low = {NAN}, high;
    for (int block = 0; block < 2; ++block) {
        resampler.RaiseRate(high.data(), low.data(), 100 / 2);
        low = {};
    }
    EXPECT_NEAR(high.back(), 0, 1e-6);
}
