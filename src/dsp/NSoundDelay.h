#pragma once

#include <algorithm>

#include "dsp/NDelayTap.h"

/** Gives back sound a number of samples later. The length may change while sound runs. */
class NSoundDelay {
public:
    /** Begins with silence and without delay. Up to the longest one, changing it allocates nothing. */
    void Setup(int longest, double fadeLength);

    /** Counts at once while no sound has come in, else as soon as there is enough of it. */
    void SetLength(int length);

    /** What came in so far does not come out any more. */
    void Forget() {
        tap_.Jump(0);
        known_ = 0;
    }

    /** The destination may be the source. */
    void Process(float* destination, const float* source, int count) {
        isStarting_ = false;
        if (length_ > 0 || tap_.LongestDelay() > 0) return Delay(destination, source, count);
        known_ = 0;
        if (destination != source) std::copy_n(source, count, destination);
    }

    /** The highest sample that is still to come out. */
    float GetPeak() const;

private:
    void Delay(float* destination, const float* source, int count);

    int length_ = 0;
    NDelayTap tap_;
    NSoundMemory memory_;
    int known_ = 0;  // samples in a row that have come into the memory
    bool isStarting_ = true;
};
