#pragma once

#include "gui/controls/NContainer.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "values/NValueNumber.h"

class NButton;
class NSelector;
class NSwitcher;

/** What all plug-ins have along the bottom of their editor: how sound is processed, and slots to compare. */
class NControlBar final : public NContainer {
public:
    NControlBar(NControl& parent, NString name, NTarvikAudioEffectPlugin& plugin);

    ~NControlBar() override;

    /** Shows what the plug-in has now, which hosts and MIDI change, too. */
    void Actualise() override;

protected:
    /** The gain was measured for long enough. */
    void Refresh() override { TakeGain(); }

private:
    template <class Action>
    NButton& AddButton(NString name, NContentDataRef content, const NString& help, Action onClick);
    template <class Action> NButton& AddSwitch(NString name, const NString& help, Action onClick);

    void OnUpsamplingChanged();
    void OnSlotSelected();
    void Morph();
    void Copy();
    void Paste();

    /** Sound goes on meanwhile: it is what gets measured. */
    void MeasureGain(const NOnClickParams& click);
    void TakeGain();
    void EndMeasuring();
    void SetAutomaticGain(bool isOn);

    NTarvikAudioEffectPlugin& plugin_;
    NValueNumber<int> upsamplingFactor_{1, 1, 16};

    NSwitcher& upsampling_;
    NSelector& slots_;
    NButton* automaticGain_ = nullptr;
    NButton* setGain_ = nullptr;  // where the effect has an output gain
    NButton* difference_ = nullptr;
};
