#include <gtest/gtest.h>

#include "core/NRandom.h"
#include "presets/NLevelPresets.h"
#include "presets/NPluginPresets.h"
#include "presets/NPresetLeveller.h"
#include "tests/gui/dialogs/DialogTest.h"
#include "tests/plugin/TestHost.h"

TEST(NPluginPresets, SwitchByMIDIWithoutAnEditor) {
    TestHost host;
    auto owned = NMakePluginPresets(*host.plugin);
    NPresetManager& presets = *owned;
    NPresetLibrary library(presets);
    for (const double gain : {0.25, 0.5}) {
        host.plugin->SetParameter(0, gain);
        library.AddPreset(library.Presets(), "A");
    }
    EXPECT_EQ(host.plugin->lastPreset.Get().number, 1);
    host.automation.clear();
    host.plugin->SetPresets(std::move(owned));
    host.plugin->presetTrigger.enabled.Set(1);
    host.plugin->presetTrigger.controller.Set(1);
    host.plugin->ProcessMessage(0, std::array<std::uint8_t, 3>{0xB0, 1, 127});
    for (int wait = 0; wait < 200 && host.plugin->GetParameter(0) != 0.25; ++wait) NSleep(10);
    host.plugin->SetHostAdapter(nullptr);  // waits for the rest of the work
    EXPECT_EQ(host.plugin->GetParameter(0), 0.25);
    EXPECT_EQ(host.plugin->lastPreset.Get().number, 0);
    EXPECT_EQ(host.automation, (std::vector{std::pair(0, 0.25)}));
    presets.LoadPresetByOffset(1);
    EXPECT_EQ(host.plugin->lastPreset.Get().number, 1) << "not the number that is stored in the preset";
}

TEST(NPresetLeveller, MakesPresetsAsLoudAsTheirInput) {
    constexpr int gain = 0;
    TestHost host;
    const auto presets = NMakePluginPresets(*host.plugin);
    NPresetLibrary library(*presets);
    for (const double value : {0.5, 0.125}) {
        host.plugin->SetParameter(gain, value);
        library.AddPreset(library.Presets(), "A");
    }
    std::vector<float> noise(48000);
    for (float& sample : noise) sample = static_cast<float>(NRandomState().DrawSigned() / 4);

    NPresetLeveller leveller(*host.plugin, *presets);
    EXPECT_EQ(leveller.GetPresetCount(), 2);
    while (leveller.PlayNext()) {
        for (int second = 0; second < 3; ++second) host.Process(noise);
        host.plugin->SetParameter(gain, 1);  // as the song automates it
    }
    EXPECT_EQ(leveller.GetPlayedCount(), 2);

    const int outputGain = host.plugin->FindParameter(host.Effect().parameters[TestEffect::OutputGain]);
    for (const auto& [value, decibels] : {std::pair(0.5, 6.02), {0.125, 18.06}}) {
        presets->LoadPresetByOffset(1);
        EXPECT_EQ(host.plugin->GetParameter(gain), value);
        EXPECT_NEAR(host.plugin->GetParameter(outputGain), (decibels + 24) / 48, 0.005);
    }
}

class NLevelPresetsTest : public DialogTest {};

TEST_F(NLevelPresetsTest, TheHostGoesOnMeanwhile) {
    TestHost host;
    const auto presets = NMakePluginPresets(*host.plugin);
    NPresetLibrary library(*presets);
    for (const double value : {0.25, 0.75}) {
        host.plugin->SetParameter(0, value);
        library.AddPreset(library.Presets(), "A");
    }
    Start([&] { NLevelPresets(window, *host.plugin, *presets); });
    for (const double value : {0.25, 0.75}) {
        EXPECT_EQ(host.plugin->GetParameter(0), value);
        EXPECT_TRUE(IsRunning());
        for (int elapsed = 0; elapsed < NPresetLeveller::playingMs; elapsed += 50) {
            screen.Advance(50);
            Pump();
        }
    }
    EXPECT_FALSE(IsRunning());

    Start([&] { NLevelPresets(window, *host.plugin, *presets); });
    ClickOn("cancel");
    TypeKey(NKey::Tab);
    TypeKey(NKey::Enter);
    EXPECT_EQ(AwaitMessage(), "Processing has been cancelled.");
    TypeKey(NKey::Enter);
    EXPECT_FALSE(IsRunning());
}
