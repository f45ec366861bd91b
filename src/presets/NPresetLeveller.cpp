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
    if (playedCount_ >= std::ssize(presets)) return false;
    const NXMLItem& next = *presets[playedCount_++];
    library_.LoadPreset(next);
    played_ = &next;
    return true;
}

void NPresetLeveller::StorePlayed() {
    const NXMLItem* const played = std::exchange(played_, nullptr);
    if (!played) return;
    NEffectParameter* const gain = plugin_.TakeAutomaticGain();
    const double position = gain ? gain->Position() : 0;
    library_.LoadPreset(*played);  // without what the song has automated meanwhile
    if (gain) plugin_.EditParameter(*gain, position);
    library_.AdjustPreset(*played);
}
