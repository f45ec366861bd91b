#include <gtest/gtest.h>

#include "dsp/NSoundDelay.h"

/** Sound that rises evenly tells when it came in. */
TEST(NSoundDelay, FadesToAnotherLength) {
    constexpr int fadeLength = 100;
    NSoundDelay delay;
    delay.Setup(500, fadeLength);
    float input = 0, last = 0;
    const auto play = [&](int length, int count) {
        delay.SetLength(length);
        for (int i = 0; i < count; ++i) {
            float sample = ++input;
            delay.Process(&sample, &sample, 1);
            EXPECT_NEAR(sample, last + 1, 5) << input;
            last = sample;
        }
        EXPECT_EQ(last, input - length);
    };
    play(7, 50);
    for (const int length : {300, 0, 480, 900, 500, 100}) play(length, length + fadeLength + 1);
    EXPECT_EQ(delay.GetPeak(), input);
}
