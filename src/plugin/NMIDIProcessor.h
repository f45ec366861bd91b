#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <span>
#include <vector>

#include "core/NEventTarget.h"
#include "plugin/NTransport.h"

/** Something that is played, or moved on a keyboard. */
struct NMIDIEvent {
    enum class Type { Note, Aftertouch, PitchBend, Controller, ProgramChange, AllNotesOff };

    static constexpr int channelCount = 17;   // hosts may have one more than a cable
    static constexpr int wholeChannel = 255;  // for a note, where all keys feel the same pressure

    Type type = Type::Note;
    int sampleOffset = 0;         // into the block
    double position = 0;          // in the song, in quarter notes
    int channel = 0;              // from 0 on
    bool isOfAnyChannel = false;  // the host tells none: it is for all, and gets that of the latest note
    int number = 0;               // of the note, the controller or the program
    double value = 0;             // from 0 to 1; a pitch bend goes from -1 to 1

    bool isOn = false;  // of a note

    // How things are after it, filled in by the processor.
    int channelHeldCount = 0;  // notes of the channel that are held, by a key or by the pedal
    int heldCount = 0;         // how often this one is
    bool isSustaining = false;

    bool IsFor(int other) const { return isOfAnyChannel || channel == other; }
};

/** Hears what is played, on the audio thread. */
class NMIDIListener {
public:
    virtual ~NMIDIListener() = default;
    virtual void ProcessMIDI(const NMIDIEvent& event) = 0;

    /** The end of all notes reaches every listener. */
    bool Hears(int channel) const { return (channelMask >> channel & 1) && (!isEnabled || *isEnabled); }

    std::uint32_t channelMask = 0xFFFFFFFF;        // a bit for each channel that it listens to
    const std::atomic<bool>* isEnabled = nullptr;  // it always listens where there is none
};

/** Reads MIDI messages, keeps track of the notes that are held, and passes on what is played. */
class NMIDIProcessor : public NEventTarget {
public:
    /** A message as it comes through a cable. What is missing at its end counts as 0. */
    void ProcessMessage(int sampleOffset, std::span<const std::uint8_t> message);

    /** Ignores notes that do not exist, and ends of notes that nobody holds. */
    void ProcessEvent(NMIDIEvent event);

    /** Before the first block. */
    void AddListener(NMIDIListener& listener) { listeners_.push_back(&listener); }

    NTransport transport;  // as the host last told it

protected:
    /** What is played, with the notes that end when the pedal is released or all notes go off. */
    virtual void OnMIDI(const NMIDIEvent& event);

    std::atomic<double> hostSampleRate_ = 44100;

private:
    static constexpr int keyCount = 128;

    struct Key {
        int heldCount = 0;
        int sustainedCount = 0;  // of these, by the pedal only
    };
    struct Channel {
        std::array<Key, keyCount> keys;
        int heldCount = 0;
        bool isSustaining = false;
    };

    void ProcessNote(NMIDIEvent event);
    void ProcessController(const NMIDIEvent& event);
    void MovePedal(int channel, const NMIDIEvent& event);
    void EndNotes(int channel, int Key::*ending, const NMIDIEvent& cause);

    std::vector<NMIDIListener*> listeners_;
    std::array<Channel, NMIDIEvent::channelCount> channels_;
    int latestChannel_ = 0;  // that a note was played on
};
