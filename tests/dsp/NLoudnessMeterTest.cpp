#include <cmath>
#include <gtest/gtest.h>
#include <numbers>

#include "dsp/NLoudnessMeter.h"

/** What EBU Tech 3341 asks of a meter: tones of 1 kHz in both channels. */
TEST(NLoudnessMeter, MeasuresTones) {
    constexpr int second = 48000;
    NLoudnessMeter meter;
    meter.SetFormat(2, second);
    const auto play = [&](double levelDb, int seconds) {
        std::vector<float> sound(seconds * second);
        for (std::size_t i = 0; i < sound.size(); ++i)
            sound[i] =
                static_cast<float>(std::pow(10, levelDb / 20) * std::sin(i * 2 * std::numbers::pi / 48));
        const float* channels[] = {sound.data(), sound.data()};
        meter.Feed(channels, seconds * second);
        return NLoudnessMeter::ToLU(meter.Loudness());
    };
    EXPECT_NEAR(play(-23, 4), 0, 0.1);
    EXPECT_NEAR(play(-33, 4), -10, 0.1);
    EXPECT_NEAR(NLoudnessMeter::ToLU(meter.Maximum()), 0, 0.1);

    meter.SetMeasure(NLoudnessMeter::Momentary);
    EXPECT_NEAR(play(-23, 1), 0, 0.1);

    meter.SetMeasure(NLoudnessMeter::Integrated);
    EXPECT_NEAR(play(-33, 3), -10, 0.1);
    EXPECT_NEAR(play(-100, 5), -10, 0.5);  // pauses don't count
    meter.ResetMaximum();
    EXPECT_NEAR(play(-23, 1), 0, 0.1);
}
