#include "audiogui/NSignalGeneratorEditor.h"

#include "audiogui/NAdvancedShapeWindow.h"
#include "audiogui/NEnvelopeWindow.h"
#include "audiogui/NHarmonicsWindow.h"
#include "audiogui/NSignalGeneratorViewer.h"
#include "audiogui/NStepSequencerWindow.h"
#include "core/NFormat.h"
#include "core/NRound.h"
#include "core/NTranslate.h"
#include "dsp/NSignalGeneratorShapes.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NTracker.h"
#include "gui/core/NControlPresets.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NLayoutSwitch.h"
#include "gui/core/NWindows.h"
#include "gui/draw/NEmbeddedMask.h"
#include "gui/editors/NCurvePicture.h"
#include "gui/graphs/NScales.h"
#include "gui/lists/NMenu.h"
#include "module/NHelpText.h"
#include "values/NValueUnits.h"

using Settings = NSignalGeneratorSettings;

static constexpr NString helpClass = "NSignalGeneratorEditor";
static NString Help(const NString& about) { return NHelpText(helpClass, about); }

void NSignalGeneratorEditor::Install(NWindows& windows) {
    using Shape = NValueInUnit<NShapeUnit, NNumberDefaults{.value = 5, .maximum = 15}>;
    windows.makeControl = [](NControl& parent, const NString& element) -> NControl* {
        const bool isMeant = NString::CompareNoCase(element, "signalgeneratoreditor") == 0;
        return isMeant ? &parent.Add<NSignalGeneratorEditor>() : nullptr;
    };
    windows.makeValue = [](const NString& type) -> std::unique_ptr<NValue> {
        if (NString::CompareNoCase(type, "signalgeneratorshape") != 0) return nullptr;
        return std::make_unique<Shape>();
    };
}

NSignalGeneratorEditor::NSignalGeneratorEditor(NControl& parent, NString name, NSignalGenerator* generator,
                                               const Options& options)
    : NControl(parent, std::move(name)),
      own_(generator ? nullptr : std::make_unique<NSignalGenerator>()),
      generator_(generator ? *generator : *own_),
      options_(options),
      source_{generator_, generator_.Lock(), [this](const auto& change) { Edit(change); }},
      sliders_(source_, helpClass, options.kind),
      levelMarks_(NPercentScale(0, 100, 50)),
      phaseMarks_(NIntegerScale(0, 360, 180, u"°")),
      levels_(MakeBars(generator_.magnitudes)),
      phases_(MakeBars(generator_.phases)) {
    SetControlType(NControlType::Panel);
    ClearSize();
    AddPresets();
    AddPageButtons();
    AddShapePage();
    AddHarmonicsPage();
    auto& pages = AddLayout<NLayoutSwitch>();
    for (NControl* page : pages_) pages.AddControl(*page);
    Actualise();
}

NSignalGeneratorEditor::~NSignalGeneratorEditor() = default;

void NSignalGeneratorEditor::AddPresets() {
    const auto& addPresetButtons = NWindows::Get().addPresetButtons;
    if (!addPresetButtons) return;
    presets_ = addPresetButtons(*this, {.kind = "NSignalGenerator",
                                        .store = [this](NXMLItem& preset) { generator_.SaveToXML(preset); },
                                        .load = [this](const NXMLItem& preset) { Load(preset); },
                                        .lastPreset = &generator_.lastPreset,
                                        .hasRandomButton = true});
}

/** Between the two there is a button that leads from one to the other. */
void NSignalGeneratorEditor::AddPageButtons() {
    auto& column = AddLayout<NLayoutLeft>();
    const auto add = [&](const NString& name, NContentData content) -> NButton& {
        auto& button = Add<NButton>(name, std::move(content));
        button.SetHelp(Help(name));
        column.AddControl(button);
        return button;
    };
    const auto addPage = [&](const NString& name, NEmbeddedMask mask, NSignalGeneratorMode mode) {
        NButton& button = add(name, {.image = mask, .maskColor = NStdColor::Text});
        button.isSwitchable = true;
        button.SetGroupValue(&page_);
        button.SetOwnValue(static_cast<int>(mode));
        button.OnClick.Connect<&NSignalGeneratorEditor::SetPage>(this);
    };
    addPage("Shape", NEmbeddedMask::Shape, NSignalGeneratorMode::Normal);
    convertButton_ = &add("Convert", {.image = NStdIcon::Down});
    convertButton_->placement.ratio.height = 0;
    convertButton_->OnClick.Connect<&NSignalGeneratorEditor::ConvertToHarmonics>(this);
    addPage("Harmonics", NEmbeddedMask::Harmonics, NSignalGeneratorMode::Harmonics);
}

void NSignalGeneratorEditor::AddShapePage() {
    auto& page = Add<NContainer>("ModeNormal");
    pages_[0] = &page;
    auto& form = page.Add<NContainer>("Trackers");
    page.AddLayout<NLayoutTop>().AddControl(form);
    AddSliders(form);

    auto& viewer = page.Add<NSignalGeneratorViewer>("Viewer", generator_);
    viewer.SetHelp(Help("Viewer"));
    viewer.setPhase = [this](double phase) {
        source_.Edit([phase](NSignalGenerator& generator) { generator.phase = phase; });
    };
    viewer.OnRightClick.Connect<&NSignalGeneratorEditor::ShowShapeMenu>(this);
    page.SetClientControl(&viewer);
}

/** Most have a window with more beside them. */
void NSignalGeneratorEditor::AddSliders(NContainer& form) {
    form.AddLayout<NLayoutGrid>(options_.isWide ? 6 : 3);
    NControlValue& shape = sliders_.Add(form, "Main shape", generator_.shape,
                                        {.byDefault = 5, .maximum = 15, .unit = NShapeUnit});
    // The names of two shapes need the whole bar.
    if (auto* const tracker = dynamic_cast<NTracker*>(&shape)) tracker->showsNumber = false;
    AddOpener<&NSignalGeneratorEditor::ShowAdvancedSettings>(form, "AdvancedSettings", "Advanced");
    sliders_.Add(form, "Custom shape", generator_.envelopeDepth);
    AddOpener<&NSignalGeneratorEditor::EditCurve>(form, "EditCurve", "Edit");
    sliders_.Add(form, "Step sequencer", generator_.stepDepth);
    AddOpener<&NSignalGeneratorEditor::EditSteps>(form, "EditSteps", "Edit");
    sliders_.Add(form, "Smoothness", generator_.smoothness);
}

template <auto open>
void NSignalGeneratorEditor::AddOpener(NContainer& form, const NString& name, const NString& caption) {
    auto& button = form.Add<NButton>(name, NTranslate(caption));
    button.placement.ratio.width = 0;
    button.minimalClientSize.width = 60;
    button.OnClick.Connect<open>(this);
    form.GetLayouts()[0]->AddControl(button);
}

void NSignalGeneratorEditor::AddHarmonicsPage() {
    auto& page = Add<NContainer>("ModeHarmonics");
    pages_[1] = &page;
    auto& form = page.Add<NContainer>("Count");
    page.AddLayout<NLayoutTop>().AddControl(form);
    AddHarmonicsTools(form);

    auto& graphs = page.AddLayout<NLayoutVertical>();
    graphs.AddControl(AddBars(page, "Magnitudes", levels_, levelMarks_));
    NGraphEditor& phases = AddBars(page, "Phases", phases_, phaseMarks_);
    phases.vertical.toText = [](double turn) {
        return NString::FromInteger(static_cast<int>(NRound(360 * turn))) + u"°";
    };
    graphs.AddControl(phases);
}

void NSignalGeneratorEditor::AddHarmonicsTools(NContainer& form) {
    auto& row = form.AddLayout<NLayoutGrid>(4);
    harmonicCountSlider_ =
        &form.AddValueControl(options_.kind, NTranslate("Count"), "Count", &harmonicCount_);
    harmonicCountSlider_->SetHelp(Help("Count"));
    harmonicCountSlider_->OnNotify.Connect<&NSignalGeneratorEditor::SetHarmonicCount>(this);

    const auto add = [&](const NString& name, NContentDataRef content) -> NButton& {
        auto& button = form.Add<NButton>(name, std::move(content));
        button.placement.ratio.width = 0;
        button.SetHelp(Help(name));
        row.AddControl(button);
        return button;
    };
    add("Generator", NContentData{.image = NStdIcon::Process})
        .OnClick.Connect<&NSignalGeneratorEditor::ShowHarmonicsGenerator>(this);
    add("Randomize", NTranslate("Randomize"))
        .OnClick.Connect<&NSignalGeneratorEditor::RandomizeHarmonics>(this);
}

NBarGraph::Bars NSignalGeneratorEditor::MakeBars(std::array<float, Settings::mostHarmonics>& values) {
    const auto get = [this, &values] {
        const NScopedLock guard(source_.lock);
        return std::vector(values.begin(), values.begin() + generator_.harmonicCount);
    };
    const auto replace = [this, &values](int first, std::span<const float> drawn) {
        source_.Edit([&](NSignalGenerator&) { std::ranges::copy(drawn, values.begin() + first); });
    };
    return {.get = get, .replace = replace};
}

NGraphEditor& NSignalGeneratorEditor::AddBars(NControl& page, const NString& name, NBarGraph& bars,
                                              const NAxisRenderer& marks) {
    auto& graph = page.Add<NGraphEditor>(name);
    graph.SetHelp(Help(name));
    graph.horizontal.marks = &numbers_;
    graph.horizontal.toText = [](double harmonic) {
        return NString::FromInteger(static_cast<int>(harmonic));
    };
    graph.vertical.marks = &marks;
    graph.AddGraph(bars);
    barEditors_.push_back(&graph);
    return graph;
}

// What the user does

void NSignalGeneratorEditor::Edit(const std::function<void()>& change) {
    edit(change);
    generator_.Generate();
    Invalidate();
    PostNotify();
}

/** What its windows have changed before is no longer there to be taken back. */
void NSignalGeneratorEditor::Load(NXMLItem settings) {
    source_.Edit([&](NSignalGenerator& generator) { generator.LoadFromXML(settings); });
    Actualise();
    if (curveWindow_) curveWindow_->KeepChanges();
    if (stepWindow_) stepWindow_->KeepChanges();
}

void NSignalGeneratorEditor::SetPage() {
    source_.Edit(
        [this](NSignalGenerator& generator) { generator.mode = static_cast<NSignalGeneratorMode>(page_); });
    ShowPage();
}

void NSignalGeneratorEditor::ConvertToHarmonics() {
    source_.Edit([](NSignalGenerator& generator) { generator.ConvertShapeToHarmonics(); });
    Actualise();
}

void NSignalGeneratorEditor::SetHarmonicCount() {
    source_.Edit([this](NSignalGenerator& generator) { generator.harmonicCount = harmonicCount_.Get(); });
    Actualise();
}

/** With Control only a little. */
void NSignalGeneratorEditor::RandomizeHarmonics(const NOnClickParams& click) {
    const double amount = click.HoldsAll(NInputState::Control) ? 0.1 : 1;
    source_.Edit([amount](NSignalGenerator& generator) {
        generator.RandomizeHarmonicsGenerator(amount);
        generator.GenerateHarmonics();
    });
    Actualise();
}

// What it shows

void NSignalGeneratorEditor::Actualise() {
    sliders_.Actualise();
    {
        const NScopedLock guard(source_.lock);
        page_ = static_cast<int>(generator_.mode);
        harmonicCount_.Set(generator_.harmonicCount);
    }
    harmonicCountSlider_->Actualise();
    numbers_ = NIntegerScale(0, harmonicCount_.Get(), 1);
    for (NGraphEditor* const graph : barEditors_) graph->SetRange(levels_.GetRange());
    ShowPage();
    if (advancedWindow_) advancedWindow_->Actualise();
    if (curveWindow_) curveWindow_->Actualise();
    if (stepWindow_) stepWindow_->Actualise();
    if (harmonicsWindow_) harmonicsWindow_->Actualise();
    Invalidate();
}

void NSignalGeneratorEditor::ShowPage() {
    for (int page = 0; page < std::ssize(pages_); ++page) pages_[page]->SetVisible(page == page_);
    convertButton_->SetEnabled(page_ == static_cast<int>(NSignalGeneratorMode::Normal));
    UpdateLayout();
}

static std::unique_ptr<NMenuItem> MakeShapeItem(const NSignalShape& shape, std::int64_t index) {
    const auto picture = std::make_shared<NCurvePicture>(
        NCurvePicture::Through(shape.samples, -1), NCurvePicture::Options{.size = {54, 25}, .baseline = 0.5});
    return std::make_unique<NMenuItem>(NContentData{.text = shape.name, .image = picture, .spacing = 8},
                                       index);
}

void NSignalGeneratorEditor::ShowShapeMenu() {
    NMenu menu(this, "SignalTypeMenu");
    menu.SetColumnCount(2);
    const std::span shapes = NGetBasicShapes();
    for (int index = 0; index < std::ssize(shapes); ++index)
        menu.AddItem(MakeShapeItem(shapes[index], index));

    enum { Presets = 100, Randomize };
    if (presets_) {
        menu.AddSeparator();
        menu.AddSeparator();
        menu.AddItem(NTranslate("Presets"), NTranslate("Shows the preset window."), NStdIcon::Process,
                     Presets);
        menu.AddItem(NTranslate("Randomize"), NTranslate("Generates random settings from presets."),
                     NStdIcon::Process, Randomize);
    }
    if (menu.ShowModal() != NModalValue::Ok) return;

    const std::int64_t choice = menu.GetResult();
    if (choice == Presets) return presets_->ShowPresets();
    if (choice == Randomize) return presets_->LoadRandomMix();
    SetShape(static_cast<double>(choice));
}

void NSignalGeneratorEditor::SetShape(double shape) {
    source_.Edit([shape](NSignalGenerator& generator) { generator.shape = shape; });
    sliders_.Actualise();
}

void NSignalGeneratorEditor::EditCurve() {
    curveWindow_ = std::make_unique<NEnvelopeWindow>(
        *this, NString("signalenvelopeeditor"), NTranslate("Edit signal shape"),
        NEnvelopeWindow::Source{generator_.envelope, source_.lock, source_.edit});
    curveWindow_->ShowBeside();
}

void NSignalGeneratorEditor::EditSteps() {
    stepWindow_ = std::make_unique<NStepSequencerWindow>(
        *this, NStepSequencerWindow::Source{generator_.steps, source_.lock, source_.edit});
    stepWindow_->ShowBeside();
}

void NSignalGeneratorEditor::ShowAdvancedSettings() {
    advancedWindow_ = std::make_unique<NAdvancedShapeWindow>(*this, source_);
    advancedWindow_->ShowBeside();
}

void NSignalGeneratorEditor::ShowHarmonicsGenerator() {
    harmonicsWindow_ = std::make_unique<NHarmonicsWindow>(*this, source_);
    harmonicsWindow_->ShowBeside();
}

// Definitions and state

/** The type is the name of a basic shape. */
void NSignalGeneratorEditor::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    const NString* const type = item.FindAttribute("type");
    if (!type) return;
    const std::span shapes = NGetBasicShapes();
    const auto isMeant = [&](const NSignalShape& shape) {
        return NString::CompareNoCase(shape.name, *type) == 0;
    };
    const auto shape = std::ranges::find_if(shapes, isMeant);
    if (shape == shapes.end()) throw NException(NFormatText("\"{0}\" is no type of a signal.", *type));
    SetShape(static_cast<double>(shape - shapes.begin()));
}

bool NSignalGeneratorEditor::SaveState(NXMLItem& item) {
    NControl::SaveState(item);
    generator_.SaveToXML(item.GetOrAddSubItem("value"));
    return true;
}

void NSignalGeneratorEditor::LoadState(const NXMLItem& item) {
    NControl::LoadState(item);
    if (const NXMLItem* const value = item.FindSubItem("value")) Load(*value);
}

NControlDescription NSignalGeneratorEditor::GetDescription() const {
    return {
        .title = "Signal-generator editor",
        .summary =
            "The signal generator is an incredible way to make a shape of your own. Right-click it to "
            "choose one of several predefined shapes from a menu, or use the main shape slider to mix two "
            "neighbouring ones, which gives you an inexhaustible number of shapes. Then you can mix the "
            "signal with anything that you draw as an envelope, and with a fully featured step sequencer. "
            "Smoothing rounds abrupt edges, such as those between steps. Finally, the advanced settings let "
            "you perform more complicated transformations, add harmonics and much more."};
}
