#include "plugin/NMIDIProcessor.h"

#include <algorithm>

using enum NMIDIEvent::Type;

static constexpr int sustainPedal = 64, allNotesOff = 123, monoMode = 126;  // controllers

void NMIDIProcessor::ProcessMessage(int sampleOffset, std::span<const std::uint8_t> message) {
    if (message.empty()) return;
    const auto read = [&](std::size_t index) { return index < message.size() ? message[index] & 0x7F : 0; };
    const int first = read(1), second = read(2);

    NMIDIEvent event;
    event.sampleOffset = sampleOffset;
    event.position = transport.position + sampleOffset * transport.tempo / (60 * hostSampleRate_);
    event.channel = message[0] & 0x0F;
    event.number = first;
    event.value = second / 127.0;

    switch (message[0] & 0xF0) {
        case 0x90:
            event.isOn = second > 0;
            [[fallthrough]];
        case 0x80:
            event.value = std::max(second - 1, 0) / 127.0;
            break;
        case 0xA0:
            event.type = Aftertouch;
            break;
        case 0xB0:
            event.type = Controller;
            break;
        case 0xC0:
            event.type = ProgramChange;
            break;
        case 0xD0:
            event.type = Aftertouch;
            event.number = NMIDIEvent::wholeChannel;
            event.value = first / 127.0;
            break;
        case 0xE0:
            event.type = PitchBend;
            event.value = (second * 128 + first) / 8191.5 - 1;
            break;
        default:
            return;
    }
    ProcessEvent(event);
}

void NMIDIProcessor::ProcessEvent(NMIDIEvent event) {
    if (event.isOfAnyChannel) event.channel = latestChannel_;
    if (event.channel < 0 || event.channel >= NMIDIEvent::channelCount) return;
    if (event.type == Note) return ProcessNote(event);
    event.channelHeldCount = channels_[event.channel].heldCount;
    OnMIDI(event);
    if (event.type == Controller) ProcessController(event);
}

void NMIDIProcessor::ProcessNote(NMIDIEvent event) {
    if (event.number < 0 || event.number >= keyCount) return;
    if (event.isOn) latestChannel_ = event.channel;
    auto& [keys, channelHeldCount, isSustaining] = channels_[event.channel];
    auto& [heldCount, sustainedCount] = keys[event.number];

    if (!event.isOn && heldCount == sustainedCount) return;
    if (!event.isOn && isSustaining) {
        ++sustainedCount;
    } else {
        const int change = event.isOn ? 1 : -1;
        heldCount += change;
        channelHeldCount += change;
    }
    event.heldCount = heldCount;
    event.channelHeldCount = channelHeldCount;
    event.isSustaining = isSustaining;
    OnMIDI(event);
}

void NMIDIProcessor::ProcessController(const NMIDIEvent& event) {
    if (event.number == sustainPedal)
        for (int channel = 0; channel < NMIDIEvent::channelCount; ++channel)
            if (event.IsFor(channel)) MovePedal(channel, event);
    if (event.number == allNotesOff || event.number == monoMode) {
        OnMIDI({.type = AllNotesOff, .sampleOffset = event.sampleOffset, .position = event.position});
        for (int channel = 0; channel < NMIDIEvent::channelCount; ++channel)
            EndNotes(channel, &Key::heldCount, event);
    }
}

void NMIDIProcessor::MovePedal(int channel, const NMIDIEvent& event) {
    bool& isSustaining = channels_[channel].isSustaining;
    isSustaining = event.value >= 0.5;
    if (!isSustaining) EndNotes(channel, &Key::sustainedCount, event);
}

/** Ends each note as often as it is held, or as it is held by the pedal. */
void NMIDIProcessor::EndNotes(int channel, int Key::*ending, const NMIDIEvent& cause) {
    auto& [keys, channelHeldCount, isSustaining] = channels_[channel];
    for (int number = 0; number < keyCount; ++number) {
        Key& key = keys[number];
        const int remaining = key.heldCount - key.*ending;
        key.sustainedCount = 0;
        while (key.heldCount > remaining)
            OnMIDI({.sampleOffset = cause.sampleOffset,
                    .position = cause.position,
                    .channel = channel,
                    .number = number,
                    .channelHeldCount = --channelHeldCount,
                    .heldCount = --key.heldCount});
    }
}

void NMIDIProcessor::OnMIDI(const NMIDIEvent& event) {
    for (NMIDIListener* listener : listeners_)
        if (event.type == AllNotesOff || listener->Hears(event.channel)) listener->ProcessMIDI(event);
}
