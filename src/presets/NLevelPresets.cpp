#include "presets/NLevelPresets.h"

#include "core/NThread.h"
#include "core/NTranslate.h"
#include "gui/dialogs/NProgressWindow.h"
#include "gui/dialogs/NTellFailure.h"
#include "presets/NPresetLeveller.h"

void NLevelPresets(NControl& owner, NTarvikAudioEffectPlugin& plugin, NPresetManager& presets) {
    constexpr int stepMs = 50;
    constexpr int stepCount = NPresetLeveller::playingMs / stepMs;  // for each preset
    NTellFailure(owner, [&] {
        NPresetLeveller leveller(plugin, presets);
        NProgressWindow progress(&owner);
        progress.SetStep(NTranslate("Processing presets"), 0, leveller.GetPresetCount());
        progress.Show();
        while (leveller.PlayNext()) {
            for (int step = 0; step < stepCount; ++step) {
                NSleep(stepMs);
                progress.AddProgress(1.0 / stepCount);
            }
        }
    });
}
