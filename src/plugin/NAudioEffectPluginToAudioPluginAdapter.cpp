#include "plugin/NAudioEffectPluginToAudioPluginAdapter.h"

static constexpr NParameterDescription previousPreset{
    .id = "Previous", .name = "Preset trigger - previous", .isRandomizable = false, .order = 73};
static constexpr NParameterDescription nextPreset{
    .id = "Next", .name = "Preset trigger - next", .isRandomizable = false, .order = 73};

NAudioEffectPluginToAudioPluginAdapter::NAudioEffectPluginToAudioPluginAdapter(NString productName,
                                                                               NString makerName,
                                                                               NEffectInterface effect,
                                                                               bool isSurround)
    : NAudioPlugin(std::move(productName), std::move(makerName), effect, isSurround),
      stepParameters_{StepParameter{NEffectParameter(previousPreset), -1},
                      StepParameter{NEffectParameter(nextPreset), 1}} {
    auto adapters = midiSlots.CreateParameters();
    for (StepParameter& step : stepParameters_)
        adapters.push_back(std::make_unique<NParameterAdapter>(step.parameter, NString()));
    AddParameters(std::move(adapters));
}

void NAudioEffectPluginToAudioPluginAdapter::AssignParameter(NMIDISlot& slot, int index) {
    const std::lock_guard guard(stateLock_);
    slot.parameterName = GetParameterID(index);
    slot.parameterIndex = index;
}

void NAudioEffectPluginToAudioPluginAdapter::OnParametersExchanged() {
    const std::lock_guard guard(stateLock_);
    midiSlots.FindParameters(NParameterMatcher(GetParameterIDs()));
}

void NAudioEffectPluginToAudioPluginAdapter::OnMIDI(const NMIDIEvent& event) {
    NAudioPlugin::OnMIDI(event);
    midiSlots.Process(event, *this);
    StepPresets(presetTrigger.GetStep(event));
    if (!HasEditor()) return;
    activity_.Add(event);
    deferredWork_.Request();
}

void NAudioEffectPluginToAudioPluginAdapter::PrepareForProcessingOnce() {
    constexpr double threshold = 2.0 / 3;
    for (auto& [parameter, step, lastValue] : stepParameters_) {
        const double value = parameter.Get(), last = std::exchange(lastValue, value);
        if (last < threshold && value >= threshold) StepPresets(step);
    }
}

void NAudioEffectPluginToAudioPluginAdapter::StepPresets(int step) {
    if (step == 0) return;
    presetStep_ += step;
    deferredWork_.Request();
}

void NAudioEffectPluginToAudioPluginAdapter::DoDeferredWork(NPluginEditor* editor) {
    const int step = presetStep_.exchange(0);
    if (step != 0 && presets_) NGuard([&] { presets_->LoadPresetByOffset(step); });
    if (editor) activity_.TakeAll([&](const NMIDIEvent& event) { editor->ShowMIDI(event); });
    NAudioPlugin::DoDeferredWork(editor);
}

/** A character for each channel: "0" for those that the effect leaves alone. */
static void StoreSurroundChannels(const NXMLStoreContext& context, NProcessingSettings& settings) {
    const NString attribute = "SurroundChannelsEnable";
    auto& enables = settings.surroundEnables;
    if (context.isStoring) {
        NString text;
        for (std::size_t channel = 0; channel < enables.size(); ++channel)
            text += enables[channel] ? u'1' : u'0';
        return context.item.SetAttribute(attribute, text);
    }
    const NString text = context.item.GetAttribute(attribute);
    for (int channel = 0; channel < std::min<int>(text.Length(), enables.size()); ++channel)
        enables[channel] = text[channel] != u'0';
}

static void StoreProcessingSettings(const NXMLStoreContext& context, NProcessingSettings& settings) {
    context.Store("upsampling", settings.upsamplingFactor, 1);
    context.Store("hqupsampling", settings.hasHighQualityUpsampling, true);
    context.Store("AGC", settings.hasAutomaticGain, false);
    context.Store("MaxLFOBlockSize", settings.interpolationStep, 256);
    context.Store("ChannelMode", settings.channelMode);
    if (settings.channelMode == NChannelMode::Surround) StoreSurroundChannels(context, settings);

    const NString* isSurround = context.item.FindAttribute("EnableSurroundProcessing");  // of old states
    if (isSurround)
        settings.channelMode =
            isSurround->ToInteger() != 0 ? NChannelMode::Surround : NChannelMode::LeftAndRight;
}

void NAudioEffectPluginToAudioPluginAdapter::Store(const NXMLStoreContext& context) {
    int version = 7 << 16 | 10 << 8;
    context.Store("Version", version);

    NProcessingSettings settings = GetProcessingSettings();
    StoreProcessingSettings(context, settings);
    if (!context.isStoring) UseProcessingSettings(settings);

    context.Store("Bypass", isBypassed, false);
    context.Store("AuditionDifference", auditionsDifference, false);
    context.Store("ControllersEnabled", midiSlots.areControllersEnabled, false);
    context.Store("NoteControllersEnabled", midiSlots.areNoteControllersEnabled, false);

    const NXMLStoreContext trigger{context.isStoring,
                                   context.item.GetOrAddSubItem("PreviousNextPresetController")};
    presetTrigger.Store(trigger);
    for (auto& [parameter, step, lastValue] : stepParameters_) {
        double value = parameter.Get();
        trigger.Store(parameter.id, value, 0);
        if (context.isStoring) continue;
        const std::lock_guard guard(pluginLock_);
        parameter.Set(value);
        lastValue = value;  // no step, then
    }
    StoreSettings(context);
}

void NAudioEffectPluginToAudioPluginAdapter::StoreSettings(const NXMLStoreContext& context) {
    const std::lock_guard guard(stateLock_);
    if (context.isStoring) return StorePreset(context);
    NLoadOrKeep(context.item, [this](const NXMLStoreContext& part) { StorePreset(part); });
    OnSettingsExchanged();
}

void NAudioEffectPluginToAudioPluginAdapter::StorePreset(const NXMLStoreContext& context) {
    if (context.isStoring) {
        Effect().StoreParameters(context.item);
    } else {
        Effect().LoadParameters(context.item);
    }
    midiSlots.Store(context, NParameterMatcher(context.isStoring ? NStringList() : GetParameterIDs()));
    lastPreset.Store(context);
}

void NAudioEffectPluginToAudioPluginAdapter::GenerateRandomSettings() {
    const std::lock_guard guard(stateLock_);
    RandomizeParameters(1);
    Effect().RequestApplySettings();
    OnSettingsExchanged();
}

int NAudioEffectPluginToAudioPluginAdapter::GenerateRandomSettingsSmart() {
    const int count = presets_ ? presets_->LoadRandomMix() : 0;
    if (count == 0) return 0;
    const std::lock_guard guard(stateLock_);
    Effect().RandomizeSignalGenerators();
    Effect().RandomizeAttachedPresets();
    OnSettingsExchanged();
    return count;
}

bool NAudioEffectPluginToAudioPluginAdapter::AdjustOutputGain(double factor) {
    const auto parameters = Effect().Description().parameters;
    const auto gain = std::ranges::find(parameters, true, &NEffectParameter::isOutputGain);
    if (gain == parameters.end()) return false;
    const int index = FindParameter(*gain);
    SetParameter(index, gain->PositionOf(gain->Get() + 20 * std::log10(factor)));
    SendAutomation(index);
    return true;
}
