#include "vector/NBiquadFilter.h"

#include "vector/VectorKernels.h"

bool NBiquadFilter::SetTaps(const NBiquadTaps& taps) {
    if (taps.a0 == 0 || taps.b0 == 0) return false;
    const double scale = 1 / taps.a0;
    section_.b0 = taps.b0 * scale;
    section_.b1 = taps.b1 * scale;
    section_.b2 = taps.b2 * scale;
    const double c1 = section_.c1 = -(taps.a1 * scale);
    const double c2 = section_.c2 = -(taps.a2 * scale);

    // r: what an output adds to the second, third and fourth after it; s: what the output before it adds.
    const double r2 = c1 * c1 + c2, r3 = (r2 + c2) * c1, r4 = r2 * c2 + c1 * r3;
    const double s2 = c1 * c2, s3 = c2 * c2 + c1 * s2, s4 = c2 * s2 + c1 * s3;
    section_.fromLast = NFourDoubles{c1, r2, r3, r4};
    section_.fromSecondLast = NFourDoubles{c2, s2, s3, s4};
    section_.fromSums[0] = NFourDoubles{1, c1, r2, r3};
    section_.fromSums[1] = NFourDoubles{0, 1, c1, r2};
    section_.fromSums[2] = NFourDoubles{0, 0, 1, c1};
    section_.fromSums[3] = NFourDoubles{0, 0, 0, 1};
    return true;
}

void NBiquadFilter::Process(const float* source, float* destination, int count) {
    VectorKernels().filterFloats(section_, source, destination, count);
}

void NBiquadFilter::Process(const double* source, double* destination, int count) {
    VectorKernels().filterDoubles(section_, source, destination, count);
}

void NBiquadFilter::Reset() { section_.d0 = section_.d1 = 0; }
