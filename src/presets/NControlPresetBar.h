#pragma once

#include "gui/core/NControlPresets.h"
#include "presets/NPresetBar.h"

class NWindows;

/** The preset buttons of a control with settings of its own, such as a colour. They belong to a caption. */
class NControlPresetBar final : public NPresetButtons {
public:
    /** From now on, all controls that have presets get buttons for them. */
    static void Install(NWindows& windows);

    NControlPresetBar(NControl& caption, NControlPresets presets);

    void ShowPresets() override { bar_.ShowWindow(); }
    void LoadRandomMix() override { bar_.LoadRandomMix(); }

private:
    NLastPreset ownLastPreset_;
    NPresetManager manager_;
    NPresetBar bar_;
};
