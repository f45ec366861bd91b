#include "editor/NLoudnessGraphEditor.h"

#include "core/NFormat.h"
#include "core/NLock.h"
#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/graphs/NScales.h"

static constexpr double lowestDb = NLoudnessDistribution::lowestLevel;

static constexpr const char* help =
    "<name>Level distribution graph</name> displays the input level behaviour and can provide even automatic "
    "compressor parameter configuration.<p>The editor contains several graphs and a vertical line. Each "
    "graph "
    "shows a statistical level distribution. Vertical axis contain input level, which can be measured in "
    "many "
    "ways, e.g. input loudness or compressor's follower output. Horizontal axis defines how much this level "
    "exists in the audio. The more right the level value is, the longer the level was this value. <p>For "
    "example if your audio material is quite loud and most of the time the level is at about -20dB to -10dB, "
    "then values for these levels will be higher (more to the right) than the values outside the interval.<p>"
    "The movable <value>vertical line</value> then controls the threshold for the dynamic range detection. "
    "Everything to the right of the threshold is considered highly represented level, the whole interval is "
    "then the dynamic range. Hence dynamic range describes range of the common levels in the audio. "
    "Compressors are then used to smaller this range and make the level variations lower. Click on the "
    "<reference>Settings button</reference> to get more information. The settings also provide the unique "
    "autocompression feature, which sets the compressor parameters automatically to provide the dynamic "
    "range "
    "you'd like to have in your audio, which is usually range available in other well known recordings your "
    "are comparing you audio to.";

static constexpr const char* enabledHelp =
    "<name>Enabled button</name> enables the analysis. By disabling and enabling it you reset the settings "
    "and "
    "start analysis allover again. The analyzer ignores silence so you can enable it any time. Then start "
    "playback. For macrodynamics it is desired to play the whole song. For microdynamics it is usually "
    "enough "
    "to play just some average part of the arrange.";

static constexpr const char* settingsHelp =
    "<name>Settings button</name> shows additional level distribution analysis settings and automatic "
    "compression feature.";

/** The parameter is the square root of an amplitude. */
static NLineGraph::Value MakeThreshold(NBrevane& compressor) {
    const auto getPlace = [&compressor] {
        return 1 - 40 * std::log10(compressor[NBrevane::Threshold].Get()) / lowestDb;
    };
    const auto setPlace = [&compressor](double place) {
        compressor.Edit(NBrevane::Threshold, std::pow(10, lowestDb * (1 - place) / 40));
    };
    return {getPlace, setPlace, [&compressor] { return compressor[NBrevane::Threshold].ToText(); }};
}

static NLineGraph::Value MakeRangeHeight(NBrevane& compressor) {
    double& height = compressor.LevelAnalysis().rangeHeight;
    const auto setHeight = [&compressor, &height](double place) {
        const NScopedLock guard(compressor.Lock());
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
    SetHelp(NTranslate(help));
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
    enabledButton_.OnClick.Connect<&NLoudnessGraphEditor::OnEnabledClicked>(this);
    enabledButton_.SetHelp(NTranslate(enabledHelp));
    settingsButton_.SetHelp(NTranslate(settingsHelp));

    constexpr int refreshMs = 250;
    Refresh();
    StartTimer(refreshMs);
}

void NLoudnessGraphEditor::Refresh() {
    bool isEnabled = false;
    {
        const NScopedLock guard(compressor_.Lock());
        const NLoudnessDistributionProcessor& levels = compressor_.LevelAnalysis();
        isEnabled = levels.isEnabled;
        for (int index = 0; NLoudnessDistributionGraph & graph : distributions_) {
            graph.showsRange = index == levels.primary;
            graph.opacity = graph.showsRange ? 1 : 0.1;
            graph.curve = levels.analyses[index].ComputeCurve(levels.rangeHeight);
            ++index;
        }
    }
    enabledButton_.SetSwitched(isEnabled);
    Invalidate();
}

/** Switched on, the analysis begins anew. */
void NLoudnessGraphEditor::OnEnabledClicked() {
    {
        const NScopedLock guard(compressor_.Lock());
        NLoudnessDistributionProcessor& levels = compressor_.LevelAnalysis();
        levels.isEnabled = !levels.isEnabled;
        if (levels.isEnabled) levels.Reset();
    }
    Refresh();
}
