#pragma once

#include "vector/NBiquadLanes.h"

/** Four filters of the second order, one after the other, which take as long as two NBiquadFilters. */
class NBiquadRow {
public:
    static constexpr int length = 4;

    /** Is added to each filter's input: silence would lead to subnormal numbers, which are slow. */
    static constexpr float background = 1e-15f;

    NBiquadRow();

    /** Keeps the history. */
    void SetTaps(int index, const NBiquadTaps& taps) { filters_.SetTaps(index, taps); }

    /** The destination may be the source. */
    void Process(float* destination, const float* source, int count);

    /** Forgets all samples so far. */
    void Reset() { history_ = {}; }

private:
    void Filter(float* destination, const float* source, int count);

    using Filters = NBiquadLanes<length>;
    Filters filters_;
    Filters::History history_;
};
