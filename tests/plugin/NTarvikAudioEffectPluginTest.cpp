#include <gmock/gmock.h>

#include "plugin/NTarvikAudioEffectPlugin.h"
#include "tests/Texts.h"
#include "tests/plugin/TestHost.h"

using testing::ElementsAre;

static constexpr int gain = 0, width = 2;  // the host's indices

TEST(NTarvikAudioEffectPlugin, LetsControllersAndNotesPlayParameters) {
    TestHost host;
    auto& plugin = *host.plugin;
    const auto play = [&](std::initializer_list<std::uint8_t> message) {
        plugin.ProcessMessage(0, std::vector(message));
        return plugin.GetParameter(width);
    };
    NControllerSlot& slot = plugin.midiSlots.controllers[7];
    plugin.AssignParameter(slot, width);
    slot.enabled.Set(1);
    EXPECT_EQ(play({0xB0, 1, 127}), 0) << "controllers are off";
    plugin.midiSlots.areControllersEnabled = true;
    EXPECT_EQ(play({0xB0, 1, 127}), 1);
    EXPECT_EQ(play({0xB0, 2, 0}), 1) << "another controller";
    slot.channel.Set(2);
    EXPECT_EQ(play({0xB0, 1, 0}), 1) << "another channel";
    EXPECT_EQ(play({0xB1, 1, 0}), 0);
    slot.controller.Set(NMIDISource::PitchBend);
    EXPECT_EQ(play({0xE1, 127, 127}), 1);
    plugin.midiSlots.areControllersEnabled = false;

    using enum NNoteControllerMode;
    NNoteControllerSlot& note = plugin.midiSlots.noteControllers[0];
    plugin.AssignParameter(note, width);
    note.enabled.Set(1);
    plugin.midiSlots.areNoteControllersEnabled = true;
    EXPECT_NEAR(play({0x90, 60, 1}), 0.47256, 1e-5);
    EXPECT_GT(play({0xE0, 127, 127}), 0.48);
    play({0xE0, 0, 64});
    plugin.ProcessEvent({.type = NMIDIEvent::Type::PitchBend, .isOfAnyChannel = true, .value = 1});
    EXPECT_GT(play({0x95, 60, 1}), 0.48) << "a wheel without a channel bends all";
    play({0xE5, 0, 64});
    plugin.ProcessEvent({.type = NMIDIEvent::Type::PitchBend, .isOfAnyChannel = true});
    note.mode.Set(static_cast<int>(Linear));
    EXPECT_NEAR(play({0x90, 60, 1}), 0.025188, 1e-5);
    note.mode.Set(static_cast<int>(OnOff));
    EXPECT_EQ(play({0x90, 48, 1}), 1);
    EXPECT_EQ(play({0x80, 48, 1}), 0);
    EXPECT_EQ(play({0x90, 36, 1}), 0);
    note.mode.Set(static_cast<int>(SwitchAllOctaves));
    EXPECT_EQ(play({0x90, 24, 1}), 1);
    EXPECT_EQ(play({0x90, 24, 1}), 0);
}

/** Tells by how much it was stepped. */
class Presets final : public NPresetSource {
public:
    bool LoadPresetByOffset(int offset) override {
        steps += offset;
        return true;
    }
    int LoadRandomMix() override { return 0; }

    std::atomic<int> steps = 0;
};

TEST(NTarvikAudioEffectPlugin, StepsThroughPresetsOffTheAudioThread) {
    TestHost host;
    auto owned = std::make_unique<Presets>();
    const Presets& presets = *owned;
    host.plugin->SetPresets(std::move(owned));
    const int next = host.plugin->GetParameterCount() - 1;
    for (const double value : {0.0, 0.7, 0.9, 0.5, 2.0 / 3}) {
        host.plugin->SetParameter(next, value);
        host.Process(8);
    }
    host.plugin->presetTrigger.enabled.Set(1);
    host.plugin->presetTrigger.controller.Set(1);
    for (const std::uint8_t value : {100, 127, 10, 100})
        host.plugin->ProcessMessage(0, std::array<std::uint8_t, 3>{0xB0, 1, value});
    for (int wait = 0; wait < 200 && presets.steps != 3; ++wait) NSleep(10);
    EXPECT_EQ(presets.steps, 3);
}

/** While it reads its file, the host loads a state. */
class SlowPresets final : public NPresetSource {
public:
    explicit SlowPresets(TestHost& owner) : host(owner), state(owner.plugin->SaveState()) {}

    bool LoadPresetByOffset(int) override {
        host.plugin->LoadState(state);
        host.plugin->lastPreset.Set({.number = 7});
        isRead = true;
        NXMLItem preset;
        preset.SetAttribute("parameterGain", 0);
        host.plugin->StoreSettings(NLoadFrom(preset));
        return true;
    }
    int LoadRandomMix() override { return 0; }

    TestHost& host;
    const NXMLItem state;
    std::atomic<bool> isRead = false;
};

TEST(NTarvikAudioEffectPlugin, KeepsAStateThatComesAfterRequests) {
    constexpr int pauseMs = 250;  // longer than deferred work waits
    TestHost host;
    host.plugin->SetParameter(gain, 0.3);
    host.plugin->lastPreset.Set({.number = 3});
    auto owned = std::make_unique<SlowPresets>(host);
    const SlowPresets& presets = *owned;
    host.plugin->SetPresets(std::move(owned));
    const auto stepPresets = [&] {
        for (const double value : {0, 1}) {
            host.plugin->SetParameter(host.plugin->GetParameterCount() - 1, value);
            host.Process(8);
        }
    };
    const auto expectState = [&] {
        NSleep(pauseMs);
        EXPECT_EQ(host.plugin->GetParameter(gain), 0.3);
        EXPECT_EQ(host.plugin->ActiveSlot(), 0);
        EXPECT_EQ(host.plugin->lastPreset.Get().number, 3);
    };
    stepPresets();
    for (int i = 0; i < 1000 && !presets.isRead; ++i) NSleep(10);
    EXPECT_TRUE(presets.isRead);
    expectState();
    for (const bool isStep : {false, true}) {
        stepPresets();  // keeps deferred work busy, so that it comes to the next one later
        NSleep(20);
        if (isStep) stepPresets();
        host.plugin->ProcessMessage(0, std::array<std::uint8_t, 2>{0xC0, 4});
        host.plugin->LoadState(presets.state);
        expectState();
    }
}

static std::vector<double> GetParameters(const NAudioPlugin& plugin) {
    std::vector<double> values;
    for (int index = 0; index < plugin.GetParameterCount(); ++index)
        values.push_back(plugin.GetParameter(index));
    return values;
}

TEST(NTarvikAudioEffectPlugin, FindsAllItsSettingsAgain) {
    TestHost host;
    for (int index = 0; index < host.plugin->GetParameterCount(); ++index)
        host.plugin->SetParameter(index, index % 7 / 6.0);
    host.plugin->AssignParameter(host.plugin->midiSlots.controllers[3], width);
    host.plugin->isBypassed = true;
    const NProcessingSettings settings{
        .channelMode = NChannelMode::Surround, .surroundEnables = 0b11110111, .upsamplingFactor = 2};
    host.plugin->SetProcessingSettings(settings);
    const std::vector<double> values = GetParameters(*host.plugin);
    const NXMLItem state = host.plugin->SaveState();

    host.Restart();
    EXPECT_NE(host.plugin->SaveState(), state);
    host.plugin->LoadState(state);
    EXPECT_EQ(host.plugin->SaveState(), state);
    EXPECT_THAT(GetParameters(*host.plugin), testing::Pointwise(testing::DoubleNear(1e-11), values));
    EXPECT_EQ(host.plugin->GetProcessingSettings(), settings);
    EXPECT_TRUE(host.plugin->isBypassed);
    EXPECT_EQ(host.plugin->midiSlots.controllers[3].parameterIndex, width);

    host.plugin->LoadState(NXMLItem());
    for (int index = 0; index < host.plugin->GetParameterCount(); ++index)
        EXPECT_EQ(host.plugin->GetParameter(index), host.plugin->GetParameterDefaultValue(index)) << index;
}

TEST(NTarvikAudioEffectPlugin, PresetsKeepWhatMIDIIsAssignedTo) {
    TestHost host;
    auto& plugin = *host.plugin;
    NControllerSlot& slot = plugin.midiSlots.controllers[3];
    const auto assign = [&](int controller, bool isOn) {
        plugin.AssignParameter(slot, width);
        slot.controller.Set(controller);
        slot.enabled.Set(isOn);
    };
    const auto storePreset = [&] {
        NXMLItem preset;
        plugin.StoreSettings(NSaveTo(preset));
        return preset;
    };
    const NXMLItem state = plugin.SaveState(), unassigned = storePreset();
    assign(7, false);
    const NXMLItem switchedOff = storePreset();
    assign(8, true);
    const NXMLItem assigned = storePreset();

    for (NXMLItem preset : {unassigned, switchedOff, NXMLItem()}) {
        assign(74, true);
        plugin.StoreSettings(NLoadFrom(preset));
        EXPECT_FALSE(slot.enabled.IsOn());
        EXPECT_EQ(slot.controller.GetIndex(), 74);
        EXPECT_EQ(slot.parameterIndex, width);
    }
    plugin.SelectSlot(1);
    EXPECT_EQ(slot.parameterIndex, width);
    plugin.SelectSlot(0);
    EXPECT_TRUE(plugin.IsSlotUnused(1));
    NXMLItem preset = assigned;
    plugin.StoreSettings(NLoadFrom(preset));
    EXPECT_TRUE(slot.enabled.IsOn());
    EXPECT_EQ(slot.controller.GetIndex(), 8);
    plugin.LoadState(state);
    EXPECT_EQ(plugin.SaveState(), state) << "a song has its own";
}

TEST(NTarvikAudioEffectPlugin, ReadsStatesOfOlderVersions) {
    TestHost host;
    NXMLItem state("settings");
    state.SetAttribute("EnableSurroundProcessing", 1);
    state.SetAttribute("upsampling", 1000);
    state.SetAttribute("MaxLFOBlockSize", -5);
    NXMLItem& controller = state.AddSubItem("Controllers").AddSubItem("controller5");
    controller.SetAttribute("Enabled", 1);
    controller.SetAttribute("ParameterName", "Width (Band 2)");
    NXMLItem& note = state.AddSubItem("NoteControllers").AddSubItem("NoteController0");
    note.SetAttribute("Mode", "switch");
    note.SetAttribute("Logarithmic", 0);

    host.plugin->LoadState(state);
    const NProcessingSettings nearest{
        .channelMode = NChannelMode::Surround, .upsamplingFactor = 16, .interpolationStep = 256};
    EXPECT_EQ(host.plugin->GetProcessingSettings(), nearest);
    const NControllerSlot& slot = host.plugin->midiSlots.controllers[5];
    EXPECT_EQ(slot.parameterName, "Band 2 - Width");
    EXPECT_EQ(host.plugin->GetParameterID(slot.parameterIndex), slot.parameterName);
    EXPECT_EQ(slot.rangeMode.ToText(), "Up only");
    EXPECT_EQ(slot.maxValue.Get(), 0);
    EXPECT_EQ(host.plugin->midiSlots.noteControllers[0].mode.ToText(), "Linear");
    host.Process(2000);
}

TEST(NTarvikAudioEffectPlugin, KeepsItsSettingsWhenOthersCannotBeLoaded) {
    TestHost host;
    host.plugin->SetParameter(gain, 0.3);
    const NXMLItem before = host.plugin->SaveState();
    host.Effect().whileSerializing = [&] {
        if (host.Effect().parameters[TestEffect::Gain].Get() != 0.3) throw NException("Bad curve.");
    };
    NXMLItem state("settings");
    state.SetAttribute("parameterGain", 1);
    EXPECT_EQ(MessageOf([&] { host.plugin->LoadState(state); }), "Bad curve.");
    EXPECT_EQ(host.plugin->SaveState(), before);
    EXPECT_EQ(MessageOf([&] { host.plugin->StoreSettings(NLoadFrom(state)); }), "Bad curve.");  // as a preset
    EXPECT_EQ(host.plugin->SaveState(), before);
}

TEST(NTarvikAudioEffectPlugin, ComparesSettingsInItsSlots) {
    TestHost host;
    auto& plugin = *host.plugin;
    plugin.SetParameter(gain, 0.25);
    plugin.SelectSlot(1);
    EXPECT_EQ(plugin.GetParameter(gain), 1);
    EXPECT_THAT(host.automation, ElementsAre(std::pair(gain, 1.0)));
    plugin.SetParameter(gain, 0.5);
    const NXMLItem state = plugin.SaveState();

    host.Restart();
    host.plugin->LoadState(state);
    EXPECT_EQ(host.plugin->ActiveSlot(), 1);
    EXPECT_EQ(host.plugin->PreviousSlot(), 0);
    EXPECT_EQ(host.plugin->GetParameter(gain), 0.5);
    host.plugin->ProcessMessage(0, std::array<std::uint8_t, 2>{0xC0, 8});  // the first slot again
    for (int wait = 0; wait < 200 && host.plugin->GetParameter(gain) != 0.25; ++wait) NSleep(10);
    EXPECT_EQ(host.plugin->GetParameter(gain), 0.25);
    EXPECT_EQ(host.plugin->ActiveSlot(), 0);
    EXPECT_EQ(host.plugin->PreviousSlot(), 1);
}

TEST(NTarvikAudioEffectPlugin, BeginsWithTheSettingsThatTheUserWants) {
    TestHost host;
    host.plugin->SetParameter(gain, 0.25);
    host.plugin->SelectSlot(2);
    host.plugin->SetParameter(gain, 0.5);
    host.plugin->SetDefaultSettingsToCurrent();
    host.Restart();
    EXPECT_EQ(host.plugin->ActiveSlot(), 0);
    for (int slot = 0; slot < host.plugin->slotCount; ++slot)
        EXPECT_EQ(host.plugin->GetSlotParameters(slot)[gain], 0.5) << slot;
}
