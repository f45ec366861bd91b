#include <ctime>
#include <gmock/gmock.h>

#include "compressor/NBrevane.h"
#include "streams/NMemoryStream.h"
#include "tests/RealTime.h"
#include "tests/Texts.h"

using Parameter = NBrevane::Parameter;

static double ToDb(double level) { return 20 * std::log10(std::abs(level)); }

/** The level at which a constant sound of 0 dB settles, without the latency. */
static double Settle(NBrevane& compressor) {
    std::vector<float> sound(96000, 1);
    float* channels[] = {sound.data(), sound.data()};
    compressor.Process({}, channels, channels, 96000);
    return ToDb(sound.back());
}

static std::string ToText(const NXMLItem& item) {
    NMemoryStream stream;
    item.SaveToStream(stream, NXMLForm::Indented);
    return std::string(stream.GetBytes().begin(), stream.GetBytes().end());
}

class NBrevaneTest : public testing::Test {
protected:
    NBrevaneTest() { compressor_.Prepare(1, 48000); }

    NBrevane compressor_;
};

TEST_F(NBrevaneTest, CompressesAsItsParametersSay) {
    EXPECT_NEAR(Settle(compressor_), -3.01, 0.01);
    const struct {
        Parameter parameter;
        double value, level;
    } edits[] = {{Parameter::Threshold, std::pow(10, -20 / 40.0), -10},
                 {Parameter::Knee, 0, -10},
                 {Parameter::Ratio, 20, -20},
                 {Parameter::GainOut, 5, -15},
                 {Parameter::Gain, 5, -15},
                 {Parameter::Range, 20, -10},
                 {Parameter::DryWet, 0, 0}};
    for (const auto& edit : edits) {
        compressor_.EditParameter(edit.parameter, edit.value);
        compressor_.ApplySettingsIfRequested();
        EXPECT_NEAR(Settle(compressor_), edit.level, 0.01) << edit.parameter;
    }
}

/** What is left of a tone, which each mode hears in its own way. */
TEST_F(NBrevaneTest, SoundsLikeItsMode) {
    const struct {
        NString mode;
        double at60Hz, at3000Hz;  // in decibels
    } cases[] = {{"Default", -18.37, -16.99},
                 {"Super-smooth", -19.20, -19.12},
                 {"Super-fast", -17.49, -16.99},
                 {"Psycho-acoustic", -1.26, -19.93}};
    compressor_[Parameter::Threshold].Set(std::pow(10, -20 / 40.0));
    compressor_[Parameter::Ratio].Set(20);
    for (const auto& [mode, at60Hz, at3000Hz] : cases) {
        compressor_[Parameter::Mode].Set(compressor_[Parameter::Mode].Parse(mode).value());
        const auto play = [&](double frequency) {
            compressor_.Prepare(1, 48000);
            std::vector<float> sound(48000);
            for (int i = 0; i < 48000; ++i)
                sound[i] = static_cast<float>(std::sin(2 * std::numbers::pi * frequency * i / 48000));
            float* channels[] = {sound.data()};
            compressor_.Process({}, channels, channels, 48000);
            return ToDb(std::ranges::max(std::span(sound).last(4800)));
        };
        EXPECT_NEAR(play(60), at60Hz, 0.05) << testing::PrintToString(mode);
        EXPECT_NEAR(play(3000), at3000Hz, 0.05) << testing::PrintToString(mode);
    }
}

TEST_F(NBrevaneTest, ReadsWhatItShows) {
    const struct {
        Parameter parameter;
        NString typed;
        double value;
        NString shown;
    } cases[] = {{Parameter::Threshold, "-12", 0.501187, "-12.0 dB"},
                 {Parameter::Threshold, "-10", 0.562341, "-10.0 dB"},
                 {Parameter::Ratio, "Infinity", 20, "Infinity"},
                 {Parameter::Ratio, "inf", 20, "Infinity"},
                 {Parameter::Ratio, "4", 4, "4.00 : 1"},
                 {Parameter::Ratio, "1 : 0.5", 1.5, "1.50 : 1"},
                 {Parameter::RMSLength, "Peak", 0, "Peak"},
                 {Parameter::Attack, "12.5", 0.0125, "13 ms"},
                 {Parameter::Release, "10", 0.01, "10 ms"},
                 {Parameter::Mode, "Super-fast", 2, "Super-fast"},
                 {Parameter::Gain, "6", 6, "+6.00 dB"}};
    for (const auto& test : cases) {
        NEffectParameter& parameter = compressor_[test.parameter];
        const double position = parameter.PositionOf(parameter.Parse(test.typed).value());
        parameter.SetPosition(static_cast<float>(position));  // as hosts keep it
        EXPECT_NEAR(parameter.Get(), test.value, 1e-6);
        EXPECT_EQ(parameter.ToText(), test.shown);
    }
}

TEST_F(NBrevaneTest, KeepsItsSettings) {
    compressor_.looksAhead = true;
    compressor_.linksChannels = false;
    compressor_[Parameter::Mode].Set(1);
    compressor_[Parameter::Attack].Set(0.05);
    compressor_.ApplyAndNotifyHost();
    EXPECT_EQ(compressor_.GetLatency(), 480);
    compressor_.Processor().options.isTrueRMS = false;
    compressor_.Processor().options.sideChain.equalizer.bands[3] = {.x = 3, .y = 7};
    compressor_.UpdateSideChain();
    compressor_.LevelAnalysis().primary = 2;

    NXMLItem item("settings");
    compressor_.StoreParameters(item);
    NBrevane loaded;
    loaded.Prepare(2, 48000);
    loaded.LoadParameters(item);
    EXPECT_EQ(loaded.GetLatency(), 480);
    EXPECT_FALSE(loaded.linksChannels);
    EXPECT_TRUE(loaded.Processor().options.sideChain.isThreePhase);
    EXPECT_FALSE(loaded.Processor().options.isTrueRMS);
    EXPECT_NEAR(loaded.Processor().options.sideChain.equalizer.GetGainDb(1000), 7, 0.001);
    EXPECT_EQ(loaded.LevelAnalysis().primary, 2);

    NXMLItem again("settings");
    loaded.StoreParameters(again);
    EXPECT_EQ(ToText(again), ToText(item));

    item.GetOrAddSubItem("LoudnessDistribution").SetAttribute("PrimaryGraph", 4);  // which there is not
    loaded.LoadParameters(item);
    EXPECT_EQ(loaded.LevelAnalysis().primary, 2);
}

/** Feeds a sound for each level from the lowest one to -6 dB, and a few that are rarer. */
static void Analyse(NLoudnessDistributionProcessor& analysis, int lowest) {
    analysis.isEnabled = true;
    for (int level = -50; level <= -2; ++level) {
        const bool isFrequent = level >= lowest && level <= -6;
        std::vector<float> sound(isFrequent ? 10000 : 10, static_cast<float>(std::pow(10, level / 20.0)));
        const float* channels[] = {sound.data()};
        analysis.Process(channels, 1, static_cast<int>(sound.size()));
    }
}

TEST_F(NBrevaneTest, CompressesAutomatically) {
    NLoudnessDistributionProcessor& analysis = compressor_.LevelAnalysis();
    EXPECT_EQ(MessageOf([&] { compressor_.CompressAutomatically(true); }),
              "This function needs an analysis. Enable it and play your recording first.");

    analysis.requestedRangeDb = 12;
    analysis.analyses[0].Settings().type = NLoudnessSourceType::Peak;
    analysis.Setup(48000);
    Analyse(analysis, -42);
    compressor_[Parameter::Gain].Set(3);
    compressor_.CompressAutomatically(false);
    EXPECT_EQ(compressor_[Parameter::Gain].Get(), 0);
    EXPECT_NEAR(compressor_[Parameter::Ratio].Get(), 3, 0.1);
    EXPECT_NEAR(compressor_[Parameter::Threshold].Get(), 0.1, 1e-9);  // -40 dB, the least
    EXPECT_EQ(compressor_[Parameter::Attack].Get(), 0.01);
    compressor_.CompressAutomatically(true);
    EXPECT_EQ(compressor_[Parameter::Attack].Get(), 0);

    analysis.Reset();
    Analyse(analysis, -30);
    compressor_.CompressAutomatically(false);
    EXPECT_EQ(compressor_[Parameter::Threshold].ToText(), "-30.5 dB");
}

/** Knows for how long it was held at most, in time that the processor spent. */
class TimedLock final : public NSynchronizer {
public:
    int Acquire(std::uint32_t) override {
        if (depth_++ == 0) start_ = std::clock();
        return 0;
    }
    void Release() override {
        if (--depth_ == 0) longestMs = std::max(longestMs, 1000.0 * (std::clock() - start_) / CLOCKS_PER_SEC);
    }

    double longestMs = 0;

private:
    int depth_ = 0;
    std::clock_t start_ = 0;
};

TEST_F(NBrevaneTest, SoundDoesNotWaitForOtherAnalyses) {
    TimedLock lock;
    compressor_.UseLock(lock);
    compressor_.Prepare(1, 768000);
    compressor_.LevelAnalysis().isEnabled = true;
    std::vector<float> sound(64, 0.5f);
    float* channels[] = {sound.data()};
    for (const auto type : {NLoudnessSourceType::RMS, NLoudnessSourceType::Follower}) {
        NBrevane other;
        for (NLoudnessDistribution& analysis : other.LevelAnalysis().analyses)
            analysis.Settings() = {.type = type, .rmsWindow = 1, .rmsLength = 1};
        other.LevelAnalysis().isEnabled = true;
        NXMLItem settings("settings");
        other.StoreParameters(settings);

        lock.longestMs = 0;
        compressor_.LoadParameters(settings);
        compressor_.Process({}, channels, channels, 64);
        EXPECT_LT(lock.longestMs, 1);
    }
}

TEST_F(NBrevaneTest, AllocatesNothingWhenItIsAutomated) {
    compressor_.LevelAnalysis().isEnabled = true;
    compressor_.looksAhead = true;
    std::vector<float> sound(64, 0.5f);
    float* channels[] = {sound.data()};
    compressor_.Process({}, channels, channels, 64);
    const auto play = [&] {
        for (int i = 0; i < 10 * Parameter::ParameterCount; ++i) {
            compressor_[static_cast<Parameter>(i % Parameter::ParameterCount)].SetPosition(i * 0.007);
            compressor_.ApplySettings();
            compressor_.Process({}, channels, channels, 64);
        }
    };
    EXPECT_EQ(FindRealTimeFaults(play), RealTimeFaults());
}

/** An editor without a window. */
class TestEditor : public NBrevaneEditor {
public:
    void Update() override { ++updates; }
    void Refresh() override {}

    static inline int updates = 0;
};

TEST_F(NBrevaneTest, MetersWhileThereIsAnEditor) {
    NBrevane::makeEditor = [](NBrevane&, void*) -> std::unique_ptr<NBrevaneEditor> {
        return std::make_unique<TestEditor>();
    };
    NHostCallParams arguments = {};
    NBrevaneAudioEffectPluginInterface(&compressor_, NEffectOpcode::CreateEditorContents, arguments);
    Settle(compressor_);
    const NCompressorMeters& meters = *compressor_.Meters();
    EXPECT_NEAR(ToDb(meters.output.Level(0)), 0, 0.01);  // the first samples, which come before the attack
    EXPECT_NEAR(meters.reduction.Maximum(), 0.292, 0.001);
    compressor_.ProcessUpdate();
    EXPECT_EQ(TestEditor::updates, 1);

    for (int i = 0; i < 9; ++i) compressor_.ProcessSilence(9600);
    EXPECT_NEAR(ToDb(meters.output.HeldLevel(0)), 0, 0.01);
    compressor_.ProcessSilence(9600);
    EXPECT_NEAR(ToDb(meters.output.Level(0)), -28.95, 0.1);  // two seconds, with a release of 0.6
    EXPECT_EQ(meters.output.HeldLevel(0), 0);

    Settle(compressor_);
    for (int i = 0; i < 100; ++i) compressor_.ProcessUpdate();  // the host has stopped five seconds ago
    EXPECT_LT(meters.output.Level(0), 0.001);
    EXPECT_LT(meters.reduction.Level(0), 0.001);
    EXPECT_LT(meters.loudness.Loudness(), 1e-9);
    EXPECT_NEAR(ToDb(meters.output.Maximum()), 0, 0.01);

    compressor_.Meters()->loudness.SetMeasure(NLoudnessMeter::Integrated);
    const auto playWithPauses = [&](int updates) {
        for (int times = 0; times < 20; ++times) {
            std::vector<float> sound(4800);
            for (std::size_t i = 0; i < sound.size(); i += 2) sound[i] = 0.5f;
            float* channels[] = {sound.data(), sound.data()};
            compressor_.Process({}, channels, channels, 4800);
            for (int i = 0; i < updates; ++i) compressor_.ProcessUpdate();
        }
        return NLoudnessMeter::ToLU(meters.loudness.Loudness());
    };
    EXPECT_NEAR(playWithPauses(0), playWithPauses(20), 0.1) << "a host that exports slowly";

    NBrevaneAudioEffectPluginInterface(&compressor_, NEffectOpcode::DestroyEditorContents, arguments);
    EXPECT_EQ(compressor_.Meters(), nullptr);
    const int updates = TestEditor::updates;
    compressor_.ProcessUpdate();
    EXPECT_EQ(TestEditor::updates, updates);
    NBrevane::makeEditor = nullptr;
}
