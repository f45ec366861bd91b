#include <cmath>
#include <filesystem>
#include <gmock/gmock.h>
#include <numeric>
#include <thread>

#include "dsp/NLoudnessDistribution.h"
#include "plugin/NFactoryPresets.h"
#include "streams/NMemoryStream.h"
#include "tests/RealTime.h"
#include "tests/Texts.h"
#include "tests/streams/TemporaryFolder.h"
#include "tools/host/Vst2Plugin.h"
#include "tools/host/Vst3Plugin.h"

/** The plug-in as it is shipped, in both kinds of hosts. */
class PluginLibraryTest : public testing::Test {
protected:
    static constexpr int blockSize = 256, threshold = 7, ratio = 8, previousPreset = 267, nextPreset = 268;

    TemporaryFolder home_;
    int isAtHome_ = setenv("XDG_DATA_HOME", (home_ / "").c_str(), 1);
    Vst2Plugin vst2_{PLUGIN, 48000, blockSize};
    Vst3Plugin vst3_{PLUGIN, 48000, blockSize};
    HostedPlugin* const both_[2] = {&vst2_, &vst3_};
};

/** What comes out in the end when the same value goes in again and again. */
static float Compress(HostedPlugin& plugin, float value) {
    std::vector<float> left(256), right(256);
    for (int block = 0; block < 400; ++block) {
        std::ranges::fill(left, value);
        std::ranges::fill(right, value);
        float* const channels[] = {left.data(), right.data()};
        plugin.Process(channels, channels, static_cast<int>(left.size()));
    }
    return left.back();
}

static NXMLItem ReadState(HostedPlugin& plugin) {
    NMemoryStream saved(NMemoryBlock(plugin.SaveState()));
    NXMLItem state;
    state.LoadCompressed(saved);
    return state;
}

static bool LoadState(HostedPlugin& plugin, const NXMLItem& state) {
    NMemoryStream stored;
    state.SaveCompressed(stored);
    return plugin.LoadState(stored.GetBytes());
}

TEST_F(PluginLibraryTest, CompressesAndTellsItsParameters) {
    for (HostedPlugin* plugin : both_) {
        EXPECT_EQ(plugin->Name(), "NBrevane");
        EXPECT_EQ(plugin->ParameterName(threshold), "Compressor - Threshold");
        EXPECT_EQ(plugin->ParameterText(threshold), "-6.02 dB");
        EXPECT_NEAR(Compress(*plugin, 1), std::sqrt(0.5), 0.001);
    }
    std::set<std::string> names;
    for (int index = 0; index < vst2_.ParameterCount(); ++index) names.insert(vst2_.ParameterName(index));
    EXPECT_EQ(std::ssize(names), vst2_.ParameterCount());

    vst3_.SetParameterText(threshold, "-12,5 dB");
    EXPECT_EQ(vst3_.ParameterText(threshold), "-12.5 dB");
    EXPECT_THROW(vst2_.SetParameterText(threshold, "-12.5 dB"), std::runtime_error);
}

TEST_F(PluginLibraryTest, HasForgottenTheLoudSoundWhenTheHostStartsAgain) {
    for (HostedPlugin* plugin : both_) Compress(*plugin, 1);
    vst2_.Ask(Vst2::EffectOpcode::SetActive, 0, 1);
    vst3_.Component().setActive(true);
    for (HostedPlugin* plugin : both_) {
        float left = 1, right = 1;
        float* const channels[] = {&left, &right};
        plugin->Process(channels, channels, 1);
        EXPECT_NEAR(left, 1, 0.001);
    }
}

TEST_F(PluginLibraryTest, BothKindsKeepTheSameState) {
    vst2_.SetParameter(threshold, 0.25);
    vst2_.SetParameter(ratio, 0.75);
    const std::vector<std::uint8_t> state = vst2_.SaveState();
    EXPECT_TRUE(vst3_.LoadState(state));
    EXPECT_EQ(vst3_.ParameterText(threshold), vst2_.ParameterText(threshold));
    EXPECT_EQ(vst3_.SaveState(), state);

    vst3_.SetParameter(threshold, 0.5);
    EXPECT_TRUE(vst2_.LoadState(vst3_.SaveState()));
    EXPECT_NEAR(vst2_.Parameter(threshold), 0.5, 1e-6);
}

TEST_F(PluginLibraryTest, RefusesWhatIsNoState) {
    for (HostedPlugin* plugin : both_) {
        plugin->SetParameter(threshold, 0.25);
        const std::vector<std::uint8_t> state = plugin->SaveState();
        std::vector<std::uint8_t> damaged = state;
        damaged[state.size() / 2] ^= 0xFF;
        const std::string text = "<settings><parameter id=\"Ratio\" value=\"0\"/></settings>";
        const std::vector<std::uint8_t> nothing = {0x78, 0x9C, 3, 0, 0, 0, 0, 1};  // compressed
        const std::vector<std::uint8_t> refused[] = {{},        {0x78, 0xDA},
                                                     {1, 2, 3}, {state.begin(), state.end() - 5},
                                                     damaged,   {text.begin(), text.end()},
                                                     nothing};
        for (const auto& bytes : refused) EXPECT_FALSE(plugin->LoadState(bytes)) << bytes.size();
        EXPECT_EQ(plugin->SaveState(), state);
    }
}

TEST_F(PluginLibraryTest, SurvivesWhatHostsShouldNotSend) {
    for (HostedPlugin* plugin : both_) {
        const double before = plugin->Parameter(threshold);
        for (const double position : {-1.0, 2.0, double{NAN}, double{INFINITY}}) {
            plugin->SetParameter(threshold, position);
            EXPECT_GE(plugin->Parameter(threshold), 0);
            EXPECT_LE(plugin->Parameter(threshold), 1);
        }
        plugin->SetParameter(threshold, before);
        Compress(*plugin, NAN);
        EXPECT_NEAR(Compress(*plugin, 1), std::sqrt(0.5), 0.001);
    }
    for (const int index : {-1, vst2_.ParameterCount(), 32767, 1 << 30}) {
        vst2_.SetParameter(index, 0.5);
        EXPECT_EQ(vst2_.Parameter(index), 0);
        EXPECT_EQ(vst2_.ParameterText(index), "");
        char pin[256];
        EXPECT_EQ(vst2_.Ask(Vst2::EffectOpcode::GetInputProperties, index, 0, pin), 0);
    }
    Steinberg::Vst::ParameterInfo info;
    for (const int index : {-1, vst3_.Controller().getParameterCount(), 1 << 30}) {
        EXPECT_NE(vst3_.Controller().getParameterInfo(index, info), Steinberg::kResultOk);
        EXPECT_EQ(vst3_.Controller().getParamNormalized(index), 0);
    }
    vst3_.Processor().setBusArrangements(nullptr, 1, nullptr, -1);
    Steinberg::Vst::ProcessData noBuses;
    noBuses.numSamples = noBuses.numOutputs = 1;
    vst3_.Processor().process(noBuses);
}

TEST_F(PluginLibraryTest, ComesWithPresetsThatFit) {
    const NXMLItem presets = NLoadFactoryPresets();
    const auto own = presets.SubItems("preset");
    EXPECT_EQ(own.size(), 14);
    EXPECT_EQ(presets.subItems.size(), own.size()) << "each is there once";
    for (const NXMLItem& preset : own) {
        EXPECT_EQ(preset.GetAttribute("ExchangeIndex"), "0") << "it would be sent as the user's own";
        EXPECT_TRUE(LoadState(vst2_, preset));
        const NXMLItem state = ReadState(vst2_);
        for (const auto& [name, value] : preset.attributes) {
            if (name == "name" || name == "ExchangeIndex") continue;
            EXPECT_EQ(state.GetAttribute(name), value) << NToASCII(name);
        }
    }
    const NXMLItem* const sibilants =
        presets.FindSubItemWithAttribute("preset", "name", "Vocals - softer sibilants");
    ASSERT_TRUE(sibilants);
    EXPECT_EQ(sibilants->GetAttribute("SideChainEqEnabled"), "1") << "the whole voice would be softer";
}

static void StepToNextPreset(HostedPlugin& plugin, int trigger, int threshold) {
    const double before = plugin.Parameter(threshold);
    for (const double position : {0, 1}) {
        plugin.SetParameter(trigger, position);
        Compress(plugin, 0.5);
    }
    const auto hasSwitched = [&] { return plugin.Parameter(threshold) != before; };
    for (int wait = 0; wait < 200 && !hasSwitched(); ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_TRUE(hasSwitched());
}

TEST_F(PluginLibraryTest, SwitchesPresetsWithoutAnEditor) {
    for (HostedPlugin* plugin : both_) StepToNextPreset(*plugin, nextPreset, threshold);
}

/** How often a level was found by the first level analysis. */
static int CountLevels(const NXMLItem& state) {
    NLoudnessDistribution::Record analysis;
    NXMLItem item = state.GetRequiredSubItem("LoudnessDistribution").GetRequiredSubItem("Graph0");
    analysis.Store(NLoadFrom(item));
    return static_cast<int>(std::reduce(analysis.counts.begin(), analysis.counts.end()));
}

TEST_F(PluginLibraryTest, LeavesWhatTheUserHasSetUpWhilePresetsAreTried) {
    NXMLItem state = ReadState(vst2_);
    state.GetOrAddSubItem("LoudnessDistribution").SetAttribute("Enabled", 1);
    NXMLItem& slot = state.GetOrAddSubItem("Controllers").AddSubItem("Controller0");
    slot.SetAttribute("Enabled", 1);
    slot.SetAttribute("Controller", 74);
    slot.SetAttribute("ParameterName", "Compressor - Threshold");
    EXPECT_TRUE(LoadState(vst2_, state));
    Compress(vst2_, 0.5);
    const int countBefore = CountLevels(ReadState(vst2_));
    for (int preset = 0; preset < 14; ++preset) StepToNextPreset(vst2_, nextPreset, threshold);
    const NXMLItem after = ReadState(vst2_);
    EXPECT_GE(CountLevels(after), 15 * countBefore) << "each step plays as long again, at least";
    const NXMLItem& kept = after.GetRequiredSubItem("Controllers").GetRequiredSubItem("Controller0");
    EXPECT_EQ(kept.FindAttribute("Enabled"), nullptr);
    EXPECT_EQ(kept.GetAttribute("Controller"), "74");
}

TEST_F(PluginLibraryTest, KeepsPositionsThatAreSetAfterTheLastBlock) {
    const auto set = [&](int index, double position) {
        vst3_.Controller().setParamNormalized(index, position);
    };
    Compress(vst3_, 1);
    set(threshold, 0.25);
    const std::vector<std::uint8_t> state = vst3_.SaveState();
    EXPECT_EQ(vst3_.Parameter(threshold), 0.25);

    Compress(vst3_, 1);
    set(threshold, 0.5);
    vst3_.LoadState(state);
    EXPECT_EQ(vst3_.SaveState(), state);
    Compress(vst3_, 1);
    set(threshold, 0.75);
    Compress(vst3_, 1);  // the host knows better by now
    set(ratio, 1);
    for (int wait = 0; wait < 300 && vst3_.Parameter(ratio) != 1; ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(vst3_.Parameter(ratio), 1);
    EXPECT_EQ(vst3_.Parameter(threshold), 0.25);
}

/** Whatever a state has to tell: analysed levels, eight slots, MIDI. */
TEST_F(PluginLibraryTest, SoundWaitsForNothingWhileStatesAreSaved) {
    constexpr int saveCount = 200, mostBlocks = 1'000'000;
    for (HostedPlugin* plugin : both_) {
        NXMLItem state = ReadState(*plugin);
        state.GetOrAddSubItem("LoudnessDistribution").SetAttribute("Enabled", 1);
        EXPECT_TRUE(LoadState(*plugin, state));
        Compress(*plugin, 0.5);
        std::atomic<int> saved = 0;
        std::jthread saving([&] {
            for (; saved < saveCount; ++saved) plugin->SaveState();
        });
        const RealTimeFaults faults = FindRealTimeFaults([&] {
            std::array<float, blockSize> left{}, right{};
            float* const channels[] = {left.data(), right.data()};
            for (int block = 0; saved < saveCount && block < mostBlocks; ++block) {
                left.fill(0.5);
                plugin->SetParameter(block * 7 % previousPreset, block % 20 / 20.0);
                plugin->Process(channels, channels, 1 + block % blockSize);
            }
        });
        EXPECT_EQ(faults, RealTimeFaults())
            << faults.allocations << " allocations, " << faults.waits << " waits";
    }
}

/** By these names, songs find the plug-in again. */
TEST(PluginLibrary, IsTheOneThatSongsAskFor) {
    const TemporaryFolder folder;
    setenv("XDG_DATA_HOME", (folder / "").c_str(), 1);
    const PluginLibrary library(PLUGIN);
    const auto factory = Steinberg::owned(library.Find<Steinberg::IPluginFactory*()>("GetPluginFactory")());
    Steinberg::PClassInfo vst3;
    EXPECT_EQ(factory->getClassInfo(0, &vst3), Steinberg::kResultOk);
    EXPECT_EQ(std::string(vst3.cid, 16), "TarvikfxNBrvNBrv");

    const Vst2::HostCallback host = [](auto...) -> std::intptr_t { return 2400; };  // its version
    Vst2::AEffect* vst2 = library.Find<Vst2::AEffect*(Vst2::HostCallback)>("VSTPluginMain")(host);
    EXPECT_EQ(vst2->uniqueID, 0x4E427276);  // "NBrv"
    vst2->dispatcher(vst2, Vst2::EffectOpcode::Close, 0, 0, nullptr, 0);
}

TEST(PluginLibrary, CanBeOpenedAndClosedAgainAndAgain) {
    const TemporaryFolder folder;
    setenv("XDG_DATA_HOME", (folder / "").c_str(), 1);
    const std::string copy = folder / "copy.so";  // as from the bundle, which is another file
    std::filesystem::copy(PLUGIN, copy);
    for (int round = 0; round < 20; ++round) {
        Vst2Plugin vst2(PLUGIN, 48000, 64);
        const auto vst3 = std::make_unique<Vst3Plugin>(copy, 48000, 64);
        const Vst3Plugin alsoVst3(PLUGIN, 48000, 64);
        EXPECT_NEAR(Compress(vst2, 1), std::sqrt(0.5), 0.001);
    }
    for (const std::string& library : {std::string(PLUGIN), copy})
        EXPECT_FALSE(dlopen(library.c_str(), RTLD_NOW | RTLD_NOLOAD));
}
