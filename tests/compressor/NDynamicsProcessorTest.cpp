#include <gmock/gmock.h>
#include <random>

#include "compressor/NDynamicsProcessor.h"
#include "tests/RealTime.h"

using testing::FloatNear;
using testing::Pointwise;
using Settings = NDynamicsProcessor::Settings;

struct Stereo {
    explicit Stereo(int size, float level = 0) : left(size, level), right(size, level) {}
    std::vector<float> left, right;
};

/** Noise that gets louder and quieter, other in each channel. */
static Stereo MakeNoise(int size) {
    std::mt19937 random(1);
    std::normal_distribution<float> noise;
    Stereo sound(size);
    for (int i = 0; i < size; ++i) {
        sound.left[i] = noise(random) * std::abs(std::sin(i * 0.0004f));
        sound.right[i] = 0.3f * noise(random);
    }
    return sound;
}

static double ToDb(double level) { return 20 * std::log10(std::abs(level)); }

class NDynamicsProcessorTest : public testing::Test {
protected:
    NDynamicsProcessorTest() { compressor_.SetFormat(2, 48000); }

    /** In place. A block size of 0 stands for blocks of all sizes. */
    void Process(Stereo& sound, int blockSize = 512) {
        const int count = static_cast<int>(sound.left.size());
        for (int start = 0, size, block = 0; start < count; start += size) {
            size = std::min(blockSize ? blockSize : block++ * 7919 % 1201, count - start);
            float* channels[] = {&sound.left[start], &sound.right[start]};
            compressor_.Process(channels, channels, channels, size);
        }
    }

    /** The level at which a constant sound settles. */
    double Settle(const Settings& settings, double level) {
        compressor_.ApplySettings(settings);
        Stereo sound(96000, static_cast<float>(std::pow(10, level / 20)));
        Process(sound);
        return ToDb(sound.left.back());
    }

    NDynamicsProcessor compressor_;
};

TEST_F(NDynamicsProcessorTest, SettlesAtTheLevelOfTheCurve) {
    EXPECT_NEAR(Settle({}, 0), -3, 0.01);
    const struct {
        Settings settings;
        double input, output;
    } cases[] = {
        {{.thresholdDb = -20, .ratio = HUGE_VAL, .knee = 0}, -8, -20},
        {{.thresholdDb = -20, .ratio = 4, .knee = 0, .rangeDb = 1}, -10, -10.75},
        {{.thresholdDb = -20, .ratio = 4, .knee = 0}, -30, -30},
        {{.thresholdDb = -20, .ratio = 4, .knee = 0}, -12, -18},
        {{.thresholdDb = -20, .ratio = 4, .knee = 0.5}, -20, -20 - 0.75 * 10 / 4},
        {{.thresholdDb = -20, .ratio = 4, .knee = 0, .inputGainDb = 6, .outputGainDb = -2}, -18, -20},
        {{.thresholdDb = -20, .ratio = 4, .knee = 0, .mix = 0}, -8, -8}};
    for (const auto& test : cases)
        EXPECT_NEAR(Settle(test.settings, test.input), test.output, 0.01) << &test - cases;
}

TEST_F(NDynamicsProcessorTest, FollowsACurveOfOnesOwn) {
    NEnvelope amplitudes;
    amplitudes.points = {{.x = 0.01, .y = 0.01}, {.x = 1, .y = 0.25}};
    constexpr double input = -12.0412;  // 0.25
    const std::pair<NLevelScale, double> cases[] = {{NLevelScale::Amplitude, -23.326},
                                                    {NLevelScale::SquareRoot, -22.252},
                                                    {NLevelScale::Logarithm, -20.458}};
    for (const auto& [scale, output] : cases) {
        const NTransferCurve curve(amplitudes, scale);
        EXPECT_NEAR(Settle({.curve = &curve}, input), output, 0.01);
        EXPECT_NEAR(ToDb(compressor_.GetMeterGain(0)), output - input, 0.01);
        EXPECT_NEAR(Settle({.thresholdDb = 0, .meterCurve = &curve}, input), input, 0.01);
        EXPECT_NEAR(ToDb(compressor_.GetMeterGain(0)), output - input, 0.01);
    }
}

/** What the compressor is by definition, sample by sample in double precision. */
static std::vector<float> CompressByDefinition(const std::vector<float>& sound, double thresholdDb,
                                               double ratio) {
    const double attack = std::exp(-1 / 480.0), release = std::exp(-1 / 4800.0);
    std::vector<float> output;
    double level = 1e-15;
    for (std::size_t i = 0; i < sound.size(); ++i) {
        double energy = 1e-29;
        for (std::size_t k = i < 48 ? 0 : i - 47; k <= i; ++k) energy += double{sound[k]} * sound[k];
        const double rms = std::sqrt(energy / 48);
        level = rms > level ? rms + attack * (level - rms)
                            : std::pow(rms, 1 - release) * std::pow(level, release);
        const double above = std::max(0.0, ToDb(level) - thresholdDb);
        output.push_back(static_cast<float>(sound[i] * std::pow(10, (above / ratio - above) / 20)));
    }
    return output;
}

TEST_F(NDynamicsProcessorTest, SoundsAsItIsDefined) {
    compressor_.SetFormat(1, 48000);
    compressor_.ApplySettings({.thresholdDb = -20, .ratio = 4, .knee = 0});
    Stereo noise = MakeNoise(48000);
    const std::vector<float> expected = CompressByDefinition(noise.left, -20, 4);
    Process(noise);
    EXPECT_THAT(noise.left, Pointwise(FloatNear(2e-6f), expected));
}

TEST_F(NDynamicsProcessorTest, SoundsTheSameInBlocksOfAnySize) {
    const Stereo noise = MakeNoise(100000);
    for (const bool isFiltered : {false, true}) {
        compressor_.options.sideChain.isPsychoAcoustic = compressor_.options.sideChain.isThreePhase =
            isFiltered;
        compressor_.options.link = 0.5;
        const auto process = [&](int blockSize) {
            compressor_.SetFormat(2, 48000);
            compressor_.ApplySettings({.looksAhead = true});
            Stereo sound = noise;
            Process(sound, blockSize);
            return sound;
        };
        const Stereo whole = process(100000);
        const float rounding = isFiltered ? 1e-6f : 0;  // filters add in another order at the end of a block
        for (const int blockSize : {0, 64}) {
            const Stereo pieces = process(blockSize);
            EXPECT_THAT(pieces.left, Pointwise(FloatNear(rounding), whole.left));
            EXPECT_THAT(pieces.right, Pointwise(FloatNear(rounding), whole.right));
        }
    }
}

TEST_F(NDynamicsProcessorTest, LooksAheadByTheAttackUpTo10ms) {
    const struct {
        double attack;
        int delay;
    } cases[] = {{0.05, 480}, {0.002, 96}, {0.002f, 96}, {0, 0}};
    for (const auto& test : cases) {
        compressor_.SetFormat(2, 48000);
        compressor_.ApplySettings({.attack = test.attack, .mix = 0, .looksAhead = true});
        EXPECT_EQ(compressor_.LookAheadDelay(), test.delay);

        Stereo sound(1000);
        sound.right[100] = 1;
        Process(sound, 300);
        EXPECT_EQ(sound.right[100 + test.delay], 1);
        EXPECT_TRUE(compressor_.IsTailSilent());
    }
    Stereo sound(100, 0.5f);
    compressor_.ApplySettings({.looksAhead = true});
    Process(sound);
    EXPECT_FALSE(compressor_.IsTailSilent());
}

TEST_F(NDynamicsProcessorTest, SoundDoesNotSwellBeforeSilence) {
    constexpr float noiseOf16Bits = 5e-5f;
    for (const bool isFiltered : {false, true}) {
        compressor_.options.sideChain.isPsychoAcoustic = isFiltered;  // rings after the sound
        compressor_.ApplySettings({.thresholdDb = -30, .ratio = 10, .inputGainDb = 12, .looksAhead = true});
        Stereo sound(49000, noiseOf16Bits);
        for (int i = 0; i < 48000; ++i) sound.left[i] = sound.right[i] = i & 8 ? 0.5f : -0.5f;
        Process(sound);
        EXPECT_NEAR(ToDb(sound.left[48479] / sound.left[47999]), 0, 0.5) << isFiltered;
    }
}

TEST_F(NDynamicsProcessorTest, LinkedChannelsGetTheSameGain) {
    const auto settleRight = [this](double link) {
        compressor_.options.link = link;
        compressor_.ApplySettings({.thresholdDb = -20, .ratio = HUGE_VAL, .knee = 0});
        Stereo sound(96000, 1);
        std::ranges::fill(sound.right, 0.01f);
        Process(sound);
        return ToDb(sound.right.back());
    };
    EXPECT_NEAR(settleRight(1), -57, 0.02);  // the mean power is 3 dB below that of the loud channel
    EXPECT_NEAR(settleRight(0), -40, 0.02);
    EXPECT_NEAR(settleRight(0.5), -54, 0.02);
}

TEST_F(NDynamicsProcessorTest, PlaysWhatTheDetectorHears) {
    compressor_.options.sideChain.isEqualized = compressor_.options.playsSideChain = true;
    compressor_.options.sideChain.equalizer.bands[3] = {.x = std::log10(200),
                                                        .type = NAudioFilters::FilterType::HighPass};
    compressor_.UpdateSideChain();
    EXPECT_NEAR(Settle({}, 0), 0, 0.01);  // the detector hears nothing
    compressor_.options.sideChain.isEnabled = true;
    EXPECT_LT(Settle({}, 0), -100);
}

TEST_F(NDynamicsProcessorTest, StandsAnEqualizerThatIsTurnedUp) {
    NSideChainFilter& sideChain = compressor_.options.sideChain;
    sideChain.isEqualized = sideChain.isEnabled = true;
    for (NEqualizerBand& band : sideChain.equalizer.bands)
        band = {.x = std::log10(20), .y = 24, .type = NAudioFilters::FilterType::LowShelf};
    compressor_.UpdateSideChain();
    EXPECT_LT(Settle({.ratio = HUGE_VAL}, 0), -90);
    compressor_.options.playsSideChain = true;
    EXPECT_NEAR(Settle({}, 0), 12.04, 0.01);
}

/** Whatever a host sends for a moment: one second later, all is as if nothing had been. */
TEST_F(NDynamicsProcessorTest, RecoversFromBrokenSamples) {
    for (const float broken : {HUGE_VALF, -HUGE_VALF, NAN, 1e30f, 9e4f}) {
        compressor_.SetFormat(2, 48000);
        compressor_.options.sideChain.isPsychoAcoustic = compressor_.options.sideChain.isEqualized = true;
        compressor_.ApplySettings({.release = 0.05, .looksAhead = true});
        Stereo sound(96000, 0.1f);
        sound.left[1000] = broken;
        Process(sound);
        EXPECT_NEAR(sound.left.back(), 0.1, 0.0001) << broken;
        EXPECT_NEAR(sound.right.back(), 0.1, 0.0001) << broken;
    }
}

/** Each change moves the level by several decibels, but none may be heard as a click. */
TEST_F(NDynamicsProcessorTest, GlidesBetweenSettings) {
    const Settings changes[] = {{.thresholdDb = -30},
                                {.thresholdDb = -30, .outputGainDb = 6},
                                {.thresholdDb = -30, .mix = 0.2},
                                {.ratio = 10, .inputGainDb = 6},
                                {.rmsLength = 0.1},
                                {.attack = 0, .release = 0.001, .rmsLength = 0}};
    float last = static_cast<float>(std::pow(10, Settle({}, 0) / 20));
    for (const Settings& settings : changes) {
        for (const double link : {0, 1}) {
            compressor_.options.link = link;
            compressor_.ApplySettings(settings);
            Stereo sound(4800, 1);
            Process(sound, 64);
            for (const float sample : sound.left) {
                ASSERT_LT(std::abs(sample - last), 0.01) << &settings - changes;
                last = sample;
            }
        }
    }
}

/** Stages that were off while quiet sound followed a loud one. */
TEST_F(NDynamicsProcessorTest, RemembersNothingOfLongAgo) {
    NSideChainFilter& sideChain = compressor_.options.sideChain;
    sideChain.equalizer.bands[3].y = 6;
    compressor_.UpdateSideChain();
    for (bool* stage : {&sideChain.isPsychoAcoustic, &sideChain.isThreePhase, &sideChain.isEqualized}) {
        for (const double rmsLength : {0.0, 0.1}) {
            const auto play = [&, this](bool isOn, int count, float level) {
                *stage = isOn;
                compressor_.ApplySettings(
                    {.attack = 0, .release = 0.05, .rmsLength = isOn ? rmsLength : 0, .thresholdDb = -30});
                Stereo sound(count, level);
                Process(sound, 64);
                return *std::ranges::min_element(sound.left);
            };
            play(true, 4800, 1);
            play(false, 96000, 0.01f);
            EXPECT_NEAR(play(true, 4800, 0.01f), 0.01, 0.001);
        }
        *stage = false;
    }
}

TEST_F(NDynamicsProcessorTest, AllocatesNothingWhileSoundRuns) {
    compressor_.options.sideChain.isThreePhase = compressor_.options.sideChain.isEqualized = true;
    Stereo noise = MakeNoise(48000);
    const auto play = [&] {
        for (int i = 0; i < 100; ++i) {
            compressor_.options.link = i % 3 / 2.0;
            compressor_.ApplySettings({.attack = i * 0.0002,
                                       .rmsLength = i * 0.001,
                                       .knee = i * 0.01,
                                       .rangeDb = i % 2 ? 96.0 : 5,
                                       .looksAhead = i % 7 > 0});
            float* channels[] = {noise.left.data(), noise.right.data()};
            compressor_.Process(channels, channels, channels, i * 480);
            compressor_.ProcessSilence(100);
        }
    };
    EXPECT_EQ(FindRealTimeFaults(play), RealTimeFaults());
}

TEST_F(NDynamicsProcessorTest, MetersTheGain) {
    Settle({.thresholdDb = -20, .ratio = 4, .knee = 0, .outputGainDb = 5}, -12);
    EXPECT_NEAR(ToDb(compressor_.GetMeterGain(1)), -6, 0.01);
    compressor_.ProcessSilence(480000);
    compressor_.ProcessSilence(64);
    EXPECT_NEAR(compressor_.GetMeterGain(1), 1, 0.0001);
}
