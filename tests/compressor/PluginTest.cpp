#include <gtest/gtest.h>
#include <random>
#include <thread>

#include "compressor/NBrevane.h"
#include "module/ModuleEntry.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "streams/NMemoryStream.h"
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

    const NString atThreeQuarters[] = {"+12.00 dB", "+12.00 dB", "75.0%",           "316 ms",
                                       "1583 ms",   "56 ms",     "Psycho-acoustic", "-4.43 dB",
                                       "11.69 : 1", "75.0%",     "+31.06 dB"};
    for (int index = 0; index < std::ssize(atThreeQuarters); ++index)
        EXPECT_EQ(plugin_.GetParameterValueNameFrom01(index, 0.75), atThreeQuarters[index]) << index;
}

/** All attributes of one item have to be in the other, too. */
static void ExpectWithin(const NXMLItem& part, const NXMLItem& whole) {
    for (const auto& [name, value] : part.attributes)
        EXPECT_EQ(whole.GetAttribute(name), value) << testing::PrintToString(name);
    for (const NXMLItem& subItem : part.subItems) {
        const NXMLItem* same = whole.FindSubItem(subItem.name);
        ASSERT_TRUE(same) << testing::PrintToString(subItem.name);
        ExpectWithin(subItem, *same);
    }
}

/** Were an attribute to get another name, each song would lose that setting. */
TEST_F(PluginTest, FindsTheSettingsOfOldSongs) {
    constexpr std::string_view song = R"(
<settings AGC="1" AuditionDifference="1" Bypass="1" ChannelMode="Surround" SurroundChannelsEnable="11110111"
    upsampling="4" hqupsampling="0" MaxLFOBlockSize="64" ControllersEnabled="1" NoteControllersEnabled="1"
    CurrentPresetIndex="3" CurrentPresetPath="Drums" PresetIndex="1"
    parameterGain="3" parameterGainOut="-2" parameterDryWet="0.5" parameterAttack="0.002" parameterRelease="0.2"
    parameterRMSLength="0.01" parameterModeEnum="Super-fast" parameterThreshold="0.5" parameterRatio="4"
    parameterKnee="0.5" parameterRange="20" LinkChannels="0" LookAhead="1" TrueRMS="0"
    EnabledSideChain="1" SideChainPlay="1" SideChainSecondaryChannel="1" SideChainMinF="100" SideChainMaxF="8000"
    SideChainMaxQ="1" SideChainResonance="2" SideChainEqEnabled="1">
  <Preset0 parameterRatio="8"/>
  <PreviousNextPresetController Enabled="1" Controller="7" Channel="2" Previous="0.5" Next="0.25"/>
  <SideChainEq AutoListenEnabled="1"><Graph>
    <point enabled="0" type="HighPass" x="3" y="-6" q="2.000000" Order="2" L="0" R="0" Harmonics.Depth="0.5"
        Harmonics.Linear="1" Harmonics.MaxCount="4" Harmonics.Semitones="7"><Harmonics Item1="0"/></point>
  </Graph></SideChainEq>
  <LoudnessDistribution Enabled="1" PrimaryGraph="1">
    <Graph0 SourceType="RMS" WindowSize="0.2"><State Logarithmic="0"/></Graph0>
    <Graph1 SourceType="Follower" Attack="0.02" Release="0.3" RMSLength="0.1"/>
  </LoudnessDistribution>
  <Controllers>
    <Controller3 Enabled="1" Controller="74" Channel="3" ParameterName="Compressor - Threshold" Value="0.2"
        MaxValue="0.8" Range="0.5" FullRange="1" Invert="1"/>
  </Controllers>
  <NoteControllers>
    <NoteController5 Enabled="1" Note="60" Channel="3" ParameterName="Dynamics - Release" Value="0.2"
        MaxValue="0.8" Mode="On/Off"/>
  </NoteControllers>
</settings>)";
    NMemoryStream stream(NMemoryBlock::Lend(NBytesOf(song)));
    NXMLItem state;
    state.LoadFromStream(stream);
    plugin_.LoadState(state);
    ExpectWithin(state, plugin_.SaveState());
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

/** Nobody wants 24 dB more, or other MIDI controllers. */
TEST_F(PluginTest, RandomSettingsLeaveGainsAndMIDIAlone) {
    constexpr int firstRandom = 2, lastRandom = 10;
    for (int round = 0; round < 10; ++round) plugin_.GenerateRandomSettings();
    const auto isDefault = [&](int index) {
        return plugin_.GetParameter(index) == plugin_.GetParameterDefaultValue(index);
    };
    for (int index = 0; index < plugin_.GetParameterCount(); ++index)
        EXPECT_TRUE(isDefault(index) || (index >= firstRandom && index <= lastRandom)) << index;
    EXPECT_FALSE(isDefault(lastRandom));
    EXPECT_TRUE(plugin_.EffectHost().Effect().NeedsToApplySettings()) << "they are heard with the next block";
}

TEST_F(PluginTest, ForgetsWhatSoundedBeforeANewStart) {
    NXMLItem state = plugin_.SaveState();
    state.SetAttribute("LookAhead", 1);
    plugin_.LoadState(state);
    left_.fill(0.5);
    Process(512);
    plugin_.Activate();
    left_.fill(0);
    Process(512);
    EXPECT_LT(std::ranges::max(left_), 1e-6);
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
    plugin_.EffectHost().CallEffect(NEffectOpcode::CreateEditorContents);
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

TEST_F(PluginTest, MetersMidAndSideAsLoudAsLeftAndRight) {
    auto& compressor = static_cast<NBrevane&>(plugin_.EffectHost().Effect());
    NHostCallParams arguments = {};
    compressor.Dispatch(NEffectOpcode::CreateEditorContents, arguments);
    plugin_.SetParameter(NBrevane::DryWet, 0);
    for (const NChannelMode mode : {NChannelMode::LeftAndRight, NChannelMode::MidAndSide}) {
        plugin_.EditProcessingSettings([mode](auto& settings) { settings.channelMode = mode; });
        for (int start = 0; start < 4 * 48000; start += 480) {
            for (int i = 0; i < 480; ++i)
                left_[i] = right_[i] = static_cast<float>(0.1 * std::sin(i * 2 * std::numbers::pi / 48));
            Process(480);
        }
        EXPECT_NEAR(NLoudnessMeter::ToLU(compressor.Meters()->loudness.Loudness()), 3, 0.1);
    }
    compressor.Dispatch(NEffectOpcode::DestroyEditorContents, arguments);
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
