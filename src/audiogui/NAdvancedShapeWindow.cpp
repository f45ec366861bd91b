#include "audiogui/NAdvancedShapeWindow.h"

#include "audiofile/NLoadAudioFile.h"
#include "audiogui/NChooseAudioFile.h"
#include "audiogui/NEnvelopeEditor.h"
#include "core/NTranslate.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NStyle.h"
#include "gui/dialogs/NTellFailure.h"
#include "module/NHelpText.h"

using Settings = NSignalGeneratorSettings;

static constexpr NString helpClass = "NAdvancedShapeWindow";
static NString Help(const NString& about) { return NHelpText(helpClass, about); }

NAdvancedShapeWindow::NAdvancedShapeWindow(NControl& owner, Source source)
    : NWindow(&owner, "AdvancedShapeEditor", NTranslate("Advanced settings")),
      source_(std::move(source)),
      sliders_(source_, helpClass) {
    SetHelp(NHelpText(helpClass));
    SetSize(GetStyle().Scale(NSize{900, 535}));
    closesOnDeactivation = false;
    savesChildrenState = false;
    auto& columns = AddLayout<NLayoutGrid>(2);
    columns.columnGroupCount = 1;
    auto& left = Add<NPanel>("Container", false);
    columns.AddControl(left);
    AddSample(left, left.AddLayout<NLayoutTop>());
    AddShape(left, left.AddLayout<NLayoutTop>());
    AddHarmonics(*this, columns);
    const NOkCancelButtons buttons(*this, false);
    auto& curves = AddLayout<NLayoutHorizontal>();
    AddTransform(curves, "Shape transformation", source_.object.transform, &Settings::usesTransform);
    AddTransform(curves, "Amplitude transformation", source_.object.amplitudeTransform,
                 &Settings::usesAmplitudeTransform);
    Actualise();
}

NContainer& NAdvancedShapeWindow::AddPanel(NControl& parent, NLayout& layout, const NString& caption) {
    NContainer& panel =
        NContainer::AddPanel(parent, layout, caption, NTranslate(caption), NCaptionType::Small);
    panel.SetHelp(Help(caption));
    panel.SetShowHelp(0);
    return panel;
}

void NAdvancedShapeWindow::AddSample(NControl& parent, NLayout& layout) {
    NContainer& panel = AddPanel(parent, layout, "Custom sample");
    auto& load = panel.AddCaptionButton("Load", NTranslate("Load sample"));
    load.help = Help("Load sample");
    load.OnClick.Connect<&NAdvancedShapeWindow::ChooseSample>(this);
    sampleDepth_ = &sliders_.Add(panel, "Depth", source_.object.customSampleDepth);
}

void NAdvancedShapeWindow::AddShape(NControl& parent, NLayout& layout) {
    NContainer& panel = AddPanel(parent, layout, "Shape");
    sliders_.Add(panel, "Phase", source_.object.phase, {.minimum = -1, .unit = NDegreesUnit});
    sliders_.Add(panel, "Skew", source_.object.skew, {.minimum = -1});
    sliders_.Add(panel, "Full skew", source_.object.fullSkew, {.minimum = -1});
    sliders_.Add(panel, "Halve", source_.object.halve, {.minimum = -1});
}

/** The level and the phase of each, from the second on. */
void NAdvancedShapeWindow::AddHarmonics(NControl& parent, NLayout& layout) {
    NContainer& panel = AddPanel(parent, layout, "Harmonics");
    panel.AddLayout<NLayoutGrid>(3);
    for (int index = 0; index < Settings::addedHarmonics; ++index) {
        const NString number = NString::FromInteger(index + 2);
        sliders_.Add(panel, number, source_.object.harmonicLevels[index], {.minimum = -1});
        sliders_.AddWithoutCaption(panel, number + "phase", source_.object.harmonicPhases[index],
                                   {.unit = NDegreesUnit});
    }
}

void NAdvancedShapeWindow::AddTransform(NLayout& layout, const NString& caption, NEnvelope& curve,
                                        bool Settings::*isUsed) {
    NContainer& panel = AddPanel(*this, layout, caption);
    panel.SetShowHelp(NStdCaptionButton::Help);
    auto& button = panel.AddCaptionButton("Enabled", NContentData{.image = NStdIcon::Enable}, true);
    button.help = Help("Enabled");
    button.OnClick.Connect(*this, [this, isUsed, &button] {
        source_.Edit([&](NSignalGenerator& generator) { generator.*isUsed = button.state.Get(); });
        Actualise();
    });
    auto& editor =
        panel.Add<NEnvelopeEditor>("Curve", NEnvelopeEditor::Source{curve, source_.lock, source_.edit});
    panel.SetClientControl(&editor);
    editor.AddPresetButtons(panel);
    transforms_.push_back({button, editor, isUsed});
}

void NAdvancedShapeWindow::Actualise() {
    sliders_.Actualise();
    sampleDepth_->SetEnabled(
        source_.Read([](const Settings& settings) { return !settings.customSample.empty(); }));
    for (const auto& [button, editor, isUsed] : transforms_) {
        button.state.Set(source_.Read(isUsed));
        editor.SetEnabled(button.state.Get());
        editor.Actualise();
    }
}

void NAdvancedShapeWindow::ChooseSample() {
    NTellFailure(*this, [this] {
        const auto path = NChooseAudioFile(*this, "AudioFileAnalysis", NTranslate("Load custom sample"));
        if (!path) return;
        const NAudioSampleData sound = NLoadAudioFile(*path);
        source_.Edit([&](NSignalGenerator& generator) { generator.SetCustomSample(sound.Channel(0)); });
        Actualise();
    });
}
