#include <cmath>
#include <gtest/gtest.h>
#include <numbers>

#include "dsp/NKWeighting.h"

TEST(NKWeighting, IsThatOfBS1770) {
    constexpr int sampleRate = 48000;
    const struct { double frequency, gainDb; } cases[] = {{100, -1.1335}, {1000, 0.6977}, {10000, 4.0419}};
    for (const auto& test : cases) {
        NKWeighting weighting;
        weighting.Setup(sampleRate, 2);
        std::vector<float> tone(2 * sampleRate), silence(2 * sampleRate);
        for (int i = 0; i < std::ssize(tone); ++i)
            tone[i] = static_cast<float>(std::sin(2 * std::numbers::pi * test.frequency * i / sampleRate));
        double power = 0;
        NForEachPiece(2 * sampleRate, [&](int start, int size) {
            const auto weighted = weighting.Process({{silence.data(), tone.data()}}, start, size)[1];
            for (int i = 0; i < size; ++i)
                if (start + i >= sampleRate) power += 2.0 * weighted[i] * weighted[i] / sampleRate;
        });
        EXPECT_NEAR(10 * std::log10(power), test.gainDb, 0.03);
    }
}
