#pragma once

#include "plugin/NAudioPlugin.h"
#include "plugin/NMIDIActivity.h"
#include "plugin/NMIDIControllerSlots.h"
#include "plugin/NPresetSource.h"
#include "values/NLastPreset.h"

/** Gives an effect what all plug-ins have: parameters that MIDI can play, presets, and a state. */
class NAudioEffectPluginToAudioPluginAdapter : public NAudioPlugin {
public:
    ~NAudioEffectPluginToAudioPluginAdapter() override { deferredWork_.Stop(); }

    NMIDIControllerSlots midiSlots;
    /** Lets a slot move another parameter. */
    void AssignParameter(NMIDISlot& slot, int index);

    NPresetTrigger presetTrigger;

    /** Before a host sees the plug-in. */
    void SetPresets(std::unique_ptr<NPresetSource> presets) { presets_ = std::move(presets); }
    NLastPreset lastPreset;

    /** Saves or loads what presets keep: the settings of the effect, and what MIDI plays. Throws when it
     * cannot load, and leaves them as they were. */
    void StoreSettings(const NXMLStoreContext& context);

    /** Gives every parameter any value. */
    void GenerateRandomSettings();
    /** Mixes presets. Returns 0 when there are too few. */
    int GenerateRandomSettingsSmart();

    /** Makes the output louder by a factor. False when the effect has no parameter for it. */
    bool AdjustOutputGain(double factor);

protected:
    NAudioEffectPluginToAudioPluginAdapter(NString productName, NString makerName, NEffectInterface effect,
                                           bool isSurround);

    void Store(const NXMLStoreContext& context) override;
    void OnParametersExchanged() override;
    void OnMIDI(const NMIDIEvent& event) override;
    void PrepareForProcessingOnce() override;
    void DoDeferredWork(NPluginEditor* editor) override;

private:
    /** Hosts can automate steps, too: when the value rises above two thirds. */
    struct StepParameter {
        NEffectParameter parameter;
        int step;
        double lastValue = 0;
    };

    void StepPresets(int step);
    void StorePreset(const NXMLStoreContext& context);

    std::array<StepParameter, 2> stepParameters_;
    std::unique_ptr<NPresetSource> presets_;
    std::atomic<int> presetStep_ = 0;  // that is still to be made
    NMIDIActivity activity_;
};
