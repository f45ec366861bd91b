#include "plugin/NTarvikAudioEffectPlugin.h"

#include "plugin/NPluginConfiguration.h"

static constexpr NParameterDescription previousPreset{
    .id = "Previous", .name = "Preset trigger - previous", .isRandomizable = false, .order = 73};
static constexpr NParameterDescription nextPreset{
    .id = "Next", .name = "Preset trigger - next", .isRandomizable = false, .order = 73};

NTarvikAudioEffectPlugin::NTarvikAudioEffectPlugin(NString productName, NString makerName,
                                                   NEffectInterface effect)
    : NAudioPlugin(std::move(productName), std::move(makerName), effect,
                   NPluginConfiguration::Get(NPluginConfiguration::Switch::Surround)),
      effect_(effect),
      stepParameters_{StepParameter{NEffectParameter(previousPreset), -1},
                      StepParameter{NEffectParameter(nextPreset), 1}} {
    auto adapters = midiSlots.CreateParameters();
    for (StepParameter& step : stepParameters_)
        adapters.push_back(std::make_unique<NParameterAdapter>(step.parameter, NString()));
    AddParameters(std::move(adapters));

    StoreSettings({true, slots_[0]});
    slots_.fill(NXMLItem(slots_[0]));
    NGuard([&] {
        if (std::optional<NXMLItem> settings = NPluginConfiguration::GetDefaultSettings())
            LoadState(std::move(*settings));
    });
}

void NTarvikAudioEffectPlugin::AssignParameter(NMIDISlot& slot, int index) {
    const std::lock_guard guard(stateLock_);
    slot.parameterName = GetParameterID(index);
    slot.parameterIndex = index;
}

void NTarvikAudioEffectPlugin::OnParametersExchanged() {
    const std::lock_guard guard(stateLock_);
    midiSlots.FindParameters(NParameterMatcher(GetParameterIDs()));
}

void NTarvikAudioEffectPlugin::OnMIDI(const NMIDIEvent& event) {
    NAudioPlugin::OnMIDI(event);
    midiSlots.Process(event, *this);
    StepPresets(presetTrigger.GetStep(event));
    if (event.type == NMIDIEvent::Type::ProgramChange) {
        requestedSlot_ = event.number % slotCount;
        deferredWork_.Request();
    }
    if (!HasEditor()) return;
    activity_.Add(event);
    deferredWork_.Request();
}

void NTarvikAudioEffectPlugin::PrepareForProcessingOnce() {
    constexpr double threshold = 2.0 / 3;
    for (auto& [parameter, step, lastValue] : stepParameters_) {
        const double value = parameter.Get(), last = std::exchange(lastValue, value);
        if (last < threshold && value >= threshold) StepPresets(step);
    }
}

void NTarvikAudioEffectPlugin::StepPresets(int step) {
    if (step == 0) return;
    presetStep_ += step;
    deferredWork_.Request();
}

void NTarvikAudioEffectPlugin::DoDeferredWork(NPluginEditor* editor) {
    SelectSlot(requestedSlot_.exchange(noSlot));
    const int step = presetStep_.exchange(0);
    if (step != 0 && presets_) NGuard([&] { presets_->LoadPresetByOffset(step); });
    if (editor) activity_.TakeAll([&](const NMIDIEvent& event) { editor->ShowMIDI(event); });
    NAudioPlugin::DoDeferredWork(editor);
}

void NTarvikAudioEffectPlugin::GenerateRandomSettings() {
    const std::lock_guard guard(stateLock_);
    RandomizeParameters(1);
    Effect().RequestApplySettings();
    OnSettingsExchanged();
}

int NTarvikAudioEffectPlugin::GenerateRandomSettingsSmart() {
    const int count = presets_ ? presets_->LoadRandomMix() : 0;
    if (count == 0) return 0;
    const std::lock_guard guard(stateLock_);
    Effect().RandomizeSignalGenerators();
    Effect().RandomizeAttachedPresets();
    OnSettingsExchanged();
    return count;
}

bool NTarvikAudioEffectPlugin::AdjustOutputGain(double factor) {
    const auto parameters = Effect().Description().parameters;
    const auto gain = std::ranges::find(parameters, true, &NEffectParameter::isOutputGain);
    if (gain == parameters.end()) return false;
    EditParameter(*gain, gain->PositionOf(gain->Get() + 20 * std::log10(factor)));
    return true;
}
