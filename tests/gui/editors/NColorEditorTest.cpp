#include "gui/controls/NEdit.h"
#include "gui/core/NClipboard.h"
#include "gui/core/NControlPresets.h"
#include "gui/draw/NDrawer.h"
#include "gui/editors/NColorEditor.h"
#include "gui/editors/NColorSelectButton.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

static constexpr NColor red = NColor::FromRGB(255, 0, 0);

class NColorEditorTest : public ControlTest {
protected:
    NColorEditorTest() {
        window.SetClientControl(&editor);
        editor.AddCaptionButtons(window);
        editor.OnNotify.Connect<&Counter::Add>(&changes);
        Show();
    }
    NControl& Find(const NString& name) const {
        return **std::ranges::find(editor.GetChildren(), name, &NControl::GetName);
    }
    NEdit& Text() const { return static_cast<NEdit&>(Find("hex")); }
    void DragSlider(const NString& name, double place) {
        NControl& slider = Find(name);
        Click(slider, {static_cast<int>(place * (slider.GetSize().width - 1)), 5});
    }
    void Type(const NString& text) {
        Text().TakeFocus();
        Text().SetSelection(0, Text().GetText().Length());
        screen.Type(text);
        Pump();
    }
    void PressCaption(int index) {
        NCaptionButton& button = *window.GetCaptionButtons()[index];
        button.OnClick.Post({});
        Pump();
    }

    NColor color = NColor::FromRGB(10, 20, 30, 40);
    NColorEditor& editor = window.Add<NColorEditor>("editor", &color);
    Counter changes;
};

TEST_F(NColorEditorTest, ShowsTheColorInEachOfItsWays) {
    EXPECT_EQ(Text().GetText(), "0A141E28");
    editor.SetColor(red);
    EXPECT_EQ(color, red);
    EXPECT_EQ(Text().GetText(), "FF0000FF");
    EXPECT_EQ(changes.count, 0);

    DragSlider("Green", 1);
    EXPECT_EQ(color, NColor::FromRGB(255, 255, 0));
    DragSlider("Hue", 0.5);
    EXPECT_NEAR(color.ToHSV().hue, 127, 2);
    EXPECT_EQ(color.ToHSV().saturation, 255);
    Click(Find("field"), {0, 0});
    EXPECT_EQ(color, NColor::FromRGB(255, 255, 255));
    Click(*editor.GetChildren()[2], {5, 5});  // the palette begins with the field, grey and red
    EXPECT_EQ(color, red);
    Pump();
    EXPECT_EQ(changes.count, 4);
}

TEST_F(NColorEditorTest, ComesBackFromBlack) {
    editor.SetColor(NColor::FromRGB(255, 0, 128));
    const NColor before = color;
    DragSlider("Value", 0);
    EXPECT_EQ(color, NColor::FromRGB(0, 0, 0));
    DragSlider("Value", 1);
    EXPECT_NEAR(color.blue, before.blue, 3);
    EXPECT_EQ(color.red, before.red);
}

TEST_F(NColorEditorTest, LeavesTheTextAsItIsTyped) {
    Type("00FF0080");
    EXPECT_EQ(color, NColor::FromRGB(0, 255, 0, 128));
    Type("FF0000");
    EXPECT_EQ(color, red);
    EXPECT_EQ(Text().GetText(), "FF0000");
}

TEST_F(NColorEditorTest, PointsInTheComponentsOfTheMode) {
    NControl& field = Find("field");
    editor.SetColor(red);
    Press(field, {127, 0});
    EXPECT_EQ(color.ToHSV().saturation, 127);
    MoveMouse(field, {-50, 400});
    EXPECT_EQ(color, NColor::FromRGB(0, 0, 0));
    Release();

    Click(Find("Saturationlabel"));
    Click(field, {85, 0});   // hue and value
    Click(field, {280, 0});  // saturation
    EXPECT_EQ(color, NColor::FromHSV({85, 255, 255}));
}

TEST_F(NColorEditorTest, CopiesAndPastes) {
    PressCaption(0);
    const NColor copied = std::exchange(color, red);
    PressCaption(1);
    EXPECT_EQ(color, copied);
    NClipboard::SetText("blue");
    PressCaption(1);
    EXPECT_EQ(color, copied);
}

TEST_F(NColorEditorTest, KeepsPresets) {
    NControlPresets presets;
    windows.addPresetButtons = [&](NControl&, NControlPresets found) {
        presets = std::move(found);
        return nullptr;
    };
    editor.AddCaptionButtons(window);
    NXMLItem preset;
    presets.store(preset);
    editor.SetColor(red);
    presets.load(preset);
    EXPECT_EQ(color, NColor::FromRGB(10, 20, 30, 40));
    presets.load(NXMLItem());
    EXPECT_EQ(color, NColor::FromRGB(0, 0, 0));

    NBitmap picture({48, 24});
    NDrawer drawer(picture, window.GetStyle());
    preset.SetAttribute("value", "FF0000");
    presets.draw(preset)->Draw(drawer, picture.GetRect());
    EXPECT_EQ(picture.GetRow(12)[24], red);
}

TEST_F(NColorEditorTest, IsRestoredOnlyWhereADefinitionSaysSo) {
    NXMLItem state;
    editor.SaveState(state);
    EXPECT_EQ(state.GetAttribute("color"), "0A141E28");
    editor.SetColor(red);
    editor.LoadState(state);
    EXPECT_EQ(color, red);
    editor.savesChildrenState = true;
    editor.LoadState(state);
    EXPECT_EQ(color, NColor::FromRGB(10, 20, 30, 40));
}

/** A button whose colour is chosen in a window of its own. */
class NColorSelectButtonTest : public ControlTest {
protected:
    NColorSelectButtonTest() {
        button.LoadFromXML(ParseDefinition(R"(<colorselectbutton color="102030"/>)"));
        button.OnNotify.Connect<&Counter::Add>(&changes);
        window.movesToScreenCenter = false;
        Show();
        Click(button);
    }
    NWindow& GetDialog() const { return *window.GetOwnedWindows()[0]; }

    NColorSelectButton& button = window.Add<NColorSelectButton>("button");
    Counter changes;
};

TEST_F(NColorSelectButtonTest, TriesColorsUntilTheWindowCloses) {
    for (const NModalValue result : {NModalValue::Cancel, NModalValue::Ok}) {
        auto& editor = static_cast<NColorEditor&>(*GetDialog().GetClientControl());
        EXPECT_EQ(editor.GetColor(), NColor::FromRGB(16, 32, 48));
        editor.SetColor(red);
        editor.PostNotify();
        Pump();
        EXPECT_EQ(button.GetColor(), red);
        GetDialog().CloseWindow(result);
        Pump();
        Pump();
        EXPECT_EQ(button.GetColor() == red, result == NModalValue::Ok);
        if (result == NModalValue::Cancel) Click(button);
    }
    EXPECT_EQ(changes.count, 4);
}
