#include <cmath>
#include <gtest/gtest.h>
#include <numbers>
#include <vector>

#include "dsp/NPitchDetector.h"

/** A voice with harmonics that fall by so much each. */
static std::vector<float> MakeVoice(double frequency, double sampleRate, double nextHarmonic) {
    std::vector<float> sound(static_cast<std::size_t>(sampleRate / 2));
    for (std::size_t i = 0; i < sound.size(); ++i) {
        double level = 0.3, sample = 0;
        for (int harmonic = 1; harmonic <= 8; ++harmonic, level *= nextHarmonic)
            sample += level * std::sin(2 * std::numbers::pi * frequency * harmonic * i / sampleRate);
        sound[i] = static_cast<float>(sample);
    }
    return sound;
}

TEST(NPitchDetector, WaitsForAPitchThatLasts) {
    constexpr double sampleRate = 44100;
    NPitchDetector detector(sampleRate, {.confirmationTime = 0.3, .agility = 0.2});
    const std::vector<float> low = MakeVoice(200, sampleRate, 0.5), high = MakeVoice(400, sampleRate, 0.5);
    detector.Feed(std::span(low).first(11000));
    EXPECT_EQ(detector.Pitch(), 0);
    detector.Feed(low);
    EXPECT_NEAR(detector.Pitch(), 200, 1);
    detector.Feed(high);
    EXPECT_GT(detector.Pitch(), 201);
    EXPECT_LT(detector.Pitch(), 399) << "it glides there";

    NPitchDetector deaf(sampleRate, {.threshold = 0.5});
    deaf.Feed(low);
    EXPECT_EQ(deaf.Pitch(), 0);
}

TEST(NPitchDetector, FindsTheFundamental) {
    for (const double sampleRate : {22050.0, 44100.0, 48000.0})
        for (const double frequency : {82.4, 110.0, 261.6, 441.0, 1000.0, 1567.98})
            for (const double nextHarmonic : {0.0, 0.5, 0.9}) {
                NPitchDetector detector(sampleRate);
                detector.Feed(MakeVoice(frequency, sampleRate, nextHarmonic));
                EXPECT_NEAR(detector.Pitch(), frequency, 0.01 * frequency)
                    << sampleRate << " " << nextHarmonic;
            }
}
