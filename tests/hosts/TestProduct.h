#pragma once

#include "plugin/NMIDIProcessor.h"
#include "tests/plugin/TestEffect.h"

/** An effect that notes what it hears of the host. */
class HostedEffect final : public TestEffect, public NMIDIListener {
public:
    HostedEffect() {
        description_.usesTransport = true;
        description_.inputBusCount = 2;
        description_.listener = this;
        description_.sendsMIDI = true;
        latest = this;
    }
    void ProcessMIDI(const NMIDIEvent& event) override { events.push_back(event); }

    std::vector<NMIDIEvent> events;
    static inline HostedEffect* latest = nullptr;
};
