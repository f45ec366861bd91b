#include "values/NLastPreset.h"

#include <mutex>

NPresetPlace NLastPreset::Get() const {
    const std::lock_guard guard(lock_);
    return place_;
}

void NLastPreset::Set(NPresetPlace place) {
    const bool isOther = place != Get();
    Restore(std::move(place));
    if (isOther && onChange) onChange();
}

void NLastPreset::Restore(NPresetPlace place) {
    const std::lock_guard guard(lock_);
    place_ = std::move(place);
}

void NLastPreset::Store(const NXMLStoreContext& context) {
    NPresetPlace place = Get();
    context.Store("CurrentPresetIndex", place.number);
    context.Store("CurrentPresetPath", place.path, {});
    if (!context.isStoring) Restore(std::move(place));
}
