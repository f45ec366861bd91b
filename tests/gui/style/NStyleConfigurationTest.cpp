#include "gui/controls/NControlValue.h"
#include "gui/core/NControlPresets.h"
#include "gui/dialogs/NFileDialog.h"
#include "gui/editors/NColorSelectButton.h"
#include "gui/lists/NListBox.h"
#include "gui/style/NTexturedStyle.h"
#include "tests/gui/dialogs/DialogTest.h"

/** A style that the user sets up, in a folder of its own. */
class NStyleConfigurationTest : public DialogTest {
protected:
    NStyleConfigurationTest() {
        for (const char* const name : {"Default.nrf", "Silver.nrf"})
            std::filesystem::copy(SKIN "/NTexturedStyles/Silver.nrf", folder / name);
        folder.Write("Broken.nrf", "no style");
        style.stylesFolder = folder.Path();
        style.LoadConfiguration(NXMLItem());
        style.Initialize();
        window.SetStyle(&style);
        windows.addPresetButtons = [this](NControl&, NControlPresets found) {
            presets = std::move(found);
            return nullptr;
        };
        Start([this] { hasChanged = style.ShowConfigurationWindow(&window); });
    }
    ~NStyleConfigurationTest() override { window.SetStyle(nullptr); }

    NXMLItem GetConfiguration() const {
        NXMLItem configuration;
        style.SaveConfiguration(configuration);
        return configuration;
    }
    void ChooseColor(NColor color) {
        auto& button = Find<NColorSelectButton>(GetDialog(), "maincoloreditor3");
        button.SetColor(color);
        button.PostNotify();
        Pump();
    }
    /** The first one is damaged. */
    void ChooseStyle(int key) {
        Find(GetDialog(), "styles").TakeFocus();
        TypeKey(key);
    }
    void Close(const NString& button) {
        Find<NButton>(GetDialog(), button).Press({});
        Pump();
        Pump();
        EXPECT_FALSE(IsRunning());
    }

    NTexturedStyle style;
    NControlPresets presets;
    bool hasChanged = false;
};

static constexpr NColor red = NColor::FromRGB(255, 0, 0);

TEST_F(NStyleConfigurationTest, CancelRestoresStyleColorsAndSize) {
    const NXMLItem before = GetConfiguration();
    ChooseStyle(NKey::End);
    ChooseColor(red);
    auto& width = Find<NControlValue>(GetDialog(), "resizex");
    width.TakeFocus();
    TypeKey(NKey::End);
    EXPECT_EQ(style.ScaleX(100), 200);
    const NXMLItem changed = GetConfiguration();
    EXPECT_EQ(changed.GetAttribute("Style"), "Silver");
    EXPECT_EQ(changed.GetAttribute("maincolor3"), "FF0000FF");

    Close("cancelbutton");
    EXPECT_EQ(GetConfiguration(), before);
    EXPECT_EQ(style.ScaleX(100), 100);
    EXPECT_TRUE(hasChanged);
}

TEST_F(NStyleConfigurationTest, EscapeCancelsToo) {
    const NXMLItem before = GetConfiguration();
    ChooseColor(red);
    TypeKey(NKey::Escape);
    EXPECT_FALSE(IsRunning());
    EXPECT_EQ(GetConfiguration(), before);
}

TEST_F(NStyleConfigurationTest, OkKeepsWhatWasChanged) {
    Close("okbutton");
    EXPECT_FALSE(hasChanged);
    Start([this] { hasChanged = style.ShowConfigurationWindow(&window); });
    ChooseColor(red);
    Close("okbutton");
    EXPECT_TRUE(hasChanged);
    EXPECT_EQ(style.mainColors[3], red);
}

TEST_F(NStyleConfigurationTest, TakesANewSizeWhenTheMouseLetsGo) {
    auto& height = Find<NControlValue>(GetDialog(), "resizey");
    const NPoint place = height.GetScreenOrigin() + NPoint{60, 5};
    screen.MoveMouse(place);
    screen.Press();
    Pump();
    EXPECT_NE(height.GetValue()->GetText(), "100.0%");
    EXPECT_EQ(style.ScaleY(100), 100);
    screen.Release();
    Pump();
    EXPECT_NE(style.ScaleY(100), 100);
    Close("okbutton");
}

TEST_F(NStyleConfigurationTest, KeepsTheStyleWhenAnotherIsDamaged) {
    const NXMLItem before = GetConfiguration();
    ChooseStyle(NKey::Home);
    EXPECT_EQ(GetDialog().GetCaption(), "Error");
    TypeKey(NKey::Enter);
    Pump();
    EXPECT_EQ(GetConfiguration(), before);
    EXPECT_EQ(Find<NListBox>(GetDialog(), "styles").GetFocusedIndex(), 1);
    Close("okbutton");
}

TEST_F(NStyleConfigurationTest, PresetsHoldAnyOfTheColors) {
    const auto before = style.mainColors;
    NXMLItem preset;
    presets.store(preset);
    EXPECT_EQ(preset.GetAttribute("value2"), before[2].ToString());
    NXMLItem onlyFirst;
    onlyFirst.SetAttribute("value0", "FF0000");
    presets.load(onlyFirst);
    EXPECT_EQ(style.mainColors[0], red);
    EXPECT_EQ(style.mainColors[1], before[1]);
    presets.load(preset);
    EXPECT_EQ(style.mainColors, before);
    Close("okbutton");
}

TEST_F(NStyleConfigurationTest, KeepsDefinitionsInFiles) {
    Close("okbutton");
    Start([this] { style.NBaseStyle::ShowConfigurationWindow(&window); });
    const auto press = [this](const NString& button) {
        Find<NButton>(GetDialog(), button).Press({});
        Pump();
        Pump();
    };
    const auto choose = [&](const NString& button, const NString& file) {
        press(button);
        auto& dialog = dynamic_cast<NFileDialog&>(GetDialog());
        dialog.SetPath(folder.Path());
        dialog.SetFileName(file);
        press("okbutton");
    };
    const NColor before = style.mainColors[3];
    ChooseColor(red);
    choose("savedef", "Silver.nrf");
    GetDialog().CloseWindow(NModalValue::Yes);  // the file may be replaced
    Pump();
    Pump();
    choose("loaddef", "Default.nrf");
    EXPECT_EQ(style.mainColors[3], before);
    choose("loaddef", "Silver.nrf");
    EXPECT_EQ(style.mainColors[3], red);
    choose("loaddef", "Broken.nrf");
    EXPECT_EQ(GetDialog().GetCaption(), "Error");
    TypeKey(NKey::Enter);
    EXPECT_EQ(style.mainColors[3], red);
    Close("cancelbutton");
    EXPECT_EQ(style.mainColors[3], before);
}
