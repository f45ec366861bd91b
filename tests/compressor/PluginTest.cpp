#include <gtest/gtest.h>
#include <random>
#include <thread>

#include "compressor/NBrevane.h"
#include "module/ModuleEntry.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "tests/RealTime.h"
#include "tests/Texts.h"

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

/** The compressor as hosts get it. */
class PluginTest : public testing::Test {
protected:
    PluginTest() {
        plugin_.SetSampleRate(48000);
        plugin_.InitProcessing();
    }

    void Process(int count) {
        std::array<float*, 8> channels{left_.data(), right_.data()};
        plugin_.ProcessBlock({channels.data(), channels.data(), count});
    }

    NXMLItem SaveSettings() {
        NXMLItem settings;
        plugin_.StoreSettings(NSaveTo(settings));
        return settings;
    }

    NModuleHold module_ = NEnsureModule();
    NTarvikAudioEffectPlugin plugin_{"NBrevane", "Tarvik", NBrevaneAudioEffectPluginInterface};
    std::array<float, 512> left_{}, right_{};
};

/** Songs automate parameters by these numbers. Were one to move, each song would turn its neighbours. */
TEST_F(PluginTest, KeepsTheNumbersOfItsParameters) {
    std::vector<NString> ids = {
        "Input gain",         "Output gain",           "Dry/wet",           "Dynamics - Attack",
        "Dynamics - Release", "Dynamics - RMS length", "Dynamics - Mode",   "Compressor - Threshold",
        "Compressor - Ratio", "Compressor - Knee",     "Compressor - Range"};
    const auto addSlots = [&ids](const NString& kind, std::initializer_list<NString> settings) {
        for (int slot = 1; slot <= 32; ++slot)
            for (const NString& setting : settings)
                ids.push_back(NFormatText("{0} {1} {2}", kind, slot, setting));
    };
    addSlots("MIDI controllers - Controller", {"Enabled", "Value", "MaxValue", "Range", "Invert"});
    addSlots("MIDI note controllers - Note controller", {"Enabled", "Value", "MaxValue"});
    ids.insert(ids.end(), {"Preset trigger - previous", "Preset trigger - next"});

    ASSERT_EQ(ids.size(), 269);
    for (int index = 0; index < std::ssize(ids); ++index)
        EXPECT_EQ(plugin_.GetParameterID(index), ids[index]) << index;
    EXPECT_EQ(plugin_.GetParameterValueName(7), "-6.02 dB");
}

/** Replaces about a third of all attributes by rubbish. */
static void Damage(NXMLItem& item, std::mt19937& random) {
    static const NString rubbish[] = {"-1",  "0",   "1",    "5",          "99999999999", "1e300",
                                      "nan", "inf", "-0.5", "Super-fast", "Super-smooth"};
    const NXMLItem whole = item;
    for (const NAttribute& attribute : whole.attributes)
        if (random() % 3 == 0) item.SetAttribute(attribute.name, rubbish[random() % std::size(rubbish)]);
    for (NXMLItem& subItem : item.subItems) Damage(subItem, random);
}

TEST_F(PluginTest, PlaysOnWhateverAStateSays) {
    std::mt19937 random(1);
    for (int round = 0; round < 100; ++round) {
        NXMLItem state = plugin_.SaveState();
        Damage(state, random);
        state.SetAttribute("upsampling", round % 4);
        state.SetAttribute("SideChainPlay", 1);
        state.SetAttribute("EnabledSideChain", 1);
        NGuard([&] { plugin_.LoadState(state); });
        for (const float sample : {0.5f, 1e-39f, HUGE_VALF, 0.5f}) {
            left_.fill(sample);
            right_.fill(-sample);
            Process(static_cast<int>(left_.size()));
            ASSERT_TRUE(std::ranges::all_of(left_, [](float each) { return std::isfinite(each); })) << round;
        }
    }
}

TEST_F(PluginTest, PlaysAtAnySampleRate) {
    for (const double sampleRate : {8000.0, 11025.0, 44099.9, 768000.0, HUGE_VAL, 0.0, -48000.0, 1e300}) {
        plugin_.SetSampleRate(sampleRate);
        plugin_.InitProcessing();
        for (int mode = 0; mode < 4; ++mode) {
            plugin_.SetParameter(6, mode / 3.0);
            for (int block = 0; block < 200; ++block) {
                left_.fill(0.5);
                right_.fill(0.5);
                Process(static_cast<int>(left_.size()));
            }
            EXPECT_GT(left_.back(), 0.3) << sampleRate << " " << mode;
            EXPECT_LT(left_.back(), 0.501) << sampleRate << " " << mode;
        }
    }
}

TEST_F(PluginTest, ComparesSettingsWithoutABurst) {
    plugin_.SetParameter(7, 0.3);  // the threshold, in all slots
    for (int slot : {1, 0}) plugin_.MoveToSlot(slot, SaveSettings());
    const auto play = [this] {
        left_.fill(1);
        right_.fill(1);
        Process(512);
        return std::ranges::max(left_);
    };
    for (int block = 0; block < 100; ++block) play();
    const float level = play();
    plugin_.SelectSlot(1);
    EXPECT_NEAR(play(), level, 0.001);
    plugin_.LoadState(plugin_.SaveState());
    EXPECT_NEAR(play(), level, 0.001);
}

/** Noise that comes and goes like words, with pauses that are not quite silent. */
class Speaker {
public:
    float Next() {
        constexpr int word = 24000, pause = 30000;
        constexpr float levels[] = {0.5f, 0.1f, 0.3f};
        const int phase = time_ % (word + pause), number = time_ / (word + pause);
        ++time_;
        return noise_(random_) * (phase < word ? levels[number % 3] : 1e-3f);
    }

private:
    int time_ = 0;
    std::mt19937 random_;
    std::uniform_real_distribution<float> noise_{-1, 1};
};

TEST_F(PluginTest, FindsTheOutputGainForSpeechWhenever) {
    constexpr int outputGain = 1, threshold = 7;
    const auto getGain = [&] { return 48 * plugin_.GetParameter(outputGain) - 24; };
    Speaker speaker;
    const auto play = [&](double seconds) {
        double input = 0, output = 0;
        for (int i = 0; i < seconds * 48000; i += 512) {
            std::ranges::generate(left_, [&] { return speaker.Next(); });
            right_ = left_;
            for (const float sample : left_) input += sample * sample;
            Process(512);
            for (const float sample : left_) output += sample * sample;
        }
        return 10 * std::log10(input / output);
    };
    for (const double position : {0.0, 0.3, 0.1}) {
        plugin_.EditProcessingSettings([](auto& settings) { settings.hasAutomaticGain = false; });
        plugin_.SetParameter(threshold, position);
        plugin_.SetParameter(outputGain, 0.5);
        const double right = play(10);
        plugin_.EditProcessingSettings([](auto& settings) { settings.hasAutomaticGain = true; });
        plugin_.SetParameter(threshold, 1);
        play(6);
        plugin_.SetParameter(threshold, position);
        play(4);
        for (const double pause : {0.0, 0.2, 0.2, 0.7, 0.7, 1.0, 3.0}) {
            play(pause);
            plugin_.TakeAutomaticGain();
            EXPECT_NEAR(getGain(), right, 2.5) << position << " after " << pause;
        }
    }
}

TEST_F(PluginTest, CanBeAutomatedAndSavedWhileSoundRuns) {
    NXMLItem state = plugin_.SaveState();
    state.SetAttribute("LookAhead", 1);
    plugin_.LoadState(state);
    EXPECT_EQ(plugin_.GetLatency(), 480);

    const auto play = [&] {
        for (int block = 0; block < 1000; ++block) {
            for (int index = 0; index < 11; ++index) plugin_.SetParameter(index, (block + index) % 20 / 19.0);
            left_.fill(0.5);
            Process(1 + block % 512);
        }
    };
    play();
    std::atomic<bool> isDone = false;
    const std::jthread saving([&] {
        for (; !isDone; NSleep(1)) plugin_.SaveState();
    });
    const RealTimeFaults faults = FindRealTimeFaults(play);
    isDone = true;
    EXPECT_EQ(faults.allocations, 0);
    EXPECT_LT(faults.waits, 20);  // of 1000 blocks: the system may interrupt who copies the settings
}
