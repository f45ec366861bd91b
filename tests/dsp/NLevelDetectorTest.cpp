#include <gmock/gmock.h>
#include <numeric>
#include <random>

#include "dsp/NLevelDetector.h"

using Shape = NFollowerShape;
using Step = double (*)(double sound, double level, double weight);

template <double (*to)(double), double (*from)(double)>
static double Move(double x, double y, double weight) {
    return from(to(y) + (to(x) - to(y)) * std::min(weight, 1.0));
}
static double Same(double x) { return x; }
static double Root(double x) { return std::sqrt(x); }
static double Square(double x) { return x * x; }
static double Log(double x) { return std::log(x); }
static double Exp(double x) { return std::exp(x); }
static double MoveAdaptively(double x, double y, double weight) {
    return Move<Log, Exp>(x, y, (std::abs(x - y) + 0.9) * weight);
}
static double RiseFast(double x, double y, double weight) {
    return Move<Log, Exp>(x, y, ((x - y) * 4 + 0.9) * weight);
}
static double FallFast(double x, double y, double weight) {
    const double m = std::max(0.9, (y - x) * 2.1 + 0.7);
    return Move<Log, Exp>(x, y, m * m * weight);
}

/** Noise that swells and ebbs, with silence in between. */
static std::vector<float> MakePowers() {
    std::mt19937 random(1);
    std::normal_distribution<float> noise;
    std::vector<float> powers(20000);
    for (int i = 0; i < 20000; ++i) {
        const float sample = i % 7000 < 1000 ? 0 : noise(random) * (0.3f + 0.25f * std::sin(i * 0.003f));
        powers[i] = sample * sample;
    }
    return powers;
}

/** Lets the detector work on pieces of all sizes. */
static void Process(NLevelDetector& detector, std::vector<float>& powers) {
    NLevelDetector::State state;
    const int count = static_cast<int>(powers.size());
    for (int start = 0, size = 1; start < count;
         start += size, size = std::min(size * 7 % 1009, count - start))
        detector.Process(state, &powers[start], size);
}

TEST(NLevelDetector, FollowsInAllShapes) {
    const struct {
        Shape shape;
        Step rise, fall;
    } cases[] = {{Shape::Linear, Move<Same, Same>, Move<Same, Same>},
                 {Shape::SquareRoot, Move<Root, Square>, Move<Root, Square>},
                 {Shape::Power, Move<Square, Root>, Move<Square, Root>},
                 {Shape::Logarithmic, Move<Log, Exp>, Move<Log, Exp>},
                 {Shape::Adaptive, MoveAdaptively, MoveAdaptively},
                 {Shape::FastAdaptive, RiseFast, FallFast},
                 {Shape::LinearByCurve, Move<Same, Same>, Move<Same, Same>},
                 {Shape::LogarithmicByCurve, Move<Log, Exp>, Move<Log, Exp>}};
    for (const auto& attack : cases) {
        for (const auto& release : cases) {
            NLevelDetector detector;
            detector.Setup({.sampleRate = 48000,
                            .attack = 0.002,
                            .release = 0.02,
                            .attackShape = attack.shape,
                            .releaseShape = release.shape});
            const std::vector<float> powers = MakePowers();
            std::vector<float> levels = powers;
            Process(detector, levels);

            const double attackWeight = 1 - std::exp(-1 / 96.0), releaseWeight = 1 - std::exp(-1 / 960.0);
            double level = 1e-15;
            for (std::size_t i = 0; i < powers.size(); ++i) {
                const double sound = std::sqrt(std::max(powers[i], 1e-30f));
                level = sound > level ? attack.rise(sound, level, attackWeight)
                                      : release.fall(sound, level, releaseWeight);
                ASSERT_NEAR(levels[i] / level, 1, 1e-4)
                    << static_cast<int>(attack.shape) << ' ' << static_cast<int>(release.shape) << ' ' << i;
            }
        }
    }
}

TEST(NLevelDetector, MeasuresTheRootOfTheMeanSquare) {
    const std::vector<float> powers = MakePowers();
    for (const bool isTrueRMS : {true, false}) {
        NLevelDetector detector;
        detector.Setup(
            {.sampleRate = 48000, .attack = 0, .release = 0, .rmsLength = 0.0101, .isTrueRMS = isTrueRMS});
        std::vector<float> levels = powers;
        Process(detector, levels);

        double faded = 0;
        for (int i = 0; i < 20000; ++i) {
            const int start = std::max(0, i - 483);
            const double sum = std::accumulate(&powers[start], &powers[i] + 1, 0.0);
            faded += (powers[i] - faded) * (1 - std::exp(-1 / 484.8));
            ASSERT_NEAR(levels[i], std::sqrt(isTrueRMS ? sum / 484 : faded), 1e-5) << i;
        }
    }
}

/** After a steady level, how long does it take to fall to 1/e? */
static int MeasureRelease(NReleaseAdaptation adaptation, float level) {
    NLevelDetector detector;
    detector.Setup({.sampleRate = 48000,
                    .attack = 0.01,
                    .release = 0.1,
                    .releaseShape = Shape::Linear,
                    .adaptation = adaptation,
                    .adaptationRate = 1,
                    .adaptationThreshold = 0.5});
    NLevelDetector::State state;
    std::vector<float> powers(96000, level * level);
    detector.Process(state, powers.data(), 96000);
    return static_cast<int>(1 / state.releaseSpeed);
}

TEST(NLevelDetector, AdaptsTheRelease) {
    EXPECT_NEAR(MeasureRelease(NReleaseAdaptation::Gliding, 0.9f), 4800, 1);
    EXPECT_NEAR(MeasureRelease(NReleaseAdaptation::Stepping, 0.4f), 480, 1);
    EXPECT_NEAR(MeasureRelease(NReleaseAdaptation::Level, 0.75f), 2640, 5);
    EXPECT_NEAR(MeasureRelease(NReleaseAdaptation::InverseLevel, 0.75f), 2640, 5);
    EXPECT_NEAR(MeasureRelease(NReleaseAdaptation::RootOfLevel, 0.625f), 2640, 5);
}
