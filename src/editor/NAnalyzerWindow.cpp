#include "editor/NAnalyzerWindow.h"

#include "audiofile/NLoadAudioFile.h"
#include "core/NFormat.h"
#include "core/NScopedLock.h"
#include "core/NTranslate.h"
#include "gui/content/NSTML.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NSwitcher.h"
#include "gui/controls/NTracker.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NLayoutSwitch.h"
#include "gui/dialogs/NFileDialog.h"
#include "gui/dialogs/NProgressWindow.h"
#include "gui/dialogs/NTellFailure.h"
#include "values/NValueUnits.h"

static constexpr NString rangeHelp =
    "<name>Requested dynamic range</name> defines dynamic range you want after compression. The dynamic "
    "distribution graph at the threshold line defines you actual dynamic range. The compression will most "
    "likely smaller this range making the resulting audio less dynamic. This value defines the output "
    "dynamic "
    "range you'd like to achieve.";
static constexpr NString logarithmicHelp =
    "<name>Logarithmic scale</name> enables logarithmic scale for the horizontal exis of the distribution "
    "graph and is enabled by default. If this is disabled, then the horizontal axis is linear, which means "
    "that if for example 20% of the time you have been analyzing your audio the level was -30dB, 10% it was "
    "-20dB, and 5% it was -10dBthen the -30dB value will the 2x higher than -20dB value and 4x higher than "
    "-10dB. This may not be ideal however as these statistical values have often logarithmic nature. <p>For "
    "example, if your song is very loud, say -10dB most of the time, but there are also a few quiet parts "
    "fluctuating around -30dB, then the silent parts may become negligible compared to the loud parts. "
    "Logarithmic scale makes these cases easier to understand. In the case above, let's say the 20% -30dB "
    "value would be represented by 100 pixels in width and 10% -20dB by 80 pixels, then the 5% -10dB value "
    "would take 60 pixels (20 less again).";
static constexpr NString compressionHelp =
    "<name>Setup compressor to provide requested dynamic range based on current analysis button</name> takes "
    "the primary graph analysis and the requested dynamic range and modifies the compressor parameters so "
    "that the output approximates the dynamic range. Note the compressor can never increase the dynamic "
    "range, it can only smaller it by principle. <p>To use this feature, first enable the analysis, then "
    "play "
    "your recording, adjust the the dynamic range and click the button.";
static constexpr NString analysisHelp =
    "<name>Analysis panel</name> contains parameters of one analysis. The processor provides multiple "
    "analyses at once, because its computation is often very time consuming (you have to play the whole "
    "recording back), and since you can be unsure about the settings, it may be quicker to perform multiple "
    "analyses at once and then choose the right one, called <reference>Primary</reference>.";
static constexpr NString primaryHelp =
    "<name>Primary button</name> makes the graph primary. Primary graph has higher opacity and is used for "
    "autocompression algorithm.";
static constexpr NString resetHelp =
    "<name>Reset button</name> resets measurements for the single graph. Use <reference>Enable "
    "button</reference> to reset all of them.";
static constexpr NString typeHelp =
    "<name>Type</name> defines type of the measurement. <p><value>Peak</value> simply takes input peaks. The "
    "higher the average is, the higher loudness and distortion usually is. This is a common result of "
    "limiting and saturation. <p><value>RMS</value> measures input real mean square, which is a basic "
    "approximation of loudness.<p><value>Loudness</value> uses input loudness as defined by ITU-1770 "
    "standard "
    "and is a more advanced RMS. Window length of 0.4 seconds is defined as momentary loudness and 3 seconds "
    "is short-term loudness by the standard.<p><value>Follower</value> takes the result of an envelope "
    "follower used on the input. It implements the same algorithm the compressor uses itselves, therefore it "
    "is also default and results in distribution of levels the compressor uses for the processing.";

static constexpr NString fileHelp =
    "<name>Analyse audio file button</name> lets you choose an audio file, which is then analyzed from the "
    "beginning to the end. That way you can check dynamic profile of another song of the same genre to find "
    "out ideal properties of your song for example.";

NAnalyzerWindow::NAnalyzerWindow(NControl& owner, NBrevane& compressor)
    : NWindow(&owner, "DynamicsAnalyzer", NTranslate("Loudness analyzer settings")),
      compressor_(compressor),
      levels_(compressor.LevelAnalysis()) {
    SetCaptionType(NCaptionType::Normal);
    minimalClientSize = {600, 0};
    savesChildrenState = false;
    const NOkCancelButtons buttons(*this, false);
    auto& fileButton = Add<NButton>("AnalyseAudioFile", "Analyse audio file");
    fileButton.SetHelp(NTranslate(fileHelp));
    fileButton.OnClick.Connect<&NAnalyzerWindow::ChooseFile>(this);
    buttons.layout.AddControl(fileButton);
    AddGeneralSettings();
    AddLayout<NLayoutOccupyBorder>(0, 4, 0, 4);
    auto& grid = AddLayout<NLayoutGrid>(2);
    for (int index = 0; index < std::ssize(analyses_); ++index) AddAnalysis(grid, index);
    ShowForms();
}

void NAnalyzerWindow::AddGeneralSettings() {
    auto& panel = Add<NPanel>("GeneralSettings");
    panel.SetCaption(NTranslate("General settings"));
    panel.SetHelp(
        NTranslate("<name>General settings panel</name> contains general settings of the analyzer "
                   "and automatic compressor."));
    AddLayout<NLayoutTop>().AddControl(panel);

    auto logarithmic = std::make_unique<NCaptionButton>(NString("LogScale"), NTranslate("Logarithmic scale"),
                                                        true, levels_.analyses[0].isLogarithmic);
    logarithmic->help = NTranslate(logarithmicHelp);
    logarithmic->OnClick.Connect<&NAnalyzerWindow::OnLogarithmicClicked>(this);
    logarithmic_ = &panel.AddCaptionButton(std::move(logarithmic));

    auto& form = panel.Add<NContainer>("form");
    panel.AddLayout<NLayoutTop>().AddControl(form);
    auto range = std::make_unique<NValueGain>(&levels_.requestedRangeDb, 0, 60);
    range->defaultValue = 15;
    form.AddValueControl(NContainer::ValueControl::Tracker, NTranslate("Requested dynamic range"),
                         "RequestedRange", std::move(range))
        .SetHelp(NTranslate(rangeHelp));

    auto& row = panel.AddLayout<NLayoutTop>();
    AddCompressionButton<&NAnalyzerWindow::Compress<true>>(panel, row, "<b>Auto compression</b>");
    AddCompressionButton<&NAnalyzerWindow::Compress<false>>(
        panel, row, "<b>Auto compression</b> (only threshold and ratio)");
}

template <auto onClick>
void NAnalyzerWindow::AddCompressionButton(NControl& panel, NLayout& row, const NString& title) {
    const NString info = "Setup compressor to provide requested dynamic range based on current analysis.";
    const NString caption = NFormatText("<center>{0}<center>{1}", NTranslate(title), NTranslate(info));
    auto& button = panel.Add<NButton>("Autocompression", NContentData{.customItem = NSTML::Read(caption)});
    button.SetHelp(NTranslate(compressionHelp));
    button.OnClick.Connect<onClick>(this);
    row.AddControl(button);
}

void NAnalyzerWindow::AddAnalysis(NLayout& grid, int index) {
    auto& panel = Add<NContainer>(NString::FromInteger(index));
    grid.AddControl(panel);
    panel.SetControlType(NControlType::Panel);
    panel.SetCaption(NFormatText(NTranslate("Analysis {0}"), index + 1), NCaptionType::Small);
    panel.SetHelp(NTranslate(analysisHelp));
    panel.isDocumented = index == 0;  // all are alike

    auto& row = panel.AddLayout<NLayoutTop>();
    auto& primary = panel.Add<NButton>("Primary", NTranslate("Primary"));
    primary.isSwitchable = true;
    primary.SetGroupValue(&levels_.primary);
    primary.SetOwnValue(index);
    primary.SetHelp(NTranslate(primaryHelp));
    row.AddControl(primary);

    Analysis& analysis = analyses_[index];
    auto& reset = panel.Add<NButton>("Reset", NTranslate("Reset"));
    reset.SetHelp(NTranslate(resetHelp));
    reset.OnClick.Connect<&NAnalyzerWindow::OnResetClicked>(this);
    row.AddControl(reset);
    analysis.resetButton = &reset;

    panel.AddLayout<NLayoutOccupyBorder>(0, 8, 0, 0);
    auto& typeForm = panel.Add<NContainer>("form");
    panel.AddLayout<NLayoutTop>().AddControl(typeForm);
    analysis.type.Set(levels_.analyses[index].Settings().type);
    auto& type = typeForm.Add<NSwitcher>("Type", &analysis.type);
    type.SetHelp(NTranslate(typeHelp));
    type.OnNotify.Connect<&NAnalyzerWindow::OnTypeChanged>(this);
    typeForm.AddLabel(NTranslate("Type"), type);

    auto& forms = panel.AddLayout<NLayoutSwitch>();
    for (int source = 0; source < analysis.type.GetStepCount(); ++source) {
        NContainer& form = AddForm(panel, index, static_cast<NLoudnessSourceType>(source));
        forms.AddControl(form);
        analysis.forms.push_back(&form);
    }
}

NContainer& NAnalyzerWindow::AddForm(NControl& panel, int index, NLoudnessSourceType type) {
    auto& form = panel.Add<NContainer>(ToString(type));
    NLoudnessSettings& settings = levels_.analyses[index].Settings();
    for (const NLoudnessParameter& parameter : NLoudnessParameters()) {
        if (parameter.type != type) continue;
        auto time = std::make_unique<NValueTimeMS>(&(settings.*parameter.value), 0, parameter.maximum);
        time->defaultValue = parameter.byDefault;
        if (parameter.isFineAtLowEnd) time->scale = NValueScale::Fourth;
        auto& control = form.AddValueControl(NContainer::ValueControl::Tracker,
                                             NTranslate(NString::Borrow(parameter.label)),
                                             NString::Borrow(parameter.id), std::move(time));
        control.SetHelp(NTranslate(NString::Borrow(parameter.help)));
        control.OnNotify.Connect<&NAnalyzerWindow::OnSettingChanged>(this);
    }
    return form;
}

void NAnalyzerWindow::OnLogarithmicClicked() {
    const NScopedLock guard(compressor_.Lock());
    for (NLoudnessDistribution& analysis : levels_.analyses)
        analysis.isLogarithmic = logarithmic_->state.Get();
}

template <bool setsDetector> void NAnalyzerWindow::Compress() {
    NTellFailure(*this, [&] { compressor_.CompressAutomatically(setsDetector); });
}

/** Levels that were measured in another way count no longer. */
void NAnalyzerWindow::OnTypeChanged() {
    {
        const NScopedLock guard(compressor_.Lock());
        for (std::size_t index = 0; index < analyses_.size(); ++index) {
            NLoudnessDistribution& analysis = levels_.analyses[index];
            const NLoudnessSourceType type = analyses_[index].type.Get();
            if (std::exchange(analysis.Settings().type, type) == type) continue;
            analysis.ApplySettings();
            analysis.Reset();
        }
    }
    ShowForms();
}

void NAnalyzerWindow::OnSettingChanged() {
    const NScopedLock guard(compressor_.Lock());
    for (NLoudnessDistribution& analysis : levels_.analyses) analysis.ApplySettings();
}

void NAnalyzerWindow::OnResetClicked(const NOnClickParams& click) {
    const auto analysis = std::ranges::find(analyses_, click.source, &Analysis::resetButton);
    const NScopedLock guard(compressor_.Lock());
    levels_.analyses[analysis - analyses_.begin()].Reset();
}

void NAnalyzerWindow::ChooseFile() {
    NTellFailure(*this, [&] {
        NFileDialog dialog(this, "AudioFileLevelAnalysis", NTranslate("Analyse audio file"),
                           NFileDialog::Mode::Load, {{NTranslate("Audio files"), {"flac", "mp3", "wav"}}});
        if (const auto path = dialog.Run()) AnalyseFile(*path);
    });
}

/** Its levels stay until the analysis of what is played is switched on again. */
void NAnalyzerWindow::AnalyseFile(const NString& path) {
    constexpr int blockLength = 2048;
    NProgressWindow progress(this);
    progress.SetInfoText(NTranslate("Loading the file..."));
    progress.Show();
    NAudioSampleData sound = NLoadAudioFile(path);
    progress.SetInfoText(NTranslate("Resampling..."));
    sound.Resample(compressor_.Processor().SampleRate());

    NLoudnessDistributionProcessor levels;  // apart from those that sound waits for
    const auto exchange = [&](auto& destination, const auto& source) {
        const NScopedLock guard(compressor_.Lock());
        destination.SetRecord(source.GetRecord());
    };
    exchange(levels, levels_);
    levels.isEnabled = false;
    levels.Setup(compressor_.Processor().SampleRate());
    levels.Reset();
    progress.SetStep(NTranslate("Analysing..."), 0, sound.Frames());
    for (int start = 0; start < sound.Frames(); start += blockLength) {
        std::vector<const float*> channels;
        for (int channel = 0; channel < sound.Channels(); ++channel)
            channels.push_back(sound.Channel(channel).data() + start);
        const int count = std::min(blockLength, sound.Frames() - start);
        for (NLoudnessDistribution& analysis : levels.analyses)
            analysis.Process(channels.data(), sound.Channels(), count);
        exchange(levels_, levels);
        progress.AddProgress(count);
    }
}

void NAnalyzerWindow::ShowForms() {
    for (const Analysis& analysis : analyses_)
        for (int type = 0; NContainer * form : analysis.forms)
            form->SetVisible(type++ == analysis.type.GetStep());
}
