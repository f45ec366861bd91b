#include "editor/NControlBar.h"

#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NSelector.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NClipboard.h"
#include "gui/core/NLayoutSide.h"
#include "gui/dialogs/NTellFailure.h"
#include "module/NHelpText.h"
#include "presets/NABCDEditor.h"
#include "presets/NLevelPresets.h"
#include "presets/NPluginPresets.h"

static constexpr NString clipboardKind = "NAudioPluginSettings";

static bool HasOutputGain(const NAudioPlugin& plugin) {
    const auto parameters = plugin.EffectHost().Effect().Description().parameters;
    return std::ranges::any_of(parameters, &NEffectParameter::isOutputGain);
}

NControlBar::NControlBar(NControl& parent, NString name, NTarvikAudioEffectPlugin& plugin)
    : NContainer(parent, std::move(name)),
      plugin_(plugin),
      upsampling_(Add<NSwitcher>("upsampling", &upsamplingFactor_)),
      slots_(Add<NSelector>("presets")) {
    AddLayout<NLayoutTop>();
    savesChildrenState = false;  // that is the plug-in's
    ticksUnseen = true;          // so that measuring ends in time

    upsamplingFactor_.format = "{0}x";
    upsampling_.placement.ratio = {0, 0};
    upsampling_.SetHelp(NModule::LoadDocumentation("FUpsampling"));
    upsampling_.OnNotify.Connect<&NControlBar::OnUpsamplingChanged>(this);
    AddLabel(NTranslate("Upsampling"), upsampling_);

    automaticGain_ = &AddSwitch(
        "AGC", "FAGC", [this] { SetAutomaticGain(!plugin_.GetProcessingSettings().hasAutomaticGain); });
    if (HasOutputGain(plugin))
        setGain_ = &AddButton("SetAGC", NTranslate("Set"), NHelpText("NControlBar", "Set"),
                              [this](const NOnClickParams& click) { MeasureGain(click); });
    difference_ = &AddSwitch("Diff", "FAuditionDifference", [this] {
        plugin_.EditSettings([this] { plugin_.auditionsDifference = !plugin_.auditionsDifference; });
    });

    for (int slot = 0; slot < plugin.slotCount; ++slot)
        slots_.AddItem(NString(static_cast<char16_t>(u'A' + slot)));
    slots_.SetHelp(NModule::LoadDocumentation("FAHPresets"));
    slots_.OnNotify.Connect<&NControlBar::OnSlotSelected>(this);
    GetLayouts()[0]->AddControl(slots_);

    AddButton("AH", "A/B", NHelpText("NControlBar", "A/B"),
              [this] { plugin_.SelectSlot(plugin_.PreviousSlot()); });
    AddButton("Morph", NContentData{.image = NStdIcon::Arrow}, NModule::LoadDocumentation("FAHMorphing"),
              [this] { Morph(); });
    AddButton("copy", NContentData{.image = NStdIcon::ClipboardCopy}, NHelpText("NControlBar", "Copy"),
              [this] { Copy(); });
    AddButton("paste", NContentData{.image = NStdIcon::ClipboardPaste}, NHelpText("NControlBar", "Paste"),
              [this] { Paste(); });
    Actualise();
}

/** The gain that was only to be measured is not left on. */
NControlBar::~NControlBar() { EndMeasuring(); }

template <class Action>
NButton& NControlBar::AddButton(NString name, NContentDataRef content, const NString& help, Action onClick) {
    auto& button = Add<NButton>(std::move(name), std::move(content));
    button.placement.ratio.width = 0;
    button.SetHelp(help);
    button.OnClick.Connect(*this, std::move(onClick));
    GetLayouts()[0]->AddControl(button);
    return button;
}

/** Adds a button that shows its name, in another colour while it is on. */
template <class Action> NButton& NControlBar::AddSwitch(NString name, const NString& help, Action onClick) {
    NContentDataRef content = name;
    NButton& button =
        AddButton(std::move(name), content, NModule::LoadDocumentation(help), std::move(onClick));
    button.isSwitchable = true;
    content.Edit([](NContentData& data) { data.textColor = NStdColor::Green; });
    button.SetSecondText(std::move(content));
    return button;
}

void NControlBar::Actualise() {
    const NProcessingSettings settings = plugin_.GetProcessingSettings();
    if (upsamplingFactor_.Set(settings.upsamplingFactor)) upsampling_.Actualise();
    automaticGain_->SetSwitched(settings.hasAutomaticGain && !plugin_.isMeasuringGain);
    difference_->SetSwitched(plugin_.auditionsDifference);
    slots_.SetSelected(plugin_.ActiveSlot());
}

void NControlBar::OnUpsamplingChanged() {
    const int factor = upsamplingFactor_.Get();
    plugin_.EditProcessingSettings([factor](auto& settings) { settings.upsamplingFactor = factor; });
}

void NControlBar::SetAutomaticGain(bool isOn) {
    plugin_.EditProcessingSettings([isOn](auto& settings) { settings.hasAutomaticGain = isOn; });
}

void NControlBar::OnSlotSelected() { plugin_.SelectSlot(slots_.GetSelected()); }

/** With Ctrl, Alt and Shift for all presets. */
void NControlBar::MeasureGain(const NOnClickParams& click) {
    if (click.HoldsAll(NInputState::Control | NInputState::Alt | NInputState::Shift))
        return NLevelPresets(*this, plugin_, *NMakePluginPresets(plugin_));
    constexpr int measuringMs = 4000;
    if (automaticGain_->IsSwitched()) return TakeGain();
    plugin_.isMeasuringGain = true;
    SetAutomaticGain(true);
    automaticGain_->SetEnabled(false);
    setGain_->SetEnabled(false);
    StartTimer(measuringMs);
}

void NControlBar::TakeGain() {
    plugin_.TakeAutomaticGain();
    EndMeasuring();
}

void NControlBar::EndMeasuring() {
    if (!plugin_.isMeasuringGain) return;
    StopTimer();
    SetAutomaticGain(false);
    plugin_.isMeasuringGain = false;
    automaticGain_->SetEnabled(true);
    setGain_->SetEnabled(true);
}

void NControlBar::Morph() {
    NTellFailure(*this, [&] { NABCDEditor(*this, plugin_).Run(); });
}

void NControlBar::Copy() {
    NXMLItem settings(clipboardKind);
    plugin_.StoreSettings(NSaveTo(settings));
    NGuard([&] { NClipboard::SetDocument(clipboardKind, settings); });
}

/** Nothing happens when no settings were copied. */
void NControlBar::Paste() {
    NGuard([&] {
        NXMLItem settings = NClipboard::GetDocument(clipboardKind);
        if (!settings.IsNamed(clipboardKind)) return;
        plugin_.EditSettings([&] { plugin_.StoreSettings(NLoadFrom(settings)); });
    });
}
