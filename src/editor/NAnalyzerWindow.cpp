#include "editor/NAnalyzerWindow.h"

#include "audiogui/NChooseAudioFile.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "editor/NAnalyseAudioFile.h"
#include "gui/content/NSTML.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NScroller.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NForcedCursor.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NLayoutSwitch.h"
#include "gui/dialogs/NTellFailure.h"
#include "module/NHelpText.h"
#include "values/NValueUnits.h"

static NString Help(const NString& about) { return NHelpText("NAnalyzerWindow", about); }

NAnalyzerWindow::NAnalyzerWindow(NControl& owner, NBrevane& compressor)
    : NWindow(&owner, "DynamicsAnalyzer", NTranslate("Loudness analyzer settings")),
      compressor_(compressor),
      levels_(compressor.LevelAnalysis()),
      presets_(*this, {.kind = "NBrevaneAnalyzer",
                       .store = [this](NXMLItem& preset) { PrepareNewPreset(preset); },
                       .load = [this](const NXMLItem& preset) { LoadStateFromItem(preset); }}) {
    SetCaptionType(NCaptionType::Normal);
    SetHelp(NHelpText("NAnalyzerWindow"));
    minimalClientSize = {600, 0};
    savesChildrenState = false;
    const NOkCancelButtons buttons(*this, false);
    enabled_ = &Add<NButton>("Enabled", "Enabled");
    enabled_->isSwitchable = true;
    enabled_->SetHelp(NHelpText("NLoudnessGraphEditor", "Enabled"));
    enabled_->OnClick.Connect<&NAnalyzerWindow::OnEnabledClicked>(this);
    buttons.layout.AddControl(*enabled_);
    auto& fileButton = Add<NButton>("AnalyseAudioFile", "Analyse audio file");
    fileButton.SetHelp(Help("Analyse audio file"));
    fileButton.OnClick.Connect<&NAnalyzerWindow::ChooseFile>(this);
    buttons.layout.AddControl(fileButton);
    NContainer& page = NScroller::AddPage(*this);
    AddGeneralSettings(page);
    page.AddLayout<NLayoutOccupyBorder>(0, 4, 0, 4);
    auto& grid = page.AddLayout<NLayoutGrid>(2);
    for (int index = 0; index < std::ssize(analyses_); ++index) AddAnalysis(page, grid, index);
    Actualise();
}

void NAnalyzerWindow::AddGeneralSettings(NControl& page) {
    NContainer& panel = NContainer::AddPanel(page, page.AddLayout<NLayoutTop>(), "GeneralSettings",
                                             NTranslate("General settings"));
    panel.SetHelp(Help("General settings"));

    logarithmic_ = &panel.AddCaptionButton("LogScale", NTranslate("Logarithmic scale"), true);
    logarithmic_->help = Help("Logarithmic scale");
    logarithmic_->OnClick.Connect<&NAnalyzerWindow::OnLogarithmicClicked>(this);

    auto range = std::make_unique<NValueGain>(&levels_.requestedRangeDb, 0, 60);
    range->defaultValue = 15;
    panel
        .AddValueControl(NContainer::ValueControl::Tracker, NTranslate("Requested dynamic range"),
                         "RequestedRange", std::move(range))
        .SetHelp(Help("Requested dynamic range"));

    auto& row = panel.AddLayout<NLayoutTop>();
    AddCompressionButton(panel, row, "<b>Auto compression</b>", true);
    AddCompressionButton(panel, row, "<b>Auto compression</b> (only threshold and ratio)", false);
}

void NAnalyzerWindow::AddCompressionButton(NControl& panel, NLayout& row, const NString& title,
                                           bool setsDetector) {
    const NString info = "Sets up the compressor for the requested dynamic range by the primary analysis.";
    const NString caption = NFormatText("<center>{0}<center>{1}", NTranslate(title), NTranslate(info));
    auto& button = panel.Add<NButton>("Autocompression", NContentData{.customItem = NSTML::Read(caption)});
    button.SetHelp(Help("Compress"));
    button.OnClick.Connect(*this, [this, setsDetector] {
        NTellFailure(*this, [&] { compressor_.CompressAutomatically(setsDetector); });
    });
    row.AddControl(button);
}

void NAnalyzerWindow::AddAnalysis(NControl& page, NLayout& grid, int index) {
    const NString caption = NFormatText(NTranslate("Analysis {0}"), index + 1);
    NContainer& panel =
        NContainer::AddPanel(page, grid, NString::FromInteger(index), caption, NCaptionType::Small);
    panel.SetHelp(Help("Analysis"));
    panel.isDocumented = index == 0;  // all are alike
    AddAnalysisButtons(panel, index);
    panel.AddLayout<NLayoutOccupyBorder>(0, 8, 0, 0);
    AddTypes(panel, index);
}

void NAnalyzerWindow::AddAnalysisButtons(NControl& panel, int index) {
    auto& row = panel.AddLayout<NLayoutTop>();
    auto& primary = panel.Add<NButton>("Primary", NTranslate("Primary"));
    primary.isSwitchable = true;
    primary.SetGroupValue(&primary_);
    primary.SetOwnValue(index);
    primary.SetHelp(Help("Primary"));
    primary.OnClick.Connect<&NAnalyzerWindow::OnPrimaryClicked>(this);
    row.AddControl(primary);

    auto& reset = panel.Add<NButton>("Reset", NTranslate("Reset"));
    reset.SetHelp(Help("Reset"));
    reset.OnClick.Connect(*this, [this, index] {
        compressor_.EditLevelAnalysis([index](auto& record) { record.analyses[index].counts = {}; });
    });
    row.AddControl(reset);
}

/** The type of the analysis, and a form for each, of which one is seen. */
void NAnalyzerWindow::AddTypes(NContainer& panel, int index) {
    Analysis& analysis = analyses_[index];
    panel.AddLayout<NLayoutGrid>(2);
    auto& type = panel.Add<NSwitcher>("Type", &analysis.type);
    type.SetHelp(Help("Type"));
    type.OnNotify.Connect(*this, [this, index] { ApplySettings(index); });
    panel.AddLabel(NTranslate("Type"), type);

    auto& forms = panel.AddLayout<NLayoutSwitch>();
    for (int source = 0; source < analysis.type.GetStepCount(); ++source) {
        NContainer& form = AddForm(panel, index, static_cast<NLoudnessSourceType>(source));
        forms.AddControl(form);
        analysis.forms.push_back(&form);
    }
}

NContainer& NAnalyzerWindow::AddForm(NControl& panel, int index, NLoudnessSourceType type) {
    auto& form = panel.Add<NContainer>(ToString(type));
    NLoudnessSettings& settings = analyses_[index].settings;
    for (const NLoudnessParameter& parameter : NLoudnessParameters()) {
        if (parameter.type != type) continue;
        auto time = std::make_unique<NValueTimeMS>(&(settings.*parameter.value), 0, parameter.maximum);
        time->defaultValue = parameter.byDefault;
        if (parameter.isFineAtLowEnd) time->scale = NValueScale::Fourth;
        auto& control = form.AddValueControl(NContainer::ValueControl::Tracker, NTranslate(parameter.label),
                                             parameter.id, std::move(time));
        control.SetHelp(Help(parameter.label));
        control.OnNotify.Connect(*this, [this, index] { ApplySettings(index); });
    }
    return form;
}

void NAnalyzerWindow::Actualise() {
    const NLoudnessDistributionProcessor::Record record = levels_.GetRecord();
    enabled_->SetSwitched(record.isEnabled);
    logarithmic_->state.Set(record.analyses[0].isLogarithmic);
    primary_ = record.primary;
    for (std::size_t index = 0; index < analyses_.size(); ++index) {
        analyses_[index].settings = record.analyses[index].settings;
        analyses_[index].ShowForm();
    }
    Invalidate();
}

void NAnalyzerWindow::Analysis::ShowForm() const {
    for (int step = 0; NContainer * form : forms) form->SetVisible(step++ == type.GetStep());
}

/** The state of the controls is that of a preset while it loads. The analyses take it over and begin anew. */
void NAnalyzerWindow::LoadState(const NXMLItem& state) {
    NWindow::LoadState(state);
    if (!savesChildrenState) return;
    compressor_.EditLevelAnalysis([this](auto& record) {
        record.isEnabled = enabled_->IsSwitched();
        record.primary = primary_;
        for (std::size_t index = 0; index < analyses_.size(); ++index) {
            NLoudnessDistribution::Record& analysis = record.analyses[index];
            analysis.settings = analyses_[index].settings;
            analysis.isLogarithmic = logarithmic_->state.Get();
            analysis.counts = {};
        }
    });
}

void NAnalyzerWindow::OnEnabledClicked() {
    compressor_.EditLevelAnalysis([this](auto& record) { record.Switch(enabled_->IsSwitched()); });
}

void NAnalyzerWindow::OnLogarithmicClicked() {
    compressor_.EditLevelAnalysis([this](auto& record) {
        for (NLoudnessDistribution::Record& analysis : record.analyses)
            analysis.isLogarithmic = logarithmic_->state.Get();
    });
}

void NAnalyzerWindow::OnPrimaryClicked() {
    compressor_.EditLevelAnalysis([this](auto& record) { record.primary = primary_; });
}

/** Levels that were measured in another way count no longer. */
void NAnalyzerWindow::ApplySettings(int index) {
    const NLoudnessSettings& settings = analyses_[index].settings;
    compressor_.EditLevelAnalysis([&settings, index](auto& record) {
        NLoudnessDistribution::Record& analysis = record.analyses[index];
        if (analysis.settings.type != settings.type) analysis.counts = {};
        analysis.settings = settings;
    });
    analyses_[index].ShowForm();
}

void NAnalyzerWindow::ChooseFile() {
    NTellFailure(*this, [&] {
        const NString title = NTranslate("Analyse audio file");
        if (const auto path = NChooseAudioFile(*this, "AudioFileLevelAnalysis", title)) AnalyseFile(*path);
    });
    Actualise();
}

/** The levels of the file stay until the analysis of what is played is switched on again. */
void NAnalyzerWindow::AnalyseFile(const NString& path) {
    const NForcedCursor cursor(NStdCursor::Wait);
    compressor_.EditLevelAnalysis([&](auto& record) {
        record = NAnalyseAudioFile(*this, path, record, compressor_.Processor().SampleRate());
    });
}
