#pragma once

#include "gui/core/NWindow.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

class NCheckBox;

/** Which of the surround channels are processed, and which speakers they are for. */
class NSurroundWindow final : public NWindow {
public:
    NSurroundWindow(NControl& owner, NTarvikAudioEffectPlugin& plugin);
    ~NSurroundWindow() override { HideWindow(); }

    /** Shows what the settings are now. */
    void Actualise() override;

private:
    NTarvikAudioEffectPlugin& plugin_;
    std::vector<NCheckBox*> channels_;
};
