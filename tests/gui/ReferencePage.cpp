#include "tests/gui/ReferencePage.h"

#include "audiogui/NEqualizerEditor.h"
#include "audiogui/NLoudnessDistributionGraph.h"
#include "audiogui/NMeterGroup.h"
#include "core/NLock.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NComboEdit.h"
#include "gui/controls/NKnob.h"
#include "gui/controls/NMultiLineEdit.h"
#include "gui/controls/NPanelGradient.h"
#include "gui/controls/NProgressBar.h"
#include "gui/controls/NRepeaterButton.h"
#include "gui/controls/NSelector.h"
#include "gui/controls/NSwitcher.h"
#include "gui/controls/NTabSet.h"
#include "gui/controls/NTracker.h"
#include "gui/controls/NValueButton.h"
#include "gui/controls/NVector2DEditor.h"
#include "gui/controls/NZoomer.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NPanel.h"
#include "gui/editors/NColorButton.h"
#include "gui/graphs/NLineGraph.h"
#include "gui/graphs/NScales.h"
#include "gui/lists/NListBox.h"
#include "gui/lists/NMenuBar.h"
#include "gui/lists/NScrollBar.h"
#include "gui/lists/NTreeControl.h"
#include "tests/gui/Definition.h"

struct Pose {
    const char* name;
    int state;
};
static constexpr Pose poses[] = {
    {"Normal", NControlState::Enabled},
    {"Under the mouse", NControlState::Enabled | NControlState::Hovered},
    {"Pressed", NControlState::Enabled | NControlState::Hovered | NControlState::Pressed},
    {"Keyboard focus", NControlState::Enabled | NControlState::Focused},
    {"Disabled", 0},
};

/** A control that looks as in a pose, whatever the mouse does. */
template <class Control> class Posing : public Control {
public:
    Posing(NControl& parent, NString name, int state) : Control(parent, std::move(name)), state_(state) {
        this->SetEnabled(state & NControlState::Enabled);
    }

    int GetStateFlags() const override {
        const bool isSwitchedOn = Control::GetStateFlags() & NControlState::Pressed;
        return isSwitchedOn ? state_ | NControlState::Pressed : state_;
    }

private:
    const int state_;
};

/** Adds a title and a control for each pose, made from its definition. */
template <class Control>
static void AddRow(NControl& page, const char* title, const std::string& definition) {
    NLayout& grid = *page.GetLayouts()[0];
    grid.AddControl(page.Add<NStatic>({}, title));
    const NXMLItem item = ParseDefinition(definition);
    for (const Pose& pose : poses) {
        NControl& control = page.Add<Posing<Control>>({}, pose.state);
        control.LoadFromXML(item);
        grid.AddControl(control);
    }
}

struct ButtonWithInfo : NButtonWithInfo {
    ButtonWithInfo(NControl& parent, NString name)
        : NButtonWithInfo(parent, std::move(name), "Support", "Opens a menu of its own.", NStdIcon::Mail) {}
};

struct CheckBoxWithInfo : NCheckBoxWithInfo {
    CheckBoxWithInfo(NControl& parent, NString name)
        : NCheckBoxWithInfo(parent, std::move(name), "Locked", "Points cannot be moved.", true) {}
};

struct RadioButton : NCheckBox {
    RadioButton(NControl& parent, NString name) : NCheckBox(parent, std::move(name)) { group_.Add(*this); }

private:
    NCheckBoxGroup group_;
};

struct KnobWithCaption : NKnob {
    KnobWithCaption(NControl& parent, NString name) : NKnob(parent, std::move(name)) {
        SetCaption("Threshold");
    }
};

struct FourLetters : NSelector {
    FourLetters(NControl& parent, NString name) : NSelector(parent, std::move(name)) {
        for (const char* letter : {"A", "B", "C", "D"}) AddItem(letter);
    }
};

struct DarkHeader : NPanelGradient {
    DarkHeader(NControl& parent, NString name) : NPanelGradient(parent, std::move(name)) {
        top.own = NColor::FromRGB(64, 64, 64);
        bottom.own = NColor::FromRGB(0, 0, 0);
    }
};

static const std::string level =
    R"(<value type="double" min="-60" max="0" value="-18.2" format="{0;.1} dB"/>)";
static const std::string limit =
    R"(<maxvalue type="double" min="-60" max="0" value="-6" format="{0;.1} dB"/>)";
static const std::string choice = R"(<value type="modalvalue" value="cancel"/>)";

static void AddButtons(NControl& page) {
    AddRow<NButton>(page, "Button", R"(<button text="Settings"/>)");
    AddRow<NButton>(page, "Button with icon", R"(<button text="Ok" icon="ok"/>)");
    AddRow<NButton>(page, "Switch, on", R"(<button text="AGC" switchable="1" switched="1"/>)");
    AddRow<NButton>(page, "Button without plate", R"(<button icon="right" showbackground="0"/>)");
    AddRow<ButtonWithInfo>(page, "Button with info", "<button/>");
    AddRow<NButton>(page, "Caption button", R"(<button text="Bypass" controltype="captionbutton"/>)");
    AddRow<NButton>(page, "Caption switch, on",
                    R"(<button text="Link" controltype="captionbutton" switchable="1" switched="1"/>)");
    AddRow<NColorButton>(page, "Colour button", R"(<button color="4E9BE8"/>)");
    AddRow<NCheckBox>(page, "Check box, off", R"(<checkbox text="Link"/>)");
    AddRow<NCheckBox>(page, "Check box, on", R"(<checkbox text="Link" check="1"/>)");
    AddRow<NCheckBox>(page, "Check box, grayed", R"(<checkbox text="Link" check="2"/>)");
    AddRow<RadioButton>(page, "Radio button, off", R"(<checkbox text="Mid"/>)");
    AddRow<RadioButton>(page, "Radio button, on", R"(<checkbox text="Mid" check="1"/>)");
    AddRow<CheckBoxWithInfo>(page, "Check box with info", "<checkbox/>");
}

static void AddValues(NControl& page) {
    AddRow<KnobWithCaption>(page, "Knob", "<knob>" + level + "</knob>");
    AddRow<NRotator>(page, "Rotator", "<rotator>" + level + "</rotator>");
    AddRow<NTracker>(page, "Slider", "<tracker>" + level + "</tracker>");
    AddRow<NTracker>(page, "Slider, range", "<tracker>" + level + limit + "</tracker>");
    AddRow<NValueButton>(page, "Value button", "<valuebutton>" + level + "</valuebutton>");
    AddRow<NSwitcher>(page, "Switcher", "<switcher>" + choice + "</switcher>");
    AddRow<FourLetters>(page, "Selector", "<selector/>");
    AddRow<NVector2DEditor>(page, "Vector", R"(<vector2deditor value="3,-4"/>)");
}

static void AddRanges(NControl& page) {
    AddRow<NProgressBar>(page, "Progress", R"(<progressbar value="42"/>)");
    AddRow<NScrollBar>(page, "Scroll bar", R"(<scrollbar vertical="0" position="40" pagesize="30"/>)");
    AddRow<NZoomer>(page, "Zoomer", R"(<zoomer vertical="0" position="0.2" pagesize="0.5"/>)");
}

static void AddLists(NControl& page) {
    AddRow<NListBox>(page, "List", R"(
        <listbox layoutratioy="0" selected="1"><item text="Vocal, lead"/><item text="Vocal, soft"/><item text="Drum bus"/></listbox>)");
    AddRow<NListBox>(page, "List with checks", R"(
        <listbox layoutratioy="0" itemchecks="1" multiselect="1"><item text="Ratio" check="1"/><item text="Gain" enabled="0"/></listbox>)");
    AddRow<NTreeControl>(page, "Tree", R"(
        <treecontrol layoutratioy="0" minvisiblerows="3"><item text="Default"><item text="Drums" open="0"><item/></item>
        <item text="Vocals" selected="1"/></item></treecontrol>)");
    AddRow<NMenuBar>(page, "Menu bar", R"(<menubar><item text="File"/><item text="Edit"/></menubar>)");
}

static void AddEdits(NControl& page) {
    AddRow<NEdit>(page, "Text field", R"(<edit text="Vocal, lead" selectionstart="0" selectionend="5"/>)");
    AddRow<NComboEdit>(page, "Text field with menu", R"(<comboedit text="Vocal, lead"/>)");
    AddRow<NMultiLineEdit>(page, "Lines", R"(<edit text="Two words&#10;and a line" minclientsizey="36"/>)");
    AddRow<NTabSet>(page, "Tabs",
                    R"(<tabset fitallbuttons="1"><items><item text="A"/><item text="B"/></items></tabset>)");
}

static void AddTexts(NControl& page) {
    AddRow<NStatic>(page, "Text", R"(<static text="Threshold"/>)");
    AddRow<NStatic>(page, "Text with icon", R"(<static text="Threshold" icon="notice" font="bold"/>)");
    AddRow<DarkHeader>(page, "Gradient", R"(<static text="Analysis" sizey="30"/>)");
}

static void AddCaptions(NControl& page) {
    static constexpr std::pair<const char*, const char*> panels[] = {
        {"Panel, small", "small"}, {"Panel, normal", "normal"}, {"Panel, large", "large"}};
    for (const auto& [title, size] : panels) {
        const std::string type = std::string(R"(captiontype=")") + size + '"';
        AddRow<NPanel>(page, title,
                       R"(<panel caption="Dynamics" help="Sets the times." collapsable="1" )" + type + "/>");
    }
}

/** Meters that have just measured something. */
struct Measurements {
    Measurements() {
        constexpr double sampleRate = 48000;
        constexpr int moment = 9600;
        for (NLevelMeter* meter : {&reduction, &output}) {
            meter->SetSampleRate(sampleRate);
            for (const double amplitude : {0.58, 0.44}) {
                meter->Feed(0, amplitude, moment);
                meter->Feed(1, 0.9 * amplitude, moment);
            }
        }
        loudness.SetFormat(1, sampleRate);
        loudness.isWeighted = false;
        for (const float amplitude : {0.14F, 0.1F}) {
            const std::vector<float> square(150000, amplitude);
            const float* const channel = square.data();
            loudness.Feed(&channel, static_cast<int>(square.size()));
        }
    }

    NLevelMeter reduction, output;
    NLoudnessMeter loudness;
};

class Meters : private Measurements, public NMeterGroup {
public:
    Meters(NControl& parent, NString name)
        : NMeterGroup(parent, std::move(name), reduction, output, loudness) {
        SetChannelCount(2);
        minimalClientSize = {0, 364};  // as in the editor
        Actualise();
    }
};

/** The levels of a song. */
class Levels : public NGraphEditor {
public:
    Levels(NControl& parent, NString name) : NGraphEditor(parent, std::move(name)) {
        minimalClientSize = {0, 340};
        vertical.marks = &decibels_;
        for (int i = 0; i < NLoudnessDistribution::levelCount; ++i) {
            const double distance = (i - 43) / 13.0;
            graph_.curve.heights[i] = std::exp(-distance * distance);
        }
        graph_.curve.range = {-28, -6};
        graph_.showsRange = true;
        AddGraph(threshold_);
        AddGraph(graph_);
    }

private:
    const NAxisRenderer decibels_ = NDecibelScale(-60, 0, 10);
    double place_ = 0.7;
    NLineGraph threshold_{NAxis::Y,
                          NStdColor::Green,
                          {[this] { return place_; }, [this](double place) { place_ = place; },
                           [this] { return NFormatGain(60 * place_ - 60); }}};
    NLoudnessDistributionGraph graph_;
};

/** Four bands that are on, with dynamic gains, between two cuts. */
class Equalizer : public NEqualizerEditor {
public:
    Equalizer(NControl& parent, NString name)
        : NEqualizerEditor(parent, std::move(name), {equalizer_, lock_}) {
        using NAudioFilters::FilterType;
        minimalClientSize = {0, 400};
        equalizer_.bands[0] = {.x = 1.97, .type = FilterType::HighPass};
        equalizer_.bands[1] = {.x = 2.4, .y = -5, .dynamicGain = -12};
        equalizer_.bands[3] = {.x = 3.46, .y = 7.4, .dynamicGain = 12};
        equalizer_.bands[5] = {.x = 3.92, .y = -4, .type = FilterType::HighShelf};
        equalizer_.lowCut = {1.6};
        equalizer_.highCut = {4.2};
        Points().hasDynamicGains = true;
    }

private:
    NEqualizer equalizer_;
    NLock lock_;
};

static void AddGraphs(NControl& page) {
    AddRow<Meters>(page, "Meters", "<meters/>");
    AddRow<Levels>(page, "Graph", "<graph/>");
    AddRow<Equalizer>(page, "Equalizer", "<equalizer/>");
}

std::unique_ptr<NWindow> MakeReferencePage() {
    auto page = std::make_unique<NWindow>(nullptr, NString("ReferencePage"), NString("Controls"));
    page->savesStateFile = page->fitsOnScreen = false;
    auto& grid = page->AddLayout<NLayoutGrid>(1 + static_cast<int>(std::size(poses)));
    grid.SkipCells(1);
    for (const Pose& pose : poses) grid.AddControl(page->Add<NStatic>({}, pose.name));
    AddButtons(*page);
    AddValues(*page);
    AddRanges(*page);
    AddLists(*page);
    AddEdits(*page);
    AddTexts(*page);
    AddCaptions(*page);
    AddGraphs(*page);
    return page;
}
