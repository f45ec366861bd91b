#pragma once

#include <functional>

#include "plugin/NMIDIProcessor.h"

/** Hands what was played from the audio thread to one that shows it. If that is slow, the oldest is lost. */
class NMIDIActivity {
public:
    void Add(const NMIDIEvent& event) {
        const std::uint32_t type = static_cast<std::uint32_t>(event.type) + 1;  // so that 0 is none
        const int channel = event.isOfAnyChannel ? anyChannel : event.channel;
        events_[next_++ % events_.size()] = type << 24 | channel << 16 | event.number;
    }

    /** Calls a function with the type, the channel and the number of each event since the last time. */
    void TakeAll(const std::function<void(const NMIDIEvent& event)>& show) {
        for (unsigned index = next_, end = index + events_.size(); index != end; ++index) {
            const std::uint32_t event = events_[index % events_.size()].exchange(0);
            if (event == 0) continue;
            show({.type = static_cast<NMIDIEvent::Type>((event >> 24) - 1),
                  .channel = static_cast<int>(event >> 16 & 0xFF),
                  .isOfAnyChannel = (event >> 16 & 0xFF) == anyChannel,
                  .number = static_cast<int>(event & 0xFFFF)});
        }
    }

private:
    static constexpr int anyChannel = 0xFF;

    std::array<std::atomic<std::uint32_t>, 64> events_{};
    std::atomic<unsigned> next_ = 0;
};
