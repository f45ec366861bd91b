#include "gui/controls/NButton.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NEdit.h"
#include "gui/controls/NKnob.h"
#include "gui/controls/NRotator.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NTracker.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NPanel.h"
#include "gui/draw/NContrast.h"
#include "gui/help/NHelpPage.h"
#include "gui/style/NTexturedStyle.h"
#include "module/ModuleEntry.h"
#include "tests/Texts.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/gui/style/SkinTest.h"

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

/** The skin in a window. */
class NTexturedStyleTest : public ControlTest {
protected:
    NTexturedStyleTest() {
        Initialize();
        window.SetStyle(&style);
    }
    ~NTexturedStyleTest() override { window.SetStyle(nullptr); }

    void Initialize() {
        NMemoryStream stream;
        skin.Save(stream);
        stream.Seek(0);
        style.LoadResources(stream);
        style.Initialize();
    }

    NResourcePackage skin = LoadSkin();
    NXMLItem& definition = skin.definition;
    NTexturedStyle style;
};

TEST_F(NTexturedStyleTest, ReadsDefinitionsThatSayLittle) {
    definition.attributes.Clear();
    definition.SetAttribute("iconcolor", "FF8000");
    for (const char* name : {"defaultcontrolsizes", "minimalcontrolsizes"})
        definition.GetOrAddSubItem(NString::Borrow(name)).attributes.Clear();
    for (const char* name : {"contentrendering", "radiobutton", "rotator", "knob"})
        definition.DeleteSubItemsNamed(NString::Borrow(name));
    definition.GetOrAddSubItem("defaultcontrolsizes").SetAttribute("knobx", 70);
    Initialize();

    for (const NColor color : style.mainColors) EXPECT_EQ(color, NColor::FromRGB(255, 255, 255));
    EXPECT_EQ(style.iconColor, NColor::FromRGB(255, 128, 0));
    EXPECT_EQ(style.GetMetric(NStdMetric::DefaultTreeItemHeight), 0);
    EXPECT_EQ(style.GetDefaultSize(window.Add<NStatic>()), NSize(12, 12));
    EXPECT_EQ(style.GetTextShadowAlpha(window), 100);
    auto& knob = window.Add<NKnob>();
    EXPECT_EQ(style.GetDefaultSize(knob).width, 70);
    knob.SetCaption("Threshold");
    EXPECT_GE(knob.GetContentSize().height, 2 * style.GetFont(NStdFont::Normal).GetLineHeight())
        << "the dial is gone, but name and value are not";
}

TEST_F(NTexturedStyleTest, NamesWhatAPackageLacksAndDrawsOn) {
    const int width = style.GetFont(NStdFont::Normal).GetTextWidth("Threshold");
    NXMLItem& resources = definition.GetOrAddSubItem("resources");
    resources.DeleteSubItem(*resources.FindSubItemWithAttribute("resource", "id", "cursorhollow"));
    EXPECT_EQ(MessageOf([&] { Initialize(); }), "Cannot find the requested resource (cursorhollow).");
    EXPECT_EQ(style.GetFont(NStdFont::Normal).GetTextWidth("Threshold"), width);
}

TEST_F(NTexturedStyleTest, ScalesImages) {
    struct Case {
        const char* scales;
        double x, y;
        NSize icon;
    };
    for (const auto& [scales, x, y, icon] : {
             Case{"", 1.5, 1.5, {24, 24}},
             Case{"", 1, 1.5, {16, 16}},  // the smaller factor counts
             Case{"100 150 200", 1.6, 1.8, {26, 26}},
             Case{"200 150 100", 1.4, 2, {22, 22}},
             Case{"", 0, -3, {16, 16}},
         }) {
        SCOPED_TRACE(::testing::Message() << scales << ": " << x << ", " << y);
        definition.SetAttribute("scales", NString::Copy(scales));
        definition.SetAttribute("ResizeX", x);
        definition.SetAttribute("ResizeY", y);
        Initialize();
        EXPECT_EQ(style.GetIcon(NStdIcon::Left).GetSize(), icon);
    }
}

TEST_F(NTexturedStyleTest, InstalledFontsAreAsLargeAsTheOneInThePackage) {
    definition.SetAttribute("ResizeX", 2);
    definition.SetAttribute("ResizeY", 2);
    Initialize();
    const auto measure = [this] {
        const NFont& font = style.GetFont(NStdFont::Large1);
        return NSize{font.GetTextWidth("Threshold"), font.GetLineHeight()};
    };
    const NSize size = measure();
    definition.GetOrAddSubItem("fonts").GetOrAddSubItem("large1").AddSubItem("face").SetAttribute(
        "name", "Roboto Medium");
    Initialize();
    EXPECT_EQ(measure(), size);
}

TEST_F(NTexturedStyleTest, ShowsTheNearestStateThatIsDefined) {
    NStyleBitmaps part;
    part.Load(ParseDefinition(R"(<part clickedalpha="127" disabledalpha="127" color="FF0000">
                                     <normal color="" op="" fill="" Gradient="0"/>
                                     <focused color="00FF00" Gradient="0"/>
                                 </part>)"),
              style);
    struct Case {
        int state;
        int red, green;
    };
    constexpr int enabled = NControlState::Enabled;
    for (const auto& [state, red, green] : {
             Case{enabled, 255, 0},
             Case{enabled | NControlState::Hovered, 255, 0},
             Case{enabled | NControlState::Focused, 0, 255},
             Case{enabled | NControlState::Focused | NControlState::Pressed, 0, 127},
             Case{enabled | NControlState::Pressed, 127, 0},
             Case{NControlState::Focused, 127, 0},
         }) {
        SCOPED_TRACE(state);
        NBitmap bitmap({3, 3});
        NDrawer drawer(bitmap);
        drawer.SetState(state);
        part.Paint(drawer, bitmap.GetRect());
        EXPECT_NEAR(bitmap.GetRow(1)[1].red, red, 1);
        EXPECT_NEAR(bitmap.GetRow(1)[1].green, green, 1);
    }
}

/** How many pixels are clearly yellow. */
static int CountAmber(const NControl& control) {
    return static_cast<int>(std::ranges::count_if(
        control.GetPicture().GetPixels(), [](NColor color) { return color.red > 2 * color.blue + 40; }));
}

TEST_F(NTexturedStyleTest, MainColorTurnsBarsAndTicks) {
    NControl& bar = window.Add<NTracker>();
    bar.LoadFromXML(
        ParseDefinition(R"(<tracker><value type="double" min="0" max="1" value="0.5"/></tracker>)"));
    NControl& tick = window.Add<NCheckBox>({}, "On");
    tick.LoadFromXML(ParseDefinition(R"(<checkbox check="1"/>)"));
    NLayout& layout = window.AddLayout<NLayoutTop>();
    layout.AddControl(bar);
    layout.AddControl(tick);
    Show();
    EXPECT_GT(CountAmber(bar), 100);
    EXPECT_GT(CountAmber(tick), 10);

    style.mainColors[3] = NColor::FromRGB(120, 120, 120);  // without a hue
    style.ApplyMainColors();
    Pump();
    EXPECT_EQ(CountAmber(bar), 0);
    EXPECT_EQ(CountAmber(tick), 0);
}

/** The colour that lies under most of it. */
static NColor GetGround(const NControl& control) {
    const NBitmap picture = control.GetPicture();
    return picture.GetRow(picture.GetHeight() / 2)[picture.GetWidth() / 4];
}

TEST_F(NTexturedStyleTest, TextsCanBeReadOnTheirGrounds) {
    auto& button = window.Add<NButton>();
    auto& lit = window.Add<NButton>();
    lit.SetSwitched(true);
    auto& field = window.Add<NEdit>();
    NLayout& layout = window.AddLayout<NLayoutTop>();
    for (NControl* control : std::initializer_list<NControl*>{&button, &lit, &field})
        layout.AddControl(*control);
    Show();

    const NColor text = style.GetColor(NStdColor::Text, nullptr, NControlState::Enabled);
    const NColor shape = style.GetColor(NStdColor::Shape, nullptr, NControlState::Enabled);
    const NColor ground = window.GetPicture().GetRow(window.GetSize().height - 2)[window.GetSize().width / 2];
    const struct {
        const char* what;
        NColor text;
        NColor ground;
    } cases[] = {
        {"labels", text, ground},
        {"names of knobs", shape, ground},
        {"buttons", text, GetGround(button)},
        {"switches that are on", text, GetGround(lit)},
        {"fields", text, GetGround(field)},
        {"scales of graphs", NColor::Mix(GetGround(field), shape, 166), GetGround(field)},
        {"the selected slot", text, NColor::Mix(ground, shape, 90)},
    };
    for (const auto& [what, color, under] : cases) EXPECT_GE(NContrast(color, under), 4.5) << what;
}

TEST_F(NTexturedStyleTest, ValuesCanBeSeenInEveryColor) {
    auto& knob = window.Add<NRotator>();
    auto& tick = window.Add<NCheckBox>();
    tick.SetState(NCheckBoxState::On);
    NLayout& layout = window.AddLayout<NLayoutTop>();
    layout.AddControl(knob);
    layout.AddControl(tick);
    Show();
    const NColor ground = knob.GetPicture().GetRow(0)[0];
    for (const char* color : {"E3B312FF", "0000FFFF", "FF0000FF", "800080FF", "000000FF"}) {
        const NColor chosen = NColor::FromString(NString::Copy(color));
        style.mainColors[3] = chosen;
        style.ApplyMainColors();
        Pump();
        EXPECT_EQ(style.mainColors[3], chosen);
        for (const NControl* control : std::initializer_list<NControl*>{&knob, &tick}) {
            double best = 1;
            for (const NColor pixel : control->GetPicture().GetPixels())
                best = std::max(best, NContrast(pixel, ground));
            EXPECT_GE(best, 3) << color;
        }
    }
}

TEST_F(NTexturedStyleTest, SignalsAreAsBrightAsTheTextsBesideThem) {
    NXMLItem& colors = definition.GetOrAddSubItem("colors");
    colors.SetAttribute("text", "FFFFFF");
    colors.SetAttribute("red", "C80000");
    colors.SetAttribute("disabledalpha", 0.5);
    Initialize();
    EXPECT_EQ(style.GetColor(NStdColor::Red, nullptr, 0), NColor::FromRGB(200, 0, 0));
    EXPECT_EQ(style.GetColor(NStdColor::Red, &window, NControlState::Enabled).red, 85 + 133);
    EXPECT_EQ(style.GetColor(NStdColor::Text, &window, 0), NColor::FromRGB(255, 255, 255, 127));

    window.isInverted = true;
    EXPECT_EQ(style.GetColor(NStdColor::Text, &window, NControlState::Enabled), NColor::FromRGB(0, 0, 0));
    EXPECT_EQ(style.GetColor(NStdColor::Red, &window, NControlState::Enabled).red, 133);
}

TEST_F(NTexturedStyleTest, ChoosesAmongInstalledStyles) {
    style.stylesFolder = folder.Path();
    const auto choose = [this](const char* name) {
        NXMLItem configuration;
        configuration.SetAttribute("Style", NString::Copy(name));
        style.LoadConfiguration(configuration);
        style.SaveConfiguration(configuration);
        return configuration.GetAttribute("Style");
    };
    EXPECT_EQ(MessageOf([&] { choose("Silver"); }),
              "No styles are available. Please reinstall the software.");
    const auto install = [this](const char* name) {
        std::filesystem::copy(SKIN "/NTexturedStyles/Silver.nrf", folder / name);
    };
    install("Gold.nrf");
    EXPECT_EQ(choose("Default"), "Gold");
    install("Silver.nrf");
    install("Gold 2.nrf");
    EXPECT_EQ(choose("gold"), "Gold");
    EXPECT_EQ(choose("Gold 2"), "Gold 2");
    EXPECT_EQ(choose("Default"), "Silver");
    install("Default.nrf");
    EXPECT_EQ(choose("Bronze"), "Default");
}

TEST_F(NTexturedStyleTest, KeepsWhatTheUserHasSetUp) {
    style.stylesFolder = SKIN "/NTexturedStyles";
    NXMLItem configuration;
    style.SaveConfiguration(configuration);
    const NXMLItem before = configuration;

    configuration.SetAttribute("maincolor0", "FF000080");
    configuration.SetAttribute("ResizeX", 1.25);
    style.LoadConfiguration(configuration);
    style.Initialize();
    EXPECT_EQ(style.mainColors[0], NColor::FromRGB(255, 0, 0, 128));
    EXPECT_EQ(style.ScaleX(100), 125);

    style.LoadConfiguration(before);
    style.Initialize();
    NXMLItem after;
    style.SaveConfiguration(after);
    after.SetAttribute("Style", before.GetAttribute("Style"));
    EXPECT_EQ(after, before);
}

// Captions.

class NCaptionInstanceTest : public NTexturedStyleTest {
protected:
    NCaptionInstanceTest() {
        panel.SetCaption("Dynamics", NCaptionType::Small);
        panel.minimalClientSize = {300, 50};
        window.SetClientControl(&panel);
    }

    NButton& GetMirror(int index) {
        return *style.GetMirrorCaptionButton(panel, *panel.GetCaptionButtons()[index]);
    }

    NPanel& panel = window.Add<NPanel>("panel");
};

TEST_F(NCaptionInstanceTest, LinesButtonsUp) {
    for (const char* name : {"A", "B", "C"})
        panel.AddCaptionButton(NString::Borrow(name), NString::Borrow(name));
    panel.GetCaptionButtons()[1]->hasGapAfter = true;
    Show();

    const auto getDistance = [&](int index) {
        const int right = GetMirror(index).GetWindowOrigin().x + GetMirror(index).GetSize().width;
        return GetMirror(index + 1).GetWindowOrigin().x - right;
    };
    const int gap = style.GetMetric(NStdMetric::DefaultLayoutSpace);
    EXPECT_EQ(getDistance(0), gap);
    EXPECT_EQ(getDistance(1), gap + 8);
}

TEST_F(NCaptionInstanceTest, HandsClicksOn) {
    bool isOn = false;
    Counter clicks;
    NCaptionButton& button = panel.AddCaptionButton("link", "Link", true, &isOn);
    button.OnClick.Connect<&Counter::Add>(&clicks);
    Show();
    Click(GetMirror(0));
    EXPECT_TRUE(isOn);
    EXPECT_EQ(clicks.count, 1);

    button.SetEnabled(false);
    Click(GetMirror(0));
    EXPECT_EQ(clicks.count, 1);
}

TEST_F(NCaptionInstanceTest, AnswersBothMouseButtons) {
    bool isOn = false;
    Counter clicks;
    panel.AddCaptionButton("settings", "Settings").OnClick.Connect<&Counter::Add>(&clicks);
    panel.AddCaptionButton("link", "Link", true, &isOn).OnClick.Connect<&Counter::Add>(&clicks);
    Show();
    for (const int button : {NMouseButton::Left, NMouseButton::Right}) Click(GetMirror(0), {8, 8}, button);
    EXPECT_EQ(clicks.count, 2);
    Click(GetMirror(1), {8, 8}, NMouseButton::Right);
    EXPECT_FALSE(isOn);
    EXPECT_EQ(clicks.count, 2);
}

TEST_F(NCaptionInstanceTest, ShowsAnotherCaptionWhileItIsOn) {
    NCaptionButton& button = panel.AddCaptionButton("link", "Link", true, true);
    button.switchedCaption = "Linked";
    Show();
    for (const bool hasSwitchedCaption : {true, false}) {
        button.hasSwitchedCaption = hasSwitchedCaption;
        panel.UpdateLayout();
        EXPECT_EQ(GetMirror(0).GetContent()->GetText(),
                  NString::Borrow(hasSwitchedCaption ? "Linked" : "Link"));
    }
}

TEST_F(NCaptionInstanceTest, ExplainsWhatItHeads) {
    panel.AddCaptionButton("link", "Link").help = "Couples them.";
    Show();
    NControl& caption = window.FindControlAt(panel.GetWindowOrigin() + NPoint{30, 5});
    EXPECT_EQ(&NHelpPage(caption).GetControl(), &panel);
}

TEST_F(NCaptionInstanceTest, GoesWithTheCaption) {
    panel.AddCaptionButton("link", "Link");
    Show();
    EXPECT_TRUE(GetMirror(0).IsShownRecursive());
    panel.SetCaptionType(NCaptionType::None);
    EXPECT_FALSE(GetMirror(0).IsShownRecursive());
    panel.ClearCaptionButtons();  // their mirrors, too
    panel.SetCaptionType(NCaptionType::Normal);
    Pump();
}
