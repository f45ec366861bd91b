#include "dsp/NLevelMeter.h"

#include <algorithm>
#include <cmath>

void NLevelMeter::SetSampleRate(double sampleRate) {
    constexpr double releaseTime = 0.6, holdTime = 2;  // in seconds
    releaseLength_ = releaseTime * sampleRate;
    holdLength_ = static_cast<int>(holdTime * sampleRate);
}

void NLevelMeter::Feed(int channel, double level, int sampleCount) {
    Channel& shown = channels_[channel];
    shown.level = std::max(level, shown.level * std::exp(-sampleCount / releaseLength_));

    shown.sinceHeld += sampleCount;
    if (level > shown.held || shown.sinceHeld >= holdLength_) {
        shown.held = level;
        shown.sinceHeld = 0;
    }
    if (level > maximum_) maximum_ = level;
}

void NLevelMeter::Reset() {
    for (Channel& channel : channels_) {
        channel.level = channel.held = 0;
        channel.sinceHeld = 0;
    }
    maximum_ = 0;
}
