#pragma once

#include <set>

#include "gui/core/NWindow.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "presets/NControlPresetBar.h"

class NMIDISlotPanel;
class NPanel;

/** What MIDI does to a plug-in: it moves parameters and switches presets. Each change counts at once. */
class NMIDIWindow final : public NWindow {
public:
    /** Begins with a slot for controllers, which may be learning already. */
    NMIDIWindow(NControl& owner, NTarvikAudioEffectPlugin& plugin, int slot = 0, bool isLearning = false);
    ~NMIDIWindow() override { HideWindow(); }

    /** Shows what the settings are now. */
    void Actualise() override;

    /** Something was played, which slots may learn. */
    void Learn(const NMIDIEvent& event);

private:
    using Controller = std::pair<int, int>;  // its channel and number

    void AddPresetTrigger(NControl& page);
    void OnTriggerClicked();
    void NoticeFinePart(const Controller& controller);

    NTarvikAudioEffectPlugin& plugin_;
    const NControlPresetBar presets_;
    NMIDISlotPanel* controllers_ = nullptr;
    NMIDISlotPanel* notes_ = nullptr;
    NPanel* triggerForm_ = nullptr;
    NCaptionButton* triggerEnable_ = nullptr;
    NCaptionButton* triggerLearn_ = nullptr;

    Controller latestController_ = {-1, -1};
    std::int64_t latestMs_ = 0;  // when it was moved
    std::set<Controller> fineParts_;
};
