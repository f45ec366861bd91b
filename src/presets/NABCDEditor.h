#pragma once

#include <set>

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
    ~NABCDEditor() override;

    /** All is as before when the user cancels it. */
    void Run();

private:
    using Positions = std::vector<double>;  // of all parameters

    /** Others may have selected another slot meanwhile. False when the host has loaded another state. */
    bool ReturnToSlot();
    void Mix();
    void SetParameters(const Positions& positions);
    void EndTouches();
    int FindFreeSlot() const;
    void OfferFreeSlot(NXMLItem settingsBefore);

    NTarvikAudioEffectPlugin& plugin_;
    const int slot_;  // that gets the mix
    const int stateCount_;
    NMorphPad& pad_;
    std::array<Positions, 4> corners_;
    std::set<int> touchedParameters_;  // since the handle of the pad is held
};
