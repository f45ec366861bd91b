#pragma once

#include "vector/AlignedFloats.h"
#include "vector/fft/NFFTPasses.h"

/** The Fourier transform of 2^order complex points in place, each its real part before its imaginary part. */
class NComplexTransform {
public:
    explicit NComplexTransform(int order);

    /** Multiplies the bins by `scale`. */
    void Forward(float* points, float scale = 1);

    /** Multiplies the points by `scale`. */
    void Inverse(float* bins, float scale = 1);

private:
    template <NFFTDirection Direction> void Transform(float* points, float scale);
    template <NFFTDirection Direction> void RunPasses(float* points, float scale);

    int lanes_;
    int copies_;  // of the points, where they are fewer than a transform takes
    NFFTPasses passes_;
    NAlignedFloats twiddleFactors_, work_;
};
