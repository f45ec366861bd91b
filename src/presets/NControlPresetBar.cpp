#include "presets/NControlPresetBar.h"

#include "gui/core/NWindows.h"

void NControlPresetBar::Install(NWindows& windows) {
    windows.addPresetButtons = [](NControl& caption, NControlPresets presets) {
        auto bar = std::make_unique<NControlPresetBar>(caption, std::move(presets));
        return &caption.attachments.Attach(std::move(bar));
    };
}

NControlPresetBar::NControlPresetBar(NControl& caption, NControlPresets presets)
    : manager_({.kind = std::move(presets.kind),
                .store = std::move(presets.store),
                .load = std::move(presets.load),
                .lastPreset = presets.lastPreset ? *presets.lastPreset : ownLastPreset_,
                .draw = std::move(presets.draw),
                .fits = std::move(presets.fits)}),
      bar_(caption, manager_, {.hasRandomButton = presets.hasRandomButton}) {}
