#pragma once

#include "gui/core/NWindow.h"

class NMorphPad;
class NTarvikAudioEffectPlugin;

/**
 * Mixes the settings in the first four slots of a plug-in while they are heard.
 *
 *     NABCDEditor(editor, plugin).Run();
 */
class NABCDEditor final : public NWindow {
public:
    NABCDEditor(NControl& owner, NTarvikAudioEffectPlugin& plugin);
    ~NABCDEditor() override { HideWindow(); }

    /** All is as before when the user cancels it. */
    void Run();

private:
    using Positions = std::vector<double>;  // of all parameters

    void Mix();
    void SetParameters(const Positions& positions);
    void OfferFreeSlot(NXMLItem settingsBefore);

    NTarvikAudioEffectPlugin& plugin_;
    NMorphPad& pad_;
    std::array<Positions, 4> corners_;
};
