#pragma once

#include "plugin/NAudioEffectPluginToAudioPluginAdapter.h"

/** The plug-in of every product: eight slots hold settings to compare, A to H. */
class NTarvikAudioEffectPlugin final : public NAudioEffectPluginToAudioPluginAdapter {
public:
    static constexpr int slotCount = 8;

    /** Throws when the effect cannot be created. Needs a module. */
    NTarvikAudioEffectPlugin(NString productName, NString makerName, NEffectInterface effect);
    ~NTarvikAudioEffectPlugin() override { deferredWork_.Stop(); }

    int ActiveSlot() const { return activeSlot_; }
    /** The one before it, or the second where there was none. */
    int PreviousSlot() const { return previousSlot_; }
    /** Leaves the settings in the active slot, takes those of another, and tells the host. */
    void SelectSlot(int slot);
    /** Takes the settings along to another slot, and leaves others in the active one. */
    void MoveToSlot(int slot, NXMLItem settingsToLeave);
    /** The positions of all parameters in a slot. What is heard stays as it is. */
    std::vector<double> GetSlotParameters(int slot) const;

    /** New instances begin with the settings of this one. */
    void SetDefaultSettingsToCurrent();

private:
    void Store(const NXMLStoreContext& context) override;
    void OnMIDI(const NMIDIEvent& event) override;
    void DoDeferredWork(NPluginEditor* editor) override;

    static constexpr int noSlot = -1;

    const NEffectInterface effect_;
    std::array<NXMLItem, slotCount> slots_;
    std::atomic<int> activeSlot_ = 0;
    std::atomic<int> previousSlot_ = 1;
    std::atomic<int> requestedSlot_ = noSlot;  // by MIDI
};
