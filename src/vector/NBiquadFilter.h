#pragma once

/** a0 y[n] = b0 x[n] + b1 x[n-1] + b2 x[n-2] - a1 y[n-1] - a2 y[n-2] */
struct NBiquadTaps {
    double b0, b1, b2, a0, a1, a2;

    bool operator==(const NBiquadTaps&) const = default;
};

template <int lanes> struct NDoubleVector {
    typedef double Type __attribute__((vector_size(8 * lanes), aligned(8)));
};
using NFourDoubles = NDoubleVector<4>::Type;

/** Coefficients as the filter uses them, and its state. */
struct NBiquadSection {
    double b0, b1, b2;      // weights of an input in its own output and the next two
    double c1, c2;          // weights of an output in the next two
    double d0 = 0, d1 = 0;  // what all samples so far add to the next two outputs

    // Four outputs are computed at once. Their weights:
    NFourDoubles fromLast, fromSecondLast;  // for the two outputs before them
    NFourDoubles fromSums[4];               // for what the inputs add to each of the four
};

/** A second-order IIR filter for sound, computed in double precision. */
class NBiquadFilter {
public:
    NBiquadFilter() { SetTaps({1, 0, 0, 1, 0, 0}); }

    /** Keeps the state. Refuses taps with an a0 or b0 of 0. */
    bool SetTaps(const NBiquadTaps& taps);

    /** The destination may be the source. */
    void Process(float* destination, const float* source, int count);

    /** For filters in series: nothing is rounded to float between them. */
    void Process(double* destination, const double* source, int count);

    /** Forgets all samples so far. */
    void Reset();

private:
    NBiquadSection section_;
};
