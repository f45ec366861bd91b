#pragma once

#include "plugin/NEffectParameter.h"
#include "plugin/NMIDIProcessor.h"
#include "plugin/NNoteControllerMode.h"
#include "plugin/NParameterMatcher.h"
#include "plugin/NRangeMode.h"
#include "xml/NXMLStoreContext.h"

class NAudioPlugin;
class NAutomationAdapter;

/** What a slot can listen to, beside the controllers, which have the numbers before these. */
namespace NMIDISource {
enum { Aftertouch = 128, PitchBend, VelocityOnAndOff, VelocityOn };
}

/** Whether that is what was played. */
bool IsMIDISource(int source, const NMIDIEvent& event);

/** Lets something that is played move a parameter. Settings may change while it does. */
struct NMIDISlot {
    NMIDISlot();
    bool Hears(const NMIDIEvent& event) const;

    NEffectParameter enabled;
    NEffectParameter value;     // one end of the range that the parameter moves in
    NEffectParameter maxValue;  // the other
    NEffectParameter channel;   // 0 for all

    std::atomic<int> parameterIndex = 0;
    NString parameterName;  // by which saved settings find it again
    void FindParameter(const NParameterMatcher& matcher);

protected:
    void Store(const NXMLStoreContext& context, double defaultMaxValue, const NParameterMatcher& matcher);
};

/** For controllers, pressure, pitch bends and velocities. */
struct NControllerSlot : NMIDISlot {
    NControllerSlot();
    std::array<NEffectParameter*, 5> HostParameters() {
        return {&enabled, &value, &maxValue, &range, &invert};
    }

    bool IsMovedBy(const NMIDIEvent& event) const;
    /** Where the parameter goes when the source is at a position from -1 to 1. */
    double Map(double position) const;
    void Store(const NXMLStoreContext& context, const NParameterMatcher& matcher);

    NEffectParameter range;
    NEffectParameter rangeMode;
    NEffectParameter invert;
    NEffectParameter controller;  // MIDI controller number or NMIDISource
};

/** For notes. */
struct NNoteControllerSlot : NMIDISlot {
    NNoteControllerSlot();
    std::array<NEffectParameter*, 3> HostParameters() { return {&enabled, &value, &maxValue}; }

    /**
     * Where a parameter goes that is at a position now; nothing when the event does not move it. The pitch is
     * that of the last note, in semitones, as it is bent.
     */
    std::optional<double> Map(const NMIDIEvent& event, double pitch, double position) const;
    void Store(const NXMLStoreContext& context, const NParameterMatcher& matcher);

    NEffectParameter mode;
    NEffectParameter note;
};

/** Lets something that is played step through presets: to the next one upwards, and back downwards. */
class NPresetTrigger {
public:
    NPresetTrigger();

    NEffectParameter enabled;
    NEffectParameter controller;  // MIDI controller number or NMIDISource
    NEffectParameter channel;     // 0 for all

    /** By how many presets an event steps on. */
    int GetStep(const NMIDIEvent& event);
    void Store(const NXMLStoreContext& context);

private:
    double lastPosition_ = 0.5;
};

/** All that lets MIDI play the parameters of a plug-in. */
class NMIDIControllerSlots {
public:
    static constexpr int slotCount = 32;

    NMIDIControllerSlots();

    std::array<NControllerSlot, slotCount> controllers;
    std::array<NNoteControllerSlot, slotCount> noteControllers;
    std::atomic<bool> areControllersEnabled = false;
    std::atomic<bool> areNoteControllersEnabled = false;

    /** For hosts, which can automate most settings. */
    std::vector<std::unique_ptr<NAutomationAdapter>> CreateParameters();

    void Process(const NMIDIEvent& event, NAudioPlugin& plugin);
    /** Finds the parameters of all slots by their names, after their indices have changed. */
    void FindParameters(const NParameterMatcher& matcher);
    void Store(const NXMLStoreContext& context, const NParameterMatcher& matcher);

private:
    struct Pitch {
        double lastNote = 0;
        double bend = 0;
    };
    std::array<Pitch, NMIDIEvent::channelCount> pitches_;
};
