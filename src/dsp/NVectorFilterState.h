#pragma once

#include "vector/NBiquadFilter.h"

namespace NAudioFilters {
class Filter;
}

/** What one channel remembers of a filter section. */
class NVectorFilterState {
public:
    /** Follows a change of the section without a break. The destination may be the source. */
    void Process(const NAudioFilters::Filter& section, float* destination, const float* source, int count);

    /** Forgets all samples so far. */
    void Reset() { filter_.Reset(); }

private:
    NBiquadFilter filter_;
    int generation_ = 0;
};
