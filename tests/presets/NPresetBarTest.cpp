#include <set>

#include "gui/editors/NColorEditor.h"
#include "presets/NControlPresetBar.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/presets/TestPresets.h"

class NPresetBarTest : public ControlTest {
protected:
    void Press(const char* button, std::uint8_t inputState = 0) {
        for (const auto& captionButton : window.GetCaptionButtons())
            if (captionButton->name == button) captionButton->OnClick.Post({.inputState = inputState});
        Pump();
    }

    const TestHome home{R"(<presets><preset name="A" value="1"/><Directory Name="X">
        <preset name="B" value="2"/></Directory><preset name="C" value="3"/></presets>)"};
    TestInstance instance;
};

TEST_F(NPresetBarTest, LoadsPresetsWithoutAWindow) {
    const NPresetBar bar(window, instance.presets, {.hasRandomButton = true});
    Show();
    for (const auto& [button, value] : {std::pair{"presetprevious", 2}, {"presetnext", 1}}) {
        Press(button);
        EXPECT_EQ(instance.value, value);
    }
    for (const char* button : {"presetbutton", "Random"}) {
        std::set<int> values;
        for (int click = 0; click < 100; ++click) {
            Press(button, NInputState::Control);
            values.insert(instance.value);
        }
        EXPECT_EQ(values, std::set({1, 2, 3}));
    }
    EXPECT_EQ(NWindows::Get().GetWindows().Count(), 1);
}

TEST_F(NPresetBarTest, OffersPresetsInAMenu) {
    const NPresetBar bar(window, instance.presets, {.isCompact = true, .opensMenu = true});
    Show();
    Press("presetbutton");
    TypeKey(NKey::Down);
    TypeKey(NKey::Enter);
    EXPECT_EQ(instance.value, 3);

    instance.value = 4;
    Press("presetbutton");
    for (int entry = 0; entry < 2; ++entry) TypeKey(NKey::Down);
    TypeKey(NKey::Enter);
    TypeKey(NKey::Enter);
    EXPECT_EQ(TestInstance().library.Presets().subItems.back().GetAttribute("name"), "Preset 1");
}

TEST_F(NPresetBarTest, KeepsColors) {
    NLastPreset last;
    NPresetManager manager({.kind = "ncolor",
                            .store = [](NXMLItem& preset) { preset.SetAttribute("value", "FF0000"); },
                            .load = {},
                            .lastPreset = last});
    NPresetLibrary library(manager);
    library.AddPreset(library.Presets(), "Red");

    NControlPresetBar::Install(windows);
    auto& editor = window.Add<NColorEditor>("editor");
    editor.AddCaptionButtons(window);
    Show();
    Press("presetnext");
    EXPECT_EQ(editor.GetColor(), NColor::FromRGB(255, 0, 0));
}
