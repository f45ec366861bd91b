#pragma once

#include "plugin/NAudioPlugin.h"
#include "plugin/NMIDIActivity.h"
#include "plugin/NMIDIControllerSlots.h"
#include "plugin/NPresetSource.h"
#include "values/NLastPreset.h"

/**
 * The plug-in of every product: an effect with presets, a state and parameters that MIDI can play. Eight
 * slots hold settings to compare, A to H.
 */
class NTarvikAudioEffectPlugin final : public NAudioPlugin {
public:
    static constexpr int slotCount = 8;

    /** Throws when the effect cannot be created. Needs a module. */
    NTarvikAudioEffectPlugin(NString productName, NString makerName, NEffectInterface effect);
    ~NTarvikAudioEffectPlugin() override { deferredWork_.Stop(); }

    NMIDIControllerSlots midiSlots;
    /** Lets a slot move another parameter. */
    void AssignParameter(NMIDISlot& slot, int index);
    /** The ID of the parameter that a slot moves. The slot keeps it, so that saved settings find it again. */
    NString GetAssignedParameter(NMIDISlot& slot);
    /** Saves or loads the slots alone. When it throws, they are as they were. */
    void StoreMIDISlots(const NXMLStoreContext& context);

    NPresetTrigger presetTrigger;

    /** Before a host sees the plug-in. */
    void SetPresets(std::unique_ptr<NPresetSource> presets) { presets_ = std::move(presets); }
    NLastPreset lastPreset;

    /**
     * Saves or loads what presets keep: the settings of the effect, and what MIDI plays. Throws when it
     * cannot load, and leaves them as they were.
     */
    void StoreSettings(const NXMLStoreContext& context);

    int ActiveSlot() const { return activeSlot_; }
    /** The slot that was active before. Where there was none, another one to compare with. */
    int PreviousSlot() const;
    /** Leaves the settings in the active slot, takes those of another, and tells the host. */
    void SelectSlot(int slot);
    /** Takes the settings along to another slot, and leaves others in the active one. */
    void MoveToSlot(int slot, NXMLItem settingsToLeave);
    /** Whether another than the active slot still has what it has in a new instance. */
    bool IsSlotUnused(int slot) const;
    /** The positions of all parameters in a slot. What is heard stays as it is. */
    std::vector<double> GetSlotParameters(int slot) const;

    /** Automatic gain is on for a moment, only to be measured. States do not keep it. */
    std::atomic<bool> isMeasuringGain = false;

    /** New instances begin with the settings of this one. */
    void SetDefaultSettingsToCurrent();

    /** Gives every parameter any value. */
    void GenerateRandomSettings();
    /** Mixes presets. Returns 0 when there are too few. */
    int GenerateRandomSettingsSmart();

private:
    /** Hosts can automate steps, too: when the value rises above two thirds. */
    struct StepParameter {
        NEffectParameter parameter;
        int step;
        double lastValue = 0;
    };

    void Store(const NXMLStoreContext& context) override;
    void StoreProcessingSettings(const NXMLStoreContext& context,
                                 NProcessingSettings& settings) const override;
    void OnParametersExchanged() override;
    void OnMIDI(const NMIDIEvent& event) override;
    void PrepareForProcessingOnce() override;
    void DoDeferredWork(NPluginEditor* editor) override;

    /** What the audio thread asks of others. It is void once another state has been loaded. */
    struct Request {
        int value = 0;
        int stateCount = 0;
    };

    void SelectRequestedSlot(Request slot);
    void RequestPresetStep(int step);
    void StepPresets(Request step);
    void StoreSlots(const NXMLStoreContext& context);
    void StoreStepParameters(const NXMLStoreContext& context);
    void KeepMIDISlots(NXMLItem& settings);
    using StoreFunction = void (NTarvikAudioEffectPlugin::*)(const NXMLStoreContext& context);
    void ExchangeSettings(const NXMLStoreContext& context,
                          StoreFunction store = &NTarvikAudioEffectPlugin::StorePreset);
    void StorePreset(const NXMLStoreContext& context);
    void StoreMIDI(const NXMLStoreContext& context);

    static constexpr int noSlot = -1;

    const NEffectInterface effect_;
    std::array<StepParameter, 2> stepParameters_;
    std::unique_ptr<NPresetSource> presets_;
    std::atomic<Request> presetStep_ = Request();  // that is still to be made
    std::optional<int> stepStateCount_;            // of the step that is being made
    NLastPreset restoredPreset_;                   // of the state that was loaded last
    NMIDIActivity activity_;

    std::array<NXMLItem, slotCount> slots_;
    std::atomic<int> activeSlot_ = 0;
    std::atomic<int> previousSlot_ = 1;
    std::atomic<Request> requestedSlot_ = Request{noSlot};  // by MIDI
};
