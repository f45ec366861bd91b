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

    NGuard([&] {
        if (std::optional<NXMLItem> settings = NPluginConfiguration::GetDefaultSettings())
            LoadState(std::move(*settings));
    });
    Effect().ForgetTrack();
    lastPreset.onChange = [this] { OnStateEdited(); };
    activeSlot_ = 0;
    NXMLItem settings;
    StoreSettings(NSaveTo(settings));
    slots_.fill(settings);
}

void NTarvikAudioEffectPlugin::AssignParameter(NMIDISlot& slot, int index) {
    const std::lock_guard guard(stateLock_);
    slot.parameterName = GetParameterID(index);
    slot.parameterIndex = index;
    OnStateEdited();
}

NString NTarvikAudioEffectPlugin::GetAssignedParameter(NMIDISlot& slot) {
    const std::lock_guard guard(stateLock_);
    if (slot.parameterName.IsEmpty()) slot.parameterName = GetParameterID(slot.parameterIndex);
    return slot.parameterName;
}

void NTarvikAudioEffectPlugin::OnParametersExchanged() {
    const std::lock_guard guard(stateLock_);
    midiSlots.FindParameters(NParameterMatcher(GetParameterIDs()));
}

void NTarvikAudioEffectPlugin::OnMIDI(const NMIDIEvent& event) {
    NAudioPlugin::OnMIDI(event);
    midiSlots.Process(event, *this);
    RequestPresetStep(presetTrigger.GetStep(event));
    if (event.type == NMIDIEvent::Type::ProgramChange) {
        requestedSlot_ = Request{event.number % slotCount, stateCount_};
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
        if (last < threshold && value >= threshold) RequestPresetStep(step);
    }
}

void NTarvikAudioEffectPlugin::RequestPresetStep(int step) {
    if (step == 0) return;
    Request before = presetStep_, sum;
    do {
        sum = {step, stateCount_};
        if (before.stateCount == sum.stateCount) sum.value += before.value;
    } while (!presetStep_.compare_exchange_weak(before, sum));
    deferredWork_.Request();
}

void NTarvikAudioEffectPlugin::DoDeferredWork(NPluginEditor* editor) {
    SelectRequestedSlot(requestedSlot_.exchange({noSlot}));
    StepPresets(presetStep_.exchange({}));
    if (editor) activity_.TakeAll([&](const NMIDIEvent& event) { editor->ShowMIDI(event); });
    NAudioPlugin::DoDeferredWork(editor);
}

/** Reads the presets file without a lock. A state that comes meanwhile stays, with the preset it names. */
void NTarvikAudioEffectPlugin::StepPresets(Request step) {
    const auto begin = [&] {
        const std::lock_guard guard(stateLock_);
        if (step.value == 0 || !presets_ || step.stateCount != stateCount_) return false;
        stepStateCount_ = step.stateCount;
        return true;
    };
    if (!begin()) return;
    NGuard([&] { presets_->LoadPresetByOffset(step.value); });
    const std::lock_guard guard(stateLock_);
    stepStateCount_.reset();
    if (step.stateCount != stateCount_) lastPreset = restoredPreset_;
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
