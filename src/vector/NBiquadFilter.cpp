#include "vector/NBiquadFilter.h"

#include "vector/VectorKernels.h"

bool NBiquadFilter::SetTaps(const NBiquadTaps& taps) {
    if (taps.a0 == 0 || taps.b0 == 0) return false;
    const double scale = 1 / taps.a0;
    section_.b0 = taps.b0 * scale;
    section_.b1 = taps.b1 * scale;
    section_.b2 = taps.b2 * scale;
    section_.c1 = -(taps.a1 * scale);
    section_.c2 = -(taps.a2 * scale);
    return true;
}

void NBiquadFilter::Process(const float* source, float* destination, int count) {
    VectorKernels().filterFloats(section_, source, destination, count);
}

void NBiquadFilter::Reset() { section_.d0 = section_.d1 = 0; }
