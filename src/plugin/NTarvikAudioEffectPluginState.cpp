#include "plugin/NPluginConfiguration.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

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

void NTarvikAudioEffectPlugin::StoreProcessingSettings(const NXMLStoreContext& context,
                                                       NProcessingSettings& settings) const {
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

void NTarvikAudioEffectPlugin::Store(const NXMLStoreContext& context) {
    StoreSlots(context);
    int version = 7 << 16 | 10 << 8;  // 7.10, for other versions
    context.Store("Version", version);

    NProcessingSettings settings = GetProcessingSettings();
    if (isMeasuringGain) settings.hasAutomaticGain = false;
    StoreProcessingSettings(context, settings);
    if (!context.isStoring) UseProcessingSettings(settings);

    context.Store("Bypass", isBypassed, false);
    context.Store("AuditionDifference", auditionsDifference, false);
    context.Store("ControllersEnabled", midiSlots.areControllersEnabled, false);
    context.Store("NoteControllersEnabled", midiSlots.areNoteControllersEnabled, false);

    const NXMLStoreContext trigger = context.In("PreviousNextPresetController");
    presetTrigger.Store(trigger);
    StoreStepParameters(trigger);
    StorePreset(context);
    if (context.isStoring) return;
    OnSettingsExchanged();
    restoredPreset_ = lastPreset;
}

/** All but the active one, whose settings are those of the plug-in. */
void NTarvikAudioEffectPlugin::StoreSlots(const NXMLStoreContext& context) {
    int active = activeSlot_;
    context.Store("PresetIndex", active, 0);
    activeSlot_ = std::clamp(active, 0, slotCount - 1);

    for (int slot = 0; slot < slotCount; ++slot) {
        if (slot == activeSlot_) continue;
        const NString name = "Preset" + NString::FromInteger(slot);
        if (context.isStoring) {
            NXMLItem& item = context.item.GetOrAddSubItem(name);
            item = slots_[slot];
            item.name = name;
        } else if (const NXMLItem* item = context.item.FindSubItem(name)) {
            slots_[slot] = *item;
        }
    }
}

/** Loading them makes no step. */
void NTarvikAudioEffectPlugin::StoreStepParameters(const NXMLStoreContext& context) {
    for (auto& [parameter, step, lastValue] : stepParameters_) {
        double value = parameter.Get();
        context.Store(parameter.id, value, 0);
        if (context.isStoring) continue;
        const std::lock_guard guard(pluginLock_);
        parameter.Set(value);
        lastValue = value;
    }
}

/** What was off when a preset was saved takes the place of nothing that the user has assigned since. */
static void RemoveDisabledMIDISlots(NXMLItem& preset) {
    const auto isDisabled = [](const NXMLItem& slot) {
        return slot.GetAttribute("Enabled").ToInteger() == 0;
    };
    for (const NString& list : {NString("Controllers"), NString("NoteControllers")})
        std::erase_if(preset.GetOrAddSubItem(list).subItems, isDisabled);
}

void NTarvikAudioEffectPlugin::StoreSettings(const NXMLStoreContext& context) {
    const std::lock_guard guard(stateLock_);
    if (context.isStoring) return StorePreset(context);
    if (stepStateCount_ && stepStateCount_ != stateCount_)
        throw NException("The plug-in has got another state meanwhile.");
    RemoveDisabledMIDISlots(context.item);
    ExchangeSettings(context);
}

void NTarvikAudioEffectPlugin::StoreMIDISlots(const NXMLStoreContext& context) {
    const std::lock_guard guard(stateLock_);
    if (context.isStoring) return StoreMIDI(context);
    ExchangeSettings(context, &NTarvikAudioEffectPlugin::StoreMIDI);
}

/** MIDI slots that the settings do not have are only switched off: one tick brings them back. */
void NTarvikAudioEffectPlugin::KeepMIDISlots(NXMLItem& settings) {
    NXMLItem present;
    StoreMIDI(NSaveTo(present));
    for (const NXMLItem& list : present.subItems) {
        NXMLItem& slots = settings.GetOrAddSubItem(list.name);
        for (const NXMLItem& slot : list.subItems) {
            if (slots.FindSubItem(slot.name)) continue;
            slots.subItems.push_back(slot);
            slots.subItems.back().SetAttribute("Enabled", 0);
        }
    }
}

void NTarvikAudioEffectPlugin::ExchangeSettings(const NXMLStoreContext& context, StoreFunction store) {
    KeepMIDISlots(context.item);
    NLoadOrKeep(context.item, [&](const NXMLStoreContext& part) { (this->*store)(part); });
    OnSettingsExchanged();
}

void NTarvikAudioEffectPlugin::StorePreset(const NXMLStoreContext& context) {
    if (context.isStoring) {
        Effect().StoreParameters(context.item);
    } else {
        Effect().LoadParameters(context.item);
    }
    StoreMIDI(context);
    lastPreset.Store(context);
}

void NTarvikAudioEffectPlugin::StoreMIDI(const NXMLStoreContext& context) {
    midiSlots.Store(context, NParameterMatcher(context.isStoring ? NStringList() : GetParameterIDs()));
}

// Slots

int NTarvikAudioEffectPlugin::PreviousSlot() const {
    const int active = activeSlot_, previous = previousSlot_;
    if (previous != active) return previous;
    return active == 0 ? 1 : 0;  // a state was loaded, whose active slot is that one
}

void NTarvikAudioEffectPlugin::SelectSlot(int slot) { SelectRequestedSlot({slot, stateCount_}); }

void NTarvikAudioEffectPlugin::SelectRequestedSlot(Request slot) {
    if (slot.value < 0 || slot.value >= slotCount || slot.value == activeSlot_) return;
    EditSettings([&] {
        const std::lock_guard guard(stateLock_);
        if (slot.stateCount != stateCount_) return;
        slots_[activeSlot_] = NXMLItem();
        StorePreset(NSaveTo(slots_[activeSlot_]));
        previousSlot_ = activeSlot_.exchange(slot.value);
        ExchangeSettings(NLoadFrom(slots_[slot.value]));
    });
}

void NTarvikAudioEffectPlugin::MoveToSlot(int slot, NXMLItem settingsToLeave) {
    if (slot < 0 || slot >= slotCount) return;
    const std::lock_guard guard(stateLock_);
    if (slot == activeSlot_) return;
    slots_[activeSlot_] = std::move(settingsToLeave);
    previousSlot_ = activeSlot_.exchange(slot);
    OnSettingsExchanged();
    OnStateEdited();
}

bool NTarvikAudioEffectPlugin::IsSlotUnused(int slot) const {
    const NTarvikAudioEffectPlugin newInstance(ProductName(), MakerName(), effect_);
    NXMLItem unused = newInstance.slots_.at(slot);
    const std::lock_guard guard(stateLock_);
    NXMLItem settings = slots_[slot];
    unused.name = settings.name;  // states give them one
    for (NXMLItem* item : {&unused, &settings})
        RemoveDisabledMIDISlots(*item);  // another slot may have left them
    return slot != activeSlot_ && settings == unused;
}

std::vector<double> NTarvikAudioEffectPlugin::GetSlotParameters(int slot) const {
    if (slot == activeSlot_) return GetParameters();
    NTarvikAudioEffectPlugin other(ProductName(), MakerName(), effect_);
    NXMLItem settings;
    {
        const std::lock_guard guard(stateLock_);
        settings = slots_.at(slot);
    }
    other.StoreSettings(NLoadFrom(settings));
    return other.GetParameters();
}

void NTarvikAudioEffectPlugin::SetDefaultSettingsToCurrent() {
    NPluginConfiguration::SetDefaultSettings(SaveState());
}
