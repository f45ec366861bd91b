#include <gmock/gmock.h>
#include <numbers>

#include "dsp/NLoudnessDistribution.h"
#include "tests/Texts.h"

constexpr double sampleRate = 48000;

/** Feeds a constant level on one channel, in decibels. */
static void Feed(NLoudnessDistribution& distribution, float levelDb, int count) {
    const std::vector<float> sound(count, std::pow(10.0f, levelDb / 20));
    const float* const channel = sound.data();
    distribution.Process(&channel, 1, count);
}

static NLoudnessDistribution Peaks() {
    NLoudnessDistribution distribution;
    distribution.Settings().type = NLoudnessSourceType::Peak;
    distribution.isLogarithmic = false;
    distribution.Setup(sampleRate);
    return distribution;
}

TEST(NLoudnessDistribution, CountsWholeDecibels) {
    const struct {
        float levelDb;
        int index;  // or -1
    } cases[] = {{-0.49f, 60}, {0.49f, 60},  {0.51f, -1},  {-59.51f, 0},
                 {-59.49f, 1}, {-60.49f, 0}, {-60.51f, -1}};
    for (const auto& [levelDb, index] : cases) {
        NLoudnessDistribution distribution = Peaks();
        Feed(distribution, levelDb, 2);
        std::array<double, NLoudnessDistribution::levelCount> expected{};
        if (index >= 0) expected[index] = 1;
        EXPECT_EQ(distribution.ComputeCurve().heights, expected) << levelDb;
    }
}

TEST(NLoudnessDistribution, FindsWhereItsCurveIsHigh) {
    NLoudnessDistribution distribution = Peaks();
    Feed(distribution, -20, 1);
    EXPECT_FALSE(distribution.ComputeCurve(0).range);  // too little sound
    Feed(distribution, -20, 9);
    Feed(distribution, -21, 5);

    const auto range = distribution.ComputeCurve(0.75).range;
    ASSERT_TRUE(range);
    EXPECT_DOUBLE_EQ(range->low, -20.5);
    EXPECT_DOUBLE_EQ(range->high, -19.75);
    EXPECT_FALSE(distribution.ComputeCurve(1.01).range);
    EXPECT_EQ(distribution.ComputeCurve(0).range->low, -60);
    EXPECT_EQ(distribution.ComputeCurve(0).range->high, 0);

    distribution.isLogarithmic = true;
    EXPECT_NEAR(distribution.ComputeCurve().heights[39], 0.861371, 1e-6);  // (ln 0.5 + 5) / 5
}

/** Hosts tell the rate after they have loaded a song. */
TEST(NLoudnessDistribution, KeepsItsCountsAtAnyRate) {
    NLoudnessDistribution distribution = Peaks();
    Feed(distribution, -10, 5);
    distribution.Setup(2 * sampleRate);
    EXPECT_EQ(distribution.ComputeCurve().heights[50], 1);
}

TEST(NLoudnessDistribution, ComesBackFromItsItem) {
    NLoudnessDistribution distribution = Peaks();
    Feed(distribution, -10, 300);
    distribution.Settings().type = NLoudnessSourceType::Follower;
    distribution.Settings().release = 10;
    NXMLItem item("Graph0");
    distribution.Store(NSaveTo(item));
    EXPECT_EQ(item.GetAttribute("SourceType"), "Follower");
    EXPECT_FALSE(item.FindAttribute("WindowSize"));
    EXPECT_EQ(item.FindSubItem("State")->text.Mid(50 * 8, 16), "2C01000000000000");

    NLoudnessDistribution loaded;
    loaded.Store(NLoadFrom(item));
    EXPECT_EQ(loaded.Settings().type, NLoudnessSourceType::Follower);
    EXPECT_EQ(loaded.Settings().release, 10);
    EXPECT_FALSE(loaded.isLogarithmic);
    EXPECT_EQ(loaded.ComputeCurve().heights, distribution.ComputeCurve().heights);

    item.SetAttribute("Attack", NString("1e300"));
    loaded.Store(NLoadFrom(item));
    EXPECT_EQ(loaded.Settings().attack, 10);
}

/** The level that each type of source settles at. */
TEST(NLoudnessAnalyzer, MeasuresInFourWays) {
    const struct {
        NLoudnessSourceType type;
        double sine, silence;  // on two channels
    } cases[] = {{NLoudnessSourceType::Loudness, 0.7, -400},
                 {NLoudnessSourceType::RMS, 0, -400},
                 {NLoudnessSourceType::Peak, 3.01, -400},
                 {NLoudnessSourceType::Follower, 3.01, -300}};
    std::vector<float> sine(48000), silence(48000);
    for (int i = 0; i < 48000; ++i)
        sine[i] = static_cast<float>(std::sin(2 * std::numbers::pi * 1000 / sampleRate * i));
    for (const auto& [type, sineLevel, silenceLevel] : cases) {
        NLoudnessAnalyzer analyzer;
        analyzer.settings.type = type;
        analyzer.settings.release = 10;
        analyzer.Setup(sampleRate);
        const auto highestLevel = [&](const std::vector<float>& sound) {
            const float* const channels[] = {sound.data(), sound.data()};
            float levels[NLongestPiece];
            for (int start = 0; start + 256 <= 48000; start += 256)
                analyzer.Process(levels, channels, 2, start, 256);
            return *std::ranges::max_element(levels);
        };
        EXPECT_NEAR(highestLevel(sine), sineLevel, 0.05) << static_cast<int>(type);
        analyzer.Reset();
        EXPECT_NEAR(highestLevel(silence), silenceLevel, 1) << static_cast<int>(type);
    }
}
