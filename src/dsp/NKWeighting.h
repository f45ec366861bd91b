#pragma once

#include <vector>

#include "dsp/NAudioFilters.h"

/** Weights sound by how loud people hear each frequency, as ITU-R BS.1770 says. */
class NKWeighting {
public:
    /** Channels go on from where they are. */
    void Setup(double sampleRate, int channelCount);

    /** Forgets all samples so far. */
    void Reset();

    /** The destination may be the source. */
    void Process(int channel, float* destination, const float* source, int count);

private:
    using State = NAudioFilters::FilterBank<2>::State;

    NAudioFilters::FilterBank<2> filters_;
    std::vector<State> states_;
};
