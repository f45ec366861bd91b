#pragma once

#include <algorithm>

#include "dsp/NCrossFade.h"
#include "dsp/NSoundMemory.h"

/** Reads what came into a memory some time ago. When that time changes, one sound fades into the other. */
class NDelayTap {
public:
    void SetFadeLength(double length) { fade_.SetLength(length); }

    void SetDelay(int delay) { delay_ = delay; }
    /** Does not fade. */
    void Jump(int delay) { delay_ = heard_ = next_ = delay; }

    /** How much of the past is still to be heard. */
    int LongestDelay() const { return std::max({delay_, heard_, next_}); }

    /** For samples that have just been written. */
    void Read(float* destination, const NSoundMemory& memory, int count);

private:
    int delay_ = 0;
    int heard_ = 0, next_ = 0;
    NCrossFade fade_;  // between these two
};
