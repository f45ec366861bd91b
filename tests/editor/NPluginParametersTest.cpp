#include "editor/NPluginParameters.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NEdit.h"
#include "gui/controls/NSelector.h"
#include "presets/NPluginPresets.h"
#include "presets/NPresetLibrary.h"
#include "tests/editor/ManyParameters.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/plugin/TestHost.h"

class NPluginParametersTest : public ControlTest {
protected:
    using enum ManyParameters::Parameter;

    ~NPluginParametersTest() override { window.DeleteChildren(); }

    NPluginParameters& AddPanel(NEditorMode mode) {
        auto& panel = window.Add<NPluginParameters>("parameters", *host.plugin, mode);
        panel.OnEdit.Connect<&Edits::Add>(&edits);
        window.SetClientControl(&panel);
        window.InvalidateStyleLayout();
        Show();
        return panel;
    }
    static bool Has(const NControl& parent, const NString& name) {
        return std::ranges::any_of(parent.GetChildren(), [&](const NControl* child) {
            return child->GetName() == name || Has(*child, name);
        });
    }
    static NCaptionButton& FindSwitch(const NControl& group, const NString& name) {
        for (const auto& button : group.GetCaptionButtons())
            if (button->name == name) return *button;
        throw NException("There is none.");
    }
    void ClickSwitch(const NControl& group, const NString& name) {
        NCaptionButton& button = FindSwitch(group, name);
        button.state.Set(!button.state.Get());
        button.OnClick.Call({});
        Pump();
    }

    struct Edits : NEventTarget {
        void Add(const NOnItemParams<NEffectParameter*>& edit) { ids += NToUTF8(edit.item->id) + ' '; }
        std::string ids;
    } edits;
    TestHost host{ManyParameters::Interface};
    std::vector<NEffectParameter>& parameters = static_cast<ManyParameters&>(host.Effect()).all;
};

TEST_F(NPluginParametersTest, EditsParametersOfAllKinds) {
    int ringCount = 0;
    parameters[Ring].action = [&] { ++ringCount; };
    const NPluginParameters& panel = AddPanel(NEditorMode::Knobs);
    Click(Find(panel, "Loud"));
    Click(Find(panel, "Sync2"));
    ClickSwitch(Find(panel, "Tone1Group"), "Sync1");
    ClickSwitch(Find(panel, "Tone1Group"), "Tone1");
    const NControl& selector = Find(panel, "Shape1");
    Click(selector, {selector.GetSize().width - 5, 5});
    Find(panel, "Title").TakeFocus();
    const int applyCount = host.Effect().applyCount;
    screen.Type("A");
    Pump();
    Click(Find(panel, "Ring"));

    EXPECT_EQ(edits.ids, "Loud Sync2 Sync1 Tone1 Shape1 Title ");
    for (const auto index : {Loud, Sync2, Sync1, Tone1}) EXPECT_TRUE(parameters[index].IsOn()) << index;
    EXPECT_EQ(parameters[Shape1].ToText(), "Square");
    EXPECT_EQ(parameters[Title].GetText(), "A");
    EXPECT_GT(host.Effect().applyCount, applyCount);
    EXPECT_EQ(ringCount, 1);
    EXPECT_EQ(host.automation.size(), 5);
}

TEST_F(NPluginParametersTest, GreysWhatCannotBeChanged) {
    NPluginParameters& panel = AddPanel(NEditorMode::Knobs);
    NControl& title = Find(panel, "Title");
    title.TakeFocus();
    parameters[Title].isEnabled = false;
    panel.Actualise();
    EXPECT_FALSE(title.IsFocused());
    EXPECT_FALSE(Find(panel, "TitleLabel").IsEnabledRecursive());

    const int tone = host.plugin->FindParameter(parameters[Tone1]);
    for (const bool isOn : {true, false}) {
        host.plugin->SetParameter(tone, isOn);
        EXPECT_TRUE(panel.ShowParameter(tone));
        EXPECT_EQ(Find(panel, "Shape1").IsEnabledRecursive(), isOn);
        EXPECT_EQ(FindSwitch(Find(panel, "Tone1Group"), "Tone1").state.Get(), isOn);
    }
}

TEST_F(NPluginParametersTest, ArrangesParametersForEachMode) {
    for (const auto mode : {NEditorMode::Sliders, NEditorMode::Knobs}) {
        NPluginParameters& panel = AddPanel(mode);
        const auto place = [&](const NString& name) { return Find(panel, name).GetWindowOrigin(); };
        EXPECT_EQ(place("Gain").y < place("Loud").y, mode == NEditorMode::Sliders);
        EXPECT_EQ(place("Tone1Group").y == place("Tone2Group").y, mode == NEditorMode::Sliders);
        Find(panel, "Tone2Group").SetCollapsed(true);
        EXPECT_EQ(Find(panel, "Tone1Group").IsCollapsed(), mode == NEditorMode::Sliders);
        EXPECT_FALSE(Has(panel, "Seed"));

        Click(Find(panel, "AdvancedButton"));
        const NWindow& advanced = *window.GetOwnedWindows()[0];
        EXPECT_TRUE(advanced.IsWindowVisible());
        EXPECT_TRUE(Has(advanced, "Seed"));
        EXPECT_FALSE(Has(advanced, "Gain"));
        delete &panel;
    }
}

TEST_F(NPluginParametersTest, GroupsHavePresets) {
    NLastPreset last;
    const auto presets = NMakeGroupPresets(*host.plugin, Tone1, "Tone", last);
    parameters[Tone1].presets = presets.get();
    parameters[Shape1].Set(2);
    NPresetLibrary library(*presets);
    library.AddPreset(library.Presets(), "Square");
    parameters[Shape1].Set(0);

    const NPluginParameters& panel = AddPanel(NEditorMode::Knobs);
    FindSwitch(Find(panel, "Tone1Group"), "presetbutton").OnClick.Post({.inputState = NInputState::Control});
    Pump();
    EXPECT_EQ(parameters[Shape1].ToText(), "Square");
    const int shape = host.plugin->FindParameter(parameters[Shape1]);
    EXPECT_EQ(host.automation, (std::vector{std::pair(shape, 1.0)}));
}
