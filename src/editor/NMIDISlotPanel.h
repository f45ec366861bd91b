#pragma once

#include <functional>

#include "gui/controls/NContainer.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

class NButton;
class NCheckBox;
class NListBox;

/** The slots of a kind: a list of them, and beside it the settings of the selected one. */
class NMIDISlotPanel final : public NPanel {
public:
    /** A setting of a slot, as the user sees it. */
    struct Setting {
        NString label;
        NString help;
        NEffectParameter& parameter;
        bool isPosition = false;  // it is a position of the parameter that the slot moves
    };
    struct Slot {
        NMIDISlot& slot;
        std::vector<Setting> source;  // what it listens to
        std::vector<Setting> values;  // where the slot leads it
    };

    NMIDISlotPanel(NControl& parent, NString name, NTarvikAudioEffectPlugin& plugin, std::vector<Slot> slots,
                   std::atomic<bool>& isEnabled);

    /** Shows what the slots are now. */
    void Actualise() override;

    void Select(int slot, bool isLearning);

    /** Calls a function with each slot that shall listen to what is played next. */
    void Learn(const std::function<void(int slot)>& learn);

private:
    NPanel& AddSection(NString name, const NString& caption);
    void AddSetting(NContainer& form, const Setting& setting);
    Slot& GetSelected();

    void ShowSelected();
    void OnEnableClicked();
    void OnLearnClicked();
    void ChooseParameter();

    NTarvikAudioEffectPlugin& plugin_;
    std::vector<Slot> slots_;
    std::vector<bool> areLearning_;
    std::atomic<bool>& isEnabled_;

    NListBox& list_;
    NPanel& settings_;
    NCaptionButton* enableButton_ = nullptr;
    NButton* parameterButton_ = nullptr;
    NCheckBox* invert_ = nullptr;  // only controllers have it
    NCaptionButton* learnButton_ = nullptr;
};
