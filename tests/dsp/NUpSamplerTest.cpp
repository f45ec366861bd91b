#include <algorithm>
#include <complex>
#include <gmock/gmock.h>
#include <random>

#include "dsp/NUpSampler.h"

using Settings = NUpSampler::Settings;
using testing::FloatNear;
using testing::Pointwise;

static std::vector<float> Noise(int count) {
    std::mt19937 random;
    std::uniform_real_distribution<float> samples(-1, 1);
    std::vector<float> noise(count);
    for (float& sample : noise) sample = samples(random);
    return noise;
}

/** The way through an effect that does nothing, in blocks of the lengths that `nextLength` gives. */
template <class NextLength>
static std::vector<float> PassThrough(const Settings& settings, const std::vector<float>& sound,
                                      NextLength nextLength) {
    NUpSampler upSampler;
    upSampler.Initialize(settings);
    std::vector<float> result(sound.size());
    for (int start = 0, left = static_cast<int>(sound.size()); left > 0;) {
        const int count = std::min(left, nextLength());
        upSampler.UpSample(sound.data() + start, count);
        std::copy_n(upSampler.Input(), count * settings.factor, upSampler.Output());
        upSampler.DownSample(result.data() + start, count);
        start += count;
        left -= count;
    }
    return result;
}

TEST(NUpSampler, TakesExactlyItsLatency) {
    const struct {
        Settings settings;
        int latency;
    } cases[] = {{{44100, 2}, 768},  {{44100, 3}, 512},  {{44100, 4}, 384}, {{44100, 5}, 1228},
                 {{96000, 4}, 1536}, {{44100, 16}, 384}, {{44100, 1}, 0}};
    for (const auto& [settings, latency] : cases) {
        SCOPED_TRACE(settings.factor);
        EXPECT_EQ(NUpSampler::Latency(settings), latency);
        std::vector<float> impulse(2 * latency + 2);
        impulse[0] = 1;
        const std::vector<float> result = PassThrough(settings, impulse, [] { return 64; });
        EXPECT_NEAR(result[latency], 1, 0.04);
        // Its shape is symmetric, so it isn't late by a fraction of a sample either.
        for (int i = 1; i <= latency; ++i) ASSERT_NEAR(result[latency - i], result[latency + i], 1e-3) << i;
    }
}

TEST(NUpSampler, TellsTheDelayOfPlainFilters) {
    for (const int factor : {2, 3, 4, 16}) {
        const Settings settings{44100, factor, false};
        std::vector<float> impulse(500);
        impulse[0] = 1;
        const std::vector<float> result = PassThrough(settings, impulse, [] { return 500; });
        double delay = 0;  // of low frequencies
        for (int i = 0; i < 500; ++i) delay += i * result[i];
        EXPECT_NEAR(NUpSampler::Latency(settings), delay, 0.8) << factor;
    }
}

TEST(NUpSampler, DependsOnNoBlockLengths) {
    const std::vector<float> noise = Noise(20000);
    for (const Settings& settings :
         {Settings{44100, 3, true}, Settings{44100, 8, true}, Settings{44100, 4, false}}) {
        std::minstd_rand random;
        const std::vector<float> inPieces =
            PassThrough(settings, noise, [&] { return static_cast<int>(random() % 1500); });
        const std::vector<float> atOnce = PassThrough(settings, noise, [&] { return 20000; });
        EXPECT_THAT(inPieces, Pointwise(FloatNear(1e-6f), atOnce));
    }
}

/** The level of a frequency in the second half of a sound. */
static double LevelDb(const float* samples, int count, double frequency, double sampleRate) {
    std::complex<double> sum;
    double weights = 0;
    for (int i = count / 2; i < count; ++i) {
        const double weight = 1 - std::cos(4 * std::numbers::pi * i / count);
        sum += weight * samples[i] * std::polar(1.0, -2 * std::numbers::pi * frequency / sampleRate * i);
        weights += weight;
    }
    return 20 * std::log10(2 * std::abs(sum) / weights);
}

TEST(NUpSampler, LeavesTheSoundAloneAndMakesNoImages) {
    constexpr int count = 1 << 14;
    constexpr double rate = 48000, frequency = 5000;
    std::vector<float> sine(count);
    for (int i = 0; i < count; ++i)
        sine[i] = static_cast<float>(std::sin(2 * std::numbers::pi * frequency / rate * i));
    for (const bool isHighQuality : {true, false})
        for (const int factor : {2, 3, 4, 16}) {
            SCOPED_TRACE(factor);
            NUpSampler upSampler;
            upSampler.Initialize({rate, factor, isHighQuality});
            upSampler.UpSample(sine.data(), count);
            const auto levelOf = [&](double at) {
                return LevelDb(upSampler.Input(), factor * count, at, factor * rate);
            };
            EXPECT_NEAR(levelOf(frequency), 0, 0.001);
            EXPECT_LT(levelOf(rate - frequency), -110);

            // What the effect adds above the host's range must not come down into it.
            for (int i = 0; i < factor * count; ++i)
                upSampler.Output()[i] = static_cast<float>(
                    std::sin(2 * std::numbers::pi * (rate - frequency) / (factor * rate) * i));
            std::vector<float> result(count);
            upSampler.DownSample(result.data(), count);
            EXPECT_LT(LevelDb(result.data(), count, frequency, rate), -110);
        }
}

TEST(NUpSampler, AddsItsOutputWhereTheHostWantsThat) {
    const std::vector<float> noise = Noise(1000);
    std::vector<float> replaced(1000, 5), added(1000, 5);
    for (auto* result : {&replaced, &added}) {
        NUpSampler upSampler;
        upSampler.Initialize({44100, 2, false});
        upSampler.UpSample(noise.data(), 1000);
        std::copy_n(upSampler.Input(), 2000, upSampler.Output());
        upSampler.DownSample(result->data(), 1000, result == &added);
    }
    for (float& sample : replaced) sample += 5;
    EXPECT_EQ(added, replaced);
}
