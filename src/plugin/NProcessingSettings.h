#pragma once

#include <bitset>

#include "plugin/NChannelMode.h"

/** How sound goes through a plug-in. */
struct NProcessingSettings {
    static constexpr int surroundChannelCount = 8;

    NChannelMode channelMode = NChannelMode::LeftAndRight;
    std::bitset<surroundChannelCount> surroundEnables = 0xFF;  // the channels that the effect processes
    int upsamplingFactor = 1;                                  // to 16
    bool hasHighQualityUpsampling = true;
    bool hasAutomaticGain = false;  // makes the output as loud as the input
    int interpolationStep = 32;     // samples for which parameters stand still on their way to new values

    friend bool operator==(const NProcessingSettings&, const NProcessingSettings&) = default;
};
