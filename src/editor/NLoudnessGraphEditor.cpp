#include "editor/NLoudnessGraphEditor.h"

#include "core/NFormat.h"
#include "core/NLock.h"
#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/graphs/NScales.h"
#include "module/NHelpText.h"

static constexpr double lowestDb = NLoudnessDistribution::lowestLevel;

/** The parameter is the square root of an amplitude. */
static NLineGraph::Value MakeThreshold(NBrevane& compressor) {
    const auto getPlace = [&compressor] {
        return 1 - 40 * std::log10(compressor[NBrevane::Threshold].Get()) / lowestDb;
    };
    const auto setPlace = [&compressor](double place) {
        compressor.EditParameter(NBrevane::Threshold, std::pow(10, lowestDb * (1 - place) / 40));
    };
    const auto getText = [&compressor] { return compressor[NBrevane::Threshold].ToText(); };
    return {getPlace, setPlace, getText,
            [&compressor](bool isHeld) { compressor.TouchParameter(NBrevane::Threshold, isHeld); }};
}

static NLineGraph::Value MakeRangeHeight(NBrevane& compressor) {
    NLoudnessDistributionProcessor& levels = compressor.LevelAnalysis();
    double& height = levels.rangeHeight;
    const auto setHeight = [&levels, &height](double place) {
        const NScopedLock guard(levels.lock);
        height = place;
    };
    return {[&height] { return height; }, setHeight, [&height] { return NFormatPercentage(height); }};
}

NLoudnessGraphEditor::NLoudnessGraphEditor(NControl& parent, NString name, NBrevane& compressor)
    : NGraphEditor(parent, std::move(name)),
      compressor_(compressor),
      decibels_(NDecibelScale(lowestDb, 0, 10)),
      threshold_(NAxis::Y, NStdColor::Green, MakeThreshold(compressor)),
      rangeHeight_(NAxis::X, NStdColor::Red, MakeRangeHeight(compressor)),
      enabledButton_(Add<NButton>("Enabled", NTranslate("Enabled"))),
      settingsButton_(Add<NButton>("Settings", NTranslate("Settings"))) {
    minimalClientSize = {200, 200};
    SetHelp(NHelpText("NLoudnessGraphEditor"));
    horizontal.labelDistance = 120;
    vertical.marks = &decibels_;
    vertical.toText = [](double db) { return NFormatText("{0.1} dB", db); };
    SetRange(distributions_[0].GetRange());

    AddGraph(threshold_);
    AddGraph(rangeHeight_);
    static constexpr NStdColor colors[] = {NStdColor::Shape, NStdColor::Red, NStdColor::Green,
                                           NStdColor::Blue};
    for (std::size_t index = 0; index < distributions_.size(); ++index) {
        distributions_[index].color = colors[index];
        AddGraph(distributions_[index]);
    }

    auto& buttons = AddLayout<NLayoutTop>();
    for (NButton* button : {&enabledButton_, &settingsButton_}) buttons.AddControl(*button);
    enabledButton_.isSwitchable = true;
    enabledButton_.savesState = false;  // that is the plug-in's
    enabledButton_.OnClick.Connect<&NLoudnessGraphEditor::OnEnabledClicked>(this);
    enabledButton_.SetHelp(NHelpText("NLoudnessGraphEditor", "Enabled"));
    settingsButton_.SetHelp(NHelpText("NLoudnessGraphEditor", "Settings"));

    constexpr int refreshMs = 250;
    Refresh();
    StartTimer(refreshMs);
}

void NLoudnessGraphEditor::Refresh() {
    {
        const NScopedLock guard(compressor_.LevelAnalysis().lock);
        const Shown present = GetPresent();
        if (shown_ == present) return;
        shown_ = present;
        ComputeCurves();
    }
    enabledButton_.SetSwitched(shown_->isEnabled);
    Invalidate();
}

NLoudnessGraphEditor::Shown NLoudnessGraphEditor::GetPresent() const {
    const NLoudnessDistributionProcessor& levels = compressor_.LevelAnalysis();
    Shown present{
        levels.isEnabled, levels.primary, levels.rangeHeight, compressor_[NBrevane::Threshold].Get(), {}, {}};
    std::ranges::transform(levels.analyses, present.changeCounts.begin(),
                           &NLoudnessDistribution::ChangeCount);
    std::ranges::transform(levels.analyses, present.areLogarithmic.begin(),
                           &NLoudnessDistribution::isLogarithmic);
    return present;
}

void NLoudnessGraphEditor::ComputeCurves() {
    const NLoudnessDistributionProcessor& levels = compressor_.LevelAnalysis();
    for (int index = 0; NLoudnessDistributionGraph & graph : distributions_) {
        graph.showsRange = index == levels.primary;
        graph.opacity = graph.showsRange ? 1 : 0.1;
        graph.curve = levels.analyses[index].ComputeCurve(levels.rangeHeight);
        ++index;
    }
}

void NLoudnessGraphEditor::OnEnabledClicked() {
    compressor_.EditLevelAnalysis([this](auto& record) { record.Switch(enabledButton_.IsSwitched()); });
    Refresh();
}
