#include <cmath>
#include <gmock/gmock.h>

#include "audiofile/NAudioSampleData.h"
#include "tests/Texts.h"

using testing::ElementsAre;

static NAudioSampleData MakeRamp(int frames) {
    NAudioSampleData ramp(1, 48000, frames);
    for (int i = 0; i < frames; ++i) ramp.Channel(0)[i] = static_cast<float>(i + 1);
    return ramp;
}

TEST(NAudioSampleData, PlaysAnotherSoundBetweenSilence) {
    const NAudioSampleData ramp = MakeRamp(6);
    NAudioSampleData played(1, 48000, 10);
    EXPECT_EQ(played.Render(1, 8, ramp, -3.5, 1, 2), 4.5);
    EXPECT_THAT(played.Channel(0).subspan(0, 5), testing::Each(0));
    EXPECT_THAT(played.Channel(0).subspan(6), ElementsAre(5, 7, 9, 0));
}

TEST(NAudioSampleData, KeepsASineAtAnotherSampleRate) {
    const struct {
        NAudioSampleData::Quality quality;
        double tolerance;
    } cases[] = {{NAudioSampleData::Quality::Fast, 1e-3}, {NAudioSampleData::Quality::High, 1e-4}};
    constexpr double frequency = 1000, oldRate = 48000;
    for (const auto& [quality, tolerance] : cases)
        for (const double newRate : {44100.0, 96000.0}) {
            NAudioSampleData sine(2, oldRate, 4800);
            for (int i = 0; i < sine.Frames(); ++i)
                sine.Channel(1)[i] = static_cast<float>(std::sin(2 * M_PI * frequency * i / oldRate));
            sine.Resample(newRate, quality);
            ASSERT_EQ(sine.Frames(), newRate / 10);
            EXPECT_EQ(sine.SampleRate(), newRate);
            for (int i = 50; i < sine.Frames() - 50; ++i)
                ASSERT_NEAR(sine.Channel(1)[i], std::sin(2 * M_PI * frequency * i / newRate), tolerance) << i;
        }
}

TEST(NAudioSampleData, ResamplesTheShortestSounds) {
    for (const int frames : {0, 1, 2}) {
        NAudioSampleData sound = MakeRamp(frames);
        sound.Resample(96000);
        sound.Resample(44100, NAudioSampleData::Quality::High);
        EXPECT_LE(sound.Frames(), 2 * frames);
    }
}

TEST(NAudioSampleData, RefusesAbsurdSampleRates) {
    NAudioSampleData slow(1, 1, 100);
    EXPECT_EQ(MessageOf([&] { slow.Resample(48000); }),
              "The sample rate cannot be changed from 1 to 48000 Hz.");
    EXPECT_EQ(slow.Frames(), 100);
    for (const double rate : {0.0, -44100.0, double(NAN), double(INFINITY)})
        EXPECT_THROW(MakeRamp(10).Resample(rate), NException) << rate;
}
