#include <algorithm>
#include <bit>
#include <cstdint>
#include <gmock/gmock.h>
#include <limits>
#include <random>
#include <vector>

#include "tests/vector/VectorLevels.h"
#include "vector/NBiquadFilter.h"

using testing::DoubleNear;
using testing::FloatNear;
using testing::Pointwise;

// At a sample rate of 48 kHz
constexpr NBiquadTaps lowPass20Hz = {1.710305891e-6, 3.420611782e-6, 1.710305891e-6, 1,
                                     -1.996297602,   0.996304443};
constexpr NBiquadTaps highPass20Hz = {0.9981505112, -1.996301022, 0.9981505112, 1, -1.996297602, 0.996304443};
constexpr NBiquadTaps lowPass10kHz = {0.2201947003,  0.4403894005, 0.2201947003, 1,
                                      -0.3075663598, 0.1883451609};
constexpr NBiquadTaps highPass10kHz = {1.4959115208,  -2.9918230412, 1.4959115208, 4,
                                       -1.2302654392, 0.7533806436};
constexpr NBiquadTaps allTaps[] = {lowPass20Hz, highPass20Hz, lowPass10kHz, highPass10kHz};

/** The filter by its definition, sample by sample. */
class Recurrence {
public:
    template <class Sample> std::vector<Sample> Filter(const NBiquadTaps& taps, std::vector<Sample> samples) {
        for (Sample& sample : samples) {
            const long double a0 = taps.a0, input = sample, output = taps.b0 / a0 * input + d0_;
            d0_ = (taps.b1 * input - taps.a1 * output) / a0 + d1_;
            d1_ = (taps.b2 * input - taps.a2 * output) / a0;
            sample = static_cast<Sample>(output);
        }
        return samples;
    }

private:
    long double d0_ = 0, d1_ = 0;
};

static std::vector<float> Noise(int count) {
    std::mt19937 random;
    std::vector<float> samples(count);
    for (float& sample : samples) sample = static_cast<float>(static_cast<std::int32_t>(random()) * 0x1p-31);
    return samples;
}

static NBiquadFilter Filter(const NBiquadTaps& taps) {
    NBiquadFilter filter;
    EXPECT_TRUE(filter.SetTaps(taps));
    return filter;
}

static std::vector<float> Process(NBiquadFilter& filter, std::vector<float> samples) {
    filter.Process(samples.data(), samples.data(), static_cast<int>(samples.size()));
    return samples;
}

TEST(NBiquadFilter, FollowsTheRecurrenceWhateverTheCallsAreLong) {
    const std::vector<float> noise = Noise(5000);
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        for (const NBiquadTaps& taps : allTaps) {
            const std::vector<float> expected = Recurrence().Filter(taps, noise);
            for (const int length : {1, 4, 5, 1024, 1025, 2500}) {
                NBiquadFilter apart = Filter(taps), inPlace = Filter(taps);
                std::vector<float> output(noise.size()), samples = noise;
                for (int start = 0; start < 5000; start += length) {
                    const int count = std::min(length, 5000 - start);
                    apart.Process(output.data() + start, noise.data() + start, count);
                    inPlace.Process(samples.data() + start, samples.data() + start, count);
                }
                ASSERT_THAT(output, Pointwise(FloatNear(0x1p-23f), expected)) << length;
                ASSERT_EQ(samples, output) << length;
            }
        }
    }
}

TEST(NBiquadFilter, GivesTheSameBitsOnEveryMachine) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        std::uint32_t sum = 0;
        for (const NBiquadTaps& taps : allTaps) {
            NBiquadFilter filter = Filter(taps);
            for (const int length : {1, 4, 5, 12, 1039, 2500})
                for (const float output : Process(filter, Noise(length)))
                    sum = 31 * sum + std::bit_cast<std::uint32_t>(output);
        }
        EXPECT_EQ(sum, 639880920u);
    }
}

TEST(NBiquadFilter, RoundsNothingToFloatBetweenFiltersInARow) {
    const std::vector<float> noise = Noise(2000);
    std::vector<double> samples(noise.begin(), noise.end());
    const std::vector<double> expected =
        Recurrence().Filter(highPass10kHz, Recurrence().Filter(lowPass10kHz, samples));
    for (const NBiquadTaps& taps : {lowPass10kHz, highPass10kHz})
        Filter(taps).Process(samples.data(), samples.data(), 2000);
    EXPECT_THAT(samples, Pointwise(DoubleNear(1e-14), expected));
}

TEST(NBiquadFilter, KeepsItsHistoryWhenTheTapsChange) {
    const std::vector<float> noise = Noise(500);
    NBiquadFilter filter;
    Recurrence recurrence;
    for (const NBiquadTaps& taps : allTaps) {
        ASSERT_TRUE(filter.SetTaps(taps));
        EXPECT_THAT(Process(filter, noise), Pointwise(FloatNear(0x1p-20f), recurrence.Filter(taps, noise)));
    }
}

TEST(NBiquadFilter, RefusesTapsWithoutA0OrB0) {
    NBiquadFilter filter = Filter(lowPass10kHz), untouched = filter;
    EXPECT_FALSE(filter.SetTaps({1, 0, 0, 0, 0, 0}));
    EXPECT_FALSE(filter.SetTaps({0, 1, 0, 1, 0, 0}));
    EXPECT_EQ(Process(filter, Noise(100)), Process(untouched, Noise(100)));
}

TEST(NBiquadFilter, RecoversFromSamplesThatAreNoNumbers) {
    for (const float spoilt :
         {std::numeric_limits<float>::quiet_NaN(), std::numeric_limits<float>::infinity()}) {
        NBiquadFilter filter = Filter(lowPass20Hz), fresh = Filter(lowPass20Hz);
        std::vector<float> samples = Noise(64);
        samples[10] = spoilt;
        Process(filter, samples);
        EXPECT_EQ(Process(filter, Noise(64)), Process(fresh, Noise(64)));
    }
}
