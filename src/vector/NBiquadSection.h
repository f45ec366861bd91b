#pragma once

typedef double NFourDoubles __attribute__((vector_size(32), aligned(8)));

/** A filter of the second order as the kernels see it: taps, what follows from them, and history. */
struct NBiquadSection {
    double b0, b1, b2;      // weights of an input in its own output and the next two
    double c1, c2;          // weights of an output in the next two
    double d0 = 0, d1 = 0;  // what all samples so far add to the next two outputs

    // Weights in four outputs at once:
    NFourDoubles fromLast, fromSecondLast;  // of the two outputs before them
    NFourDoubles fromSums[4];               // of what the inputs add to each of the four
};
