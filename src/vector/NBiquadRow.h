#pragma once

#include "vector/NBiquadFilter.h"

/** Four filters of the second order, one after the other, which take as long as two NBiquadFilters. */
class NBiquadRow {
public:
    static constexpr int length = 4;

    /** Is added to each filter's input: silence would lead to subnormal numbers, which are slow. */
    static constexpr float background = 1e-15f;

    NBiquadRow();

    /** Keeps the history. */
    void SetTaps(int index, const NBiquadTaps& taps);

    /** The destination may be the source. */
    void Process(float* destination, const float* source, int count);

    /** Forgets all samples so far. */
    void Reset() { history_ = History(); }

private:
    // All of these have a place for each filter.

    struct History {
        NFourDoubles x1 = {}, x2 = {};  // the last two inputs
        NFourDoubles y1 = {}, y2 = {};  // the last two outputs
    };

    NFourDoubles Step(History& history, NFourDoubles inputs) const;
    void Filter(float* destination, const float* source, int count);

    NFourDoubles b0_, b1_, b2_, a1_, a2_;
    History history_;
};
