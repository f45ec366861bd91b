#pragma once

/** Taps and history of one filter of the second order, as the kernels want them. */
struct NBiquadSection {
    double b0 = 1, b1 = 0, b2 = 0;  // weights of an input in its own output and the next two
    double c1 = 0, c2 = 0;          // weights of an output in the next two
    double d0 = 0, d1 = 0;          // what all samples so far add to the next two outputs
};
