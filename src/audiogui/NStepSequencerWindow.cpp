#include "audiogui/NStepSequencerWindow.h"

#include "core/NFormat.h"
#include "core/NRandom.h"
#include "core/NTranslate.h"
#include "dsp/NSignalGeneratorShapes.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/core/NControlPresets.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NStyle.h"
#include "gui/core/NWindows.h"
#include "gui/editors/NCurvePicture.h"
#include "gui/graphs/NScales.h"
#include "module/NHelpText.h"
#include "xml/NXMLStoreContext.h"

static NString Help(const NString& about) { return NHelpText("NStepSequencerWindow", about); }

NStepSequencerWindow::NStepSequencerWindow(NControl& owner, Source source)
    : NStepSequencerWindow(owner, "StepSequencerEditor", std::move(source), {-1, 1, 0}, true) {}

NStepSequencerWindow::NStepSequencerWindow(NControl& owner, Source source, const Levels& levels)
    : NStepSequencerWindow(owner, "EnvelopeStepSequencerEditor", std::move(source), levels, false) {}

NStepSequencerWindow::NStepSequencerWindow(NControl& owner, NString name, Source source, const Levels& levels,
                                           bool hasShapes)
    : NEditWindow(owner, std::move(name), NTranslate("Step sequencer"), std::move(source)),
      levels_(levels),
      hasShapes_(hasShapes),
      graph_(Add<NGraphEditor>("graph")),
      bars_({.get =
                 [this] {
                     const NStepSequence steps = source_.Read();
                     return std::vector(steps.levels.begin(), steps.levels.begin() + steps.count);
                 },
             .replace = [this](int first, std::span<const float> values) { ReplaceLevels(first, values); },
             .minimum = levels.minimum,
             .maximum = levels.maximum,
             .baseline = levels.baseline}) {
    SetHelp(NHelpText("NStepSequencerWindow"));
    SetSize(GetStyle().Scale(NSize{616, 541}));
    if (hasShapes_) AddBaseButton();
    AddPresets();
    AddCount();
    const NOkCancelButtons buttons(*this);
    if (hasShapes_) {
        AddShapes();
        AddRandomButtons();
    }
    AddGraph();
    Actualise();
}

void NStepSequencerWindow::AddBaseButton() {
    baseButton_ = &AddCaptionButton("StepBaseLowest", NTranslate("Base on 0%"), true);
    baseButton_->help = Help("Base on 0%");
    baseButton_->OnClick.Connect<&NStepSequencerWindow::SetBase>(this);
}

void NStepSequencerWindow::AddPresets() {
    const auto& addPresetButtons = NWindows::Get().addPresetButtons;
    if (!addPresetButtons) return;
    addPresetButtons(*this, {.kind = "NStepSequence",
                             .store = [this](NXMLItem& preset) { StorePreset(NSaveTo(preset)); },
                             .load = [this](NXMLItem preset) { LoadPreset(std::move(preset)); },
                             .hasRandomButton = true});
}

/** Reads or writes the steps, and returns them. Those of a preset may have been made for other levels. */
NStepSequence NStepSequencerWindow::StorePreset(const NXMLStoreContext& context) const {
    NStepSequence steps = source_.Read();
    context.Store("Count", steps.count);
    steps.count = std::clamp(steps.count, count_.minimum, count_.maximum);
    steps.StoreSteps(context, NStepSequence::mostSteps);
    const auto minimum = static_cast<float>(levels_.minimum), maximum = static_cast<float>(levels_.maximum);
    for (float& level : steps.levels) level = std::clamp(level, minimum, maximum);
    return steps;
}

void NStepSequencerWindow::LoadPreset(NXMLItem preset) {
    const NStepSequence loaded = StorePreset(NLoadFrom(preset));
    source_.Edit([&](NStepSequence& steps) { steps = loaded; });
    Actualise();
}

void NStepSequencerWindow::AddCount() {
    auto& form = Add<NContainer>("Steps");
    AddLayout<NLayoutTop>().AddControl(form);
    countSlider_ = &form.AddValueControl(NContainer::ValueControl::Tracker, NTranslate("Number of steps"),
                                         "Count", &count_);
    countSlider_->SetHelp(Help("Number of steps"));
    countSlider_->OnNotify.Connect<&NStepSequencerWindow::SetCount>(this);
}

static NContentDataRef MakePicture(const NSignalShape& shape) {
    return NContentData{
        .customItem = std::make_shared<NCurvePicture>(
            NCurvePicture::Through(shape.samples), NCurvePicture::Options{.size = {32, 26}, .baseline = 0})};
}

/** The flat shape stands above the others, which are in pairs. */
void NStepSequencerWindow::AddShapes() {
    auto& panel = Add<NContainer>("Types");
    panel.SetHelp(Help("Shapes"));
    AddLayout<NLayoutLeft>().AddControl(panel);
    auto& first = panel.AddLayout<NLayoutTop>();
    auto& others = panel.AddLayout<NLayoutGrid>(4);
    const std::span shapes = NGetStepShapes();
    for (int index = 0; index < std::ssize(shapes); ++index) {
        auto& button = panel.Add<NButton>(NFormatText("Type{0}", index), MakePicture(shapes[index]));
        button.isSwitchable = button.isUnswitchable = true;
        button.SetGroupValue(&chosenShape_);
        button.SetOwnValue(index);
        button.minimalClientSize.height = 32;
        if (index == 0) {
            first.AddControl(button);
        } else {
            others.AddControl(button);
        }
    }
}

void NStepSequencerWindow::AddRandomButtons() {
    auto& row = AddLayout<NLayoutTop>();
    const auto add = [&](const NString& name, const NString& caption) -> NButton& {
        auto& button = Add<NButton>(name, NTranslate(caption));
        button.SetHelp(Help(caption));
        row.AddControl(button);
        return button;
    };
    add("RandomValues", "Random values").OnClick.Connect<&NStepSequencerWindow::DrawLevels>(this);
    add("RandomShapes", "Random shapes").OnClick.Connect<&NStepSequencerWindow::DrawShapes>(this);
}

void NStepSequencerWindow::AddGraph() {
    SetClientControl(&graph_);
    graph_.minimalClientSize = {300, 200};
    graph_.SetZoomable(false, false);
    graph_.horizontal.marks = &numbers_;
    graph_.vertical.marks = &percents_;
    graph_.AddGraph(bars_);
    graph_.AddGraph(signal_);
    bars_.isPainted = !hasShapes_;
}

void NStepSequencerWindow::Actualise() {
    const NStepSequence steps = source_.Read();
    count_.Set(steps.count);
    countSlider_->Actualise();
    numbers_ = NIntegerScale(0, steps.count, 1);

    const bool startsAtLowest = hasShapes_ && steps.startsAtLowest;
    percents_ = startsAtLowest ? NPercentScale(0, 100, 20) : NPercentScale(levels_.minimum, levels_.maximum);
    bars_.SetBaseline(startsAtLowest ? levels_.minimum : levels_.baseline);
    if (hasShapes_) {
        baseButton_->state.Set(startsAtLowest);
        std::vector<float> period(8192);
        steps.Render(period);
        signal_.baseline = startsAtLowest ? -1 : 0;
        signal_.SetPeriod(std::move(period));
    }
    Invalidate();
}

void NStepSequencerWindow::ReplaceLevels(int first, std::span<const float> levels) {
    source_.Edit([&](NStepSequence& steps) {
        std::ranges::copy(levels, steps.levels.begin() + first);
        if (chosenShape_ >= 0)
            std::fill_n(steps.shapes.begin() + first, levels.size(), static_cast<std::int8_t>(chosenShape_));
    });
    Actualise();
}

void NStepSequencerWindow::SetCount() {
    source_.Edit([this](NStepSequence& steps) { steps.count = count_.Get(); });
    Actualise();
}

void NStepSequencerWindow::SetBase() {
    source_.Edit([&](NStepSequence& steps) { steps.startsAtLowest = baseButton_->state.Get(); });
    Actualise();
}

void NStepSequencerWindow::DrawLevels() {
    source_.Edit([](NStepSequence& steps) {
        for (int step = 0; step < steps.count; ++step)
            steps.levels[step] = static_cast<float>(NRandomState().DrawSigned());
    });
    Actualise();
}

void NStepSequencerWindow::DrawShapes() {
    const int shapeCount = static_cast<int>(NGetStepShapes().size());
    source_.Edit([&](NStepSequence& steps) {
        for (int step = 0; step < steps.count; ++step)
            steps.shapes[step] = static_cast<std::int8_t>(NRandomState().Draw() % shapeCount);
    });
    Actualise();
}
