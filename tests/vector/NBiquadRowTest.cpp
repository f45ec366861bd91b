#include <algorithm>
#include <cmath>
#include <gmock/gmock.h>
#include <random>

#include "tests/vector/VectorLevels.h"
#include "vector/NBiquadRow.h"

using testing::FloatNear;
using testing::Pointwise;

// At a sample rate of 48 kHz: high-passes at 20 Hz and 10 kHz, low-passes at 10 kHz and 1 kHz
constexpr NBiquadTaps allTaps[] = {
    {0.9981505112, -1.996301022, 0.9981505112, 1, -1.996297602, 0.996304443},
    {1.4959115208, -2.9918230412, 1.4959115208, 4, -1.2302654392, 0.7533806436},
    {0.2201947003, 0.4403894005, 0.2201947003, 1, -0.3075663598, 0.1883451609},
    {0.003916126661, 0.007832253322, 0.003916126661, 1, -1.815341083, 0.8310055893}};

static std::vector<float> MakeNoise() {
    std::mt19937 random;
    std::uniform_real_distribution<float> distribution(-1, 1);
    std::vector<float> samples(5000);
    for (float& sample : samples) sample = distribution(random);
    return samples;
}

static NBiquadRow MakeRow() {
    NBiquadRow row;
    for (int i = 0; i < NBiquadRow::length; ++i) row.SetTaps(i, allTaps[i]);
    return row;
}

TEST(NBiquadRow, FiltersLikeOneFilterAfterTheOther) {
    std::vector<float> expected = MakeNoise();
    for (const NBiquadTaps& taps : allTaps) {
        NBiquadFilter filter;
        filter.SetTaps(taps);
        filter.Process(expected.data(), expected.data(), 5000);
    }
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        std::vector<float> whole = MakeNoise();
        MakeRow().Process(whole.data(), whole.data(), 5000);
        EXPECT_THAT(whole, Pointwise(FloatNear(1e-6f), expected));

        for (const int length : {1, 3, 6, 7, 64}) {
            std::vector<float> pieces = MakeNoise();
            NBiquadRow row = MakeRow();
            for (int start = 0; start < 5000; start += length)
                row.Process(&pieces[start], &pieces[start], std::min(length, 5000 - start));
            EXPECT_EQ(pieces, whole) << length;
        }
    }
}

TEST(NBiquadRow, RecoversFromSamplesThatAreNoNumbers) {
    NBiquadRow row = MakeRow();
    std::vector<float> samples = MakeNoise();
    samples[7] = NAN;
    row.Process(samples.data(), samples.data(), 64);
    row.Process(&samples[64], &samples[64], 64);
    EXPECT_TRUE(std::isfinite(samples[64]));
}
