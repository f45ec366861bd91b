#pragma once

#include "vector/fft/NComplexTransform.h"

/** Which direction divides by the number of samples; with Both, each divides by its square root. */
enum class NFFTScaling { None, Forward, Inverse, Both };

/**
 * The Fourier transform of 2^order real samples in place. The spectrum takes as much room as the samples:
 * first the bins at 0 and at half the sample rate, which are real, then the real and the imaginary part of
 * each bin in between.
 */
class NRealFFT {
public:
    /** Takes orders from 0 to 27. */
    NRealFFT(int order, NFFTScaling scaling);

    void Forward(float* samples);
    void Inverse(float* spectrum);

private:
    void ForwardShort(float* samples);
    void InverseShort(float* spectrum);

    std::size_t count_;
    float forwardScale_, inverseScale_;
    NComplexTransform transform_;
    int lanes_;
    NAlignedFloats forwardFactors_, inverseFactors_;
};
