#pragma once

/** a0 y[n] = b0 x[n] + b1 x[n-1] + b2 x[n-2] - a1 y[n-1] - a2 y[n-2] */
struct NBiquadTaps {
    double b0, b1, b2, a0, a1, a2;
};

typedef double NFourDoubles __attribute__((vector_size(32), aligned(8)));

/** Taps as the filter uses them, what follows from them, and history. */
struct NBiquadSection {
    double b0, b1, b2;      // weights of an input in its own output and the next two
    double c1, c2;          // weights of an output in the next two
    double d0 = 0, d1 = 0;  // what all samples so far add to the next two outputs

    // Weights in four outputs at once:
    NFourDoubles fromLast, fromSecondLast;  // of the two outputs before them
    NFourDoubles fromSums[4];               // of what the inputs add to each of the four
};

/** A filter of the second order for sound, computed in double precision. */
class NBiquadFilter {
public:
    NBiquadFilter() { SetTaps({1, 0, 0, 1, 0, 0}); }

    /** Keeps the history. Refuses taps with an a0 or b0 of 0. */
    bool SetTaps(const NBiquadTaps& taps);

    /** The destination may be the source. */
    void Process(float* destination, const float* source, int count);

    /** For filters in a row, with nothing rounded to float between them. */
    void Process(double* destination, const double* source, int count);

    /** Forgets all samples so far. */
    void Reset();

private:
    NBiquadSection section_;
};
