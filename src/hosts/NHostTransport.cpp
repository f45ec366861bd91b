#include "hosts/NHostTransport.h"

#include <algorithm>
#include <cmath>

#include "core/NRound.h"

void NHostTransport::SetBarStart(double position) {
    const int beatsPerQuarter = std::max(1, transport_.denominator / 4);
    transport_.barStart = NRound(position * beatsPerQuarter) / beatsPerQuarter;
}

void NHostTransport::SetCycle(double start, double end) {
    const bool isCycle = end > start;
    transport_.cycleStart = isCycle ? start : -1;
    transport_.cycleEnd = isCycle ? end : -1;
}

void NHostTransport::SetPlaying(bool isPlaying) {
    constexpr double longestStep = 2;  // in quarter notes
    if (!isPlaying) {
        transport_.isPlaying = false;
        return;
    }
    if (std::abs(lastPosition_ - transport_.position) <= longestStep) transport_.isPlaying = true;
    lastPosition_ = transport_.position;
}
