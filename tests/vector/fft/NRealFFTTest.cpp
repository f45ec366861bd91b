#include <algorithm>
#include <cmath>
#include <fftw3.h>
#include <gmock/gmock.h>
#include <vector>

#include "core/NException.h"
#include "tests/vector/VectorLevels.h"
#include "vector/fft/NRealFFT.h"

using testing::ElementsAre;

static std::vector<float> MakeSamples(int count) {
    std::vector<float> samples;
    for (int i = 0; i < count; ++i) samples.push_back(((37 * i) % 101 - 50) / 64.0f);
    return samples;
}

/** In double precision, packed as ours is. */
static std::vector<double> SpectrumOf(const std::vector<float>& samples) {
    std::vector<double> spectrum(samples.begin(), samples.end());
    spectrum.resize(samples.size() + 2);
    const auto bins = reinterpret_cast<fftw_complex*>(spectrum.data());
    const fftw_plan plan = fftw_plan_dft_r2c_1d(samples.size(), spectrum.data(), bins, FFTW_ESTIMATE);
    fftw_execute(plan);
    fftw_destroy_plan(plan);
    if (samples.size() > 1) spectrum[1] = spectrum[samples.size()];
    spectrum.resize(samples.size());
    return spectrum;
}

template <class Expected>
static double LargestError(const std::vector<float>& values, const Expected& expected) {
    double largest = 0;
    for (std::size_t i = 0; i < values.size(); ++i)
        largest = std::max<double>(largest, std::abs(values[i] - expected[i]));
    return largest;
}

TEST(NRealFFT, AgreesWithDoublePrecisionAndComesBack) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        for (int order = 0; order <= 16; ++order) {
            const std::vector<float> samples = MakeSamples(1 << order);
            NRealFFT fft(order, NFFTScaling::Inverse);
            std::vector<float> data = samples;
            fft.Forward(data.data());
            EXPECT_LT(LargestError(data, SpectrumOf(samples)), 3e-8 * samples.size()) << order;
            fft.Inverse(data.data());
            EXPECT_LT(LargestError(data, samples), 1e-6) << order;
        }
    }
}

TEST(NRealFFT, IsTheSameAtEveryAddress) {
    const std::vector<float> samples = MakeSamples(1024);
    std::vector<float> data = samples, shifted = samples;
    shifted.insert(shifted.begin(), 0);
    NRealFFT fft(10, NFFTScaling::None);
    fft.Forward(data.data());
    fft.Inverse(data.data());
    fft.Forward(shifted.data() + 1);
    fft.Inverse(shifted.data() + 1);
    EXPECT_TRUE(std::equal(data.begin(), data.end(), shifted.begin() + 1));
}

TEST(NRealFFT, PacksTheSpectrumIntoTheRoomOfTheSamples) {
    std::vector<float> samples = {1, 2, 3, 4};
    NRealFFT(2, NFFTScaling::None).Forward(samples.data());
    EXPECT_THAT(samples, ElementsAre(10, -2, -2, 2));

    for (const int order : {1, 4, 5, 6, 7, 12}) {
        const int count = 1 << order;
        std::vector<float> constant(count, 1), alternating(count, 1), expected(count);
        for (int i = 1; i < count; i += 2) alternating[i] = -1;
        NRealFFT fft(order, NFFTScaling::None);
        fft.Forward(constant.data());
        fft.Forward(alternating.data());
        expected[0] = count;
        EXPECT_EQ(constant, expected);
        std::swap(expected[0], expected[1]);
        EXPECT_EQ(alternating, expected);
    }
}

TEST(NRealFFT, ScalesWhatItWasAskedTo) {
    const struct {
        NFFTScaling scaling;
        float forward, inverse;
    } cases[] = {{NFFTScaling::None, 64, 64},
                 {NFFTScaling::Forward, 1, 1},
                 {NFFTScaling::Inverse, 64, 1},
                 {NFFTScaling::Both, 8, 1}};
    for (const auto& [scaling, forward, inverse] : cases) {
        std::vector<float> data(64, 1);
        NRealFFT fft(6, scaling);
        fft.Forward(data.data());
        EXPECT_EQ(data[0], forward);
        fft.Inverse(data.data());
        EXPECT_THAT(data, testing::Each(inverse));
    }
}

TEST(NRealFFT, RefusesOtherOrders) {
    for (const int order : {-1, 28, 31}) EXPECT_THROW(NRealFFT(order, NFFTScaling::None), NException);
}
