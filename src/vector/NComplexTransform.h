#pragma once

#include "vector/AlignedFloats.h"
#include "vector/NFFTPasses.h"

/** The Fourier transform of 2^order complex points in place, each a real part before its imaginary part. */
class NComplexTransform {
public:
    explicit NComplexTransform(int order);

    /** Multiplies the bins by `scale`. */
    void Forward(float* points, float scale = 1);
    void Inverse(float* bins, float scale = 1);

private:
    template <NFFTDirection Direction> void Transform(float* points, float scale);
    template <NFFTDirection Direction> void RunPasses(float* points, float scale);

    int lanes_, copies_;
    NFFTPasses passes_;
    NAlignedFloats factors_, work_;
};
