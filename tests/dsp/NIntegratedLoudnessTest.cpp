#include <cmath>
#include <ebur128.h>
#include <gtest/gtest.h>
#include <memory>
#include <numbers>

#include "dsp/NIntegratedLoudness.h"

using Sound = std::vector<float>;

static Sound Sine(double frequency, double peakDb, double seconds, double sampleRate) {
    Sound sound(static_cast<std::size_t>(seconds * sampleRate));
    const double peak = std::pow(10, peakDb / 20);
    for (std::size_t i = 0; i < sound.size(); ++i)
        sound[i] = static_cast<float>(peak * std::sin(2 * std::numbers::pi * frequency / sampleRate * i));
    return sound;
}

static double LoudnessOf(const Sound& sound, double sampleRate, int channelCount = 2) {
    NIntegratedLoudness loudness;
    loudness.Setup(sampleRate, channelCount);
    const int size = static_cast<int>(sound.size());
    for (int start = 0, count; start < size; start += count) {
        count = std::min(size - start, 1000);
        const std::vector<const float*> channels(channelCount, sound.data() + start);
        loudness.Feed(channels.data(), count);
    }
    return 10 * std::log10(loudness.Power()) - 0.691;
}

/** The first cases of EBU Tech 3341, in stereo. */
TEST(NIntegratedLoudness, MeasuresTheTonesOfTheEBU) {
    const auto tones = [](std::initializer_list<std::pair<double, double>> levels) {
        Sound sound;
        for (const auto& [peakDb, seconds] : levels) {
            const Sound tone = Sine(1000, peakDb, seconds, 48000);
            sound.insert(sound.end(), tone.begin(), tone.end());
        }
        return sound;
    };
    EXPECT_NEAR(LoudnessOf(tones({{-23, 20}}), 48000), -23, 0.1);
    EXPECT_NEAR(LoudnessOf(tones({{-33, 20}}), 48000), -33, 0.1);
    EXPECT_NEAR(LoudnessOf(tones({{-36, 10}, {-23, 60}, {-36, 10}}), 48000), -23, 0.1);
    EXPECT_NEAR(LoudnessOf(tones({{-72, 10}, {-36, 10}, {-23, 60}, {-36, 10}, {-72, 10}}), 48000), -23, 0.1);
}

TEST(NIntegratedLoudness, WeightsFrequenciesAsLibebur128Does) {
    for (const unsigned sampleRate : {44100, 48000})
        for (const double frequency : {40, 100, 500, 1500, 4000, 12000, 18000}) {
            const Sound sine = Sine(frequency, -20, 3, sampleRate);
            const std::unique_ptr<ebur128_state, void (*)(ebur128_state*)> peer(
                ebur128_init(1, sampleRate, EBUR128_MODE_I),
                [](ebur128_state* state) { ebur128_destroy(&state); });
            double expected = 0;
            ebur128_add_frames_float(peer.get(), sine.data(), sine.size());
            ebur128_loudness_global(peer.get(), &expected);
            EXPECT_NEAR(LoudnessOf(sine, sampleRate, 1), expected, 0.03)
                << frequency << " Hz at " << sampleRate;
        }
}

/** After more than an hour, all blocks that it remembers are quiet beside the mean of the whole. */
TEST(NIntegratedLoudness, StaysANumberAfterAnHour) {
    constexpr double sampleRate = 8000;
    constexpr int second = 8000, hour = 3600 * second;
    const Sound loud = Sine(1000, 0, 1, sampleRate), quiet = Sine(1000, -45, 1, sampleRate);
    NIntegratedLoudness loudness;
    loudness.Setup(sampleRate, 1);
    const auto feed = [&](const Sound& sound) {
        const float* const channel = sound.data();
        loudness.Feed(&channel, second);
    };
    for (int i = 0; i < 10; ++i) feed(loud);
    for (int i = 0; i <= hour / second; ++i) feed(quiet);
    EXPECT_EQ(loudness.Power(), 0);
}

TEST(NIntegratedLoudness, CountsNoPauses) {
    Sound sound = Sine(1000, -40, 2, 48000);
    const double loudness = LoudnessOf(sound, 48000);
    sound.resize(20 * 48000);
    EXPECT_NEAR(LoudnessOf(sound, 48000), loudness, 0.7);
    EXPECT_EQ(LoudnessOf(Sound(48000), 48000), -HUGE_VAL);
}

TEST(NIntegratedLoudness, LeavesOutBrokenSamples) {
    const Sound tone = Sine(1000, -20, 5, 48000);
    const double loudness = LoudnessOf(tone, 48000);
    for (const float broken : {NAN, HUGE_VALF, 1e30f, 1e10f}) {
        Sound sound = tone;
        sound[999] = broken;  // the last one of a block
        EXPECT_NEAR(LoudnessOf(sound, 48000), loudness, 0.1) << broken;
    }
}
