#include <gtest/gtest.h>

#include "dsp/NKWeighting.h"

TEST(NKWeighting, IsThatOfBS1770) {
    constexpr int sampleRate = 48000;
    const struct { double frequency, gainDb; } cases[] = {{100, -1.1335}, {1000, 0.6977}, {10000, 4.0419}};
    for (const auto& test : cases) {
        NKWeighting weighting;
        weighting.Setup(sampleRate, 2);
        std::vector<float> tone(2 * sampleRate);
        for (int i = 0; i < std::ssize(tone); ++i)
            tone[i] = static_cast<float>(std::sin(2 * std::numbers::pi * test.frequency * i / sampleRate));
        weighting.Process(1, tone.data(), tone.data(), 2 * sampleRate);
        double power = 0;
        for (int i = sampleRate; i < 2 * sampleRate; ++i) power += 2.0 * tone[i] * tone[i] / sampleRate;
        EXPECT_NEAR(10 * std::log10(power), test.gainDb, 0.03);
    }
}
