#include "presets/NControlPresetBar.h"

#include "gui/core/NWindows.h"

void NControlPresetBar::Install(NWindows& windows) {
    windows.addPresetButtons = [](NControl& caption, NControlPresets presets) {
        caption.attachments.Attach(std::make_unique<NControlPresetBar>(caption, std::move(presets)));
    };
}

NControlPresetBar::NControlPresetBar(NControl& caption, NControlPresets presets)
    : manager_({.kind = std::move(presets.kind),
                .store = std::move(presets.store),
                .load = std::move(presets.load),
                .currentPreset = currentPreset_,
                .draw = std::move(presets.draw)}),
      bar_(caption, manager_, {.hasRandomButton = presets.hasRandomButton}) {}
