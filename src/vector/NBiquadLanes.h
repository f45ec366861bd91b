#pragma once

#include "vector/NBiquadFilter.h"

/** Filters of the second order that work at the same time, each in its lane of a vector. */
template <int laneCount> class NBiquadLanes {
public:
    using Doubles = typename NDoubleVector<laneCount>::Type;

    struct History {
        Doubles x1 = {}, x2 = {};  // the last two inputs
        Doubles y1 = {}, y2 = {};  // the last two outputs
    };

    void SetTaps(int lane, const NBiquadTaps& taps) {
        b0_[lane] = taps.b0 / taps.a0;
        b1_[lane] = taps.b1 / taps.a0;
        b2_[lane] = taps.b2 / taps.a0;
        a1_[lane] = taps.a1 / taps.a0;
        a2_[lane] = taps.a2 / taps.a0;
    }

    /** Moves each filter on by one sample, and answers their outputs. What is known first is added first. */
    [[gnu::always_inline]] Doubles Step(History& history, Doubles inputs) const {
        const auto [x1, x2, y1, y2] = history;
        const Doubles outputs = (b0_ * inputs + (b1_ * x1 + (b2_ * x2 - a2_ * y2))) - a1_ * y1;
        history = {inputs, x1, outputs, y1};
        return outputs;
    }

private:
    Doubles b0_, b1_, b2_, a1_, a2_;
};
