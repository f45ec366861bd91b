#include "presets/NPresetLeveller.h"

#include "plugin/NTarvikAudioEffectPlugin.h"
#include "presets/NPresetItems.h"

NPresetLeveller::NPresetLeveller(NTarvikAudioEffectPlugin& plugin, NPresetManager& presets)
    : plugin_(plugin), library_(presets) {
    plugin.EditProcessingSettings([](auto& settings) { settings.hasAutomaticGain = true; });
}

int NPresetLeveller::GetPresetCount() const {
    return static_cast<int>(NListPresets(library_.Presets()).size());
}

bool NPresetLeveller::PlayNext() {
    StorePlayed();
    const std::vector<const NXMLItem*> presets = NListPresets(library_.Presets());
    if (playedCount_ >= GetPresetCount()) return false;
    const NXMLItem& next = *presets[playedCount_++];
    library_.LoadPreset(next);
    played_ = &next;
    return true;
}

void NPresetLeveller::StorePlayed() {
    const NXMLItem* const played = std::exchange(played_, nullptr);
    if (!played) return;
    plugin_.TakeAutomaticGain();
    library_.AdjustPreset(*played);
}
