#include "plugin/NTarvikAudioEffectPlugin.h"

#include "plugin/NPluginConfiguration.h"

NTarvikAudioEffectPlugin::NTarvikAudioEffectPlugin(NString productName, NString makerName,
                                                   NEffectInterface effect)
    : NAudioEffectPluginToAudioPluginAdapter(
          std::move(productName), std::move(makerName), effect,
          NPluginConfiguration::Get(NPluginConfiguration::Switch::Surround)),
      effect_(effect) {
    StoreSettings({true, slots_[0]});
    slots_.fill(NXMLItem(slots_[0]));
    NGuard([&] {
        if (std::optional<NXMLItem> settings = NPluginConfiguration::GetDefaultSettings())
            LoadState(std::move(*settings));
    });
}

void NTarvikAudioEffectPlugin::SetDefaultSettingsToCurrent() {
    NPluginConfiguration::SetDefaultSettings(SaveState());
}

void NTarvikAudioEffectPlugin::SelectSlot(int slot) {
    if (slot < 0 || slot >= slotCount) return;
    {
        const std::lock_guard guard(stateLock_);
        if (slot == activeSlot_) return;
        slots_[activeSlot_] = NXMLItem();
        StoreSettings({true, slots_[activeSlot_]});
        previousSlot_ = activeSlot_.exchange(slot);
        StoreSettings({false, slots_[slot]});
    }
    SendAllParametersToHost();
}

void NTarvikAudioEffectPlugin::MoveToSlot(int slot, NXMLItem settingsToLeave) {
    if (slot < 0 || slot >= slotCount) return;
    const std::lock_guard guard(stateLock_);
    if (slot == activeSlot_) return;
    slots_[activeSlot_] = std::move(settingsToLeave);
    previousSlot_ = activeSlot_.exchange(slot);
}

std::vector<double> NTarvikAudioEffectPlugin::GetSlotParameters(int slot) const {
    const auto list = [&](const NAudioPlugin& plugin) {
        std::vector<double> positions(GetParameterCount());
        for (int index = 0; index < GetParameterCount(); ++index)
            positions[index] = plugin.GetParameter(index);
        return positions;
    };
    if (slot == activeSlot_) return list(*this);
    NTarvikAudioEffectPlugin other(ProductName(), MakerName(), effect_);
    NXMLItem settings;
    {
        const std::lock_guard guard(stateLock_);
        settings = slots_.at(slot);
    }
    other.StoreSettings({false, settings});
    return list(other);
}

void NTarvikAudioEffectPlugin::Store(const NXMLStoreContext& context) {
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
    NAudioEffectPluginToAudioPluginAdapter::Store(context);
}

void NTarvikAudioEffectPlugin::OnMIDI(const NMIDIEvent& event) {
    NAudioEffectPluginToAudioPluginAdapter::OnMIDI(event);
    if (event.type != NMIDIEvent::Type::ProgramChange) return;
    requestedSlot_ = event.number % slotCount;
    deferredWork_.Request();
}

void NTarvikAudioEffectPlugin::DoDeferredWork(NPluginEditor* editor) {
    SelectSlot(requestedSlot_.exchange(noSlot));
    NAudioEffectPluginToAudioPluginAdapter::DoDeferredWork(editor);
}
