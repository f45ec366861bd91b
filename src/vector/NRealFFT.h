#pragma once

#include "vector/NComplexTransform.h"

/** Which direction divides by the count of samples; with Both, each divides by its root. */
enum class NFFTScaling { None, Forward, Inverse, Both };

/**
 * The Fourier transform of 2^order samples in place.
 * The spectrum begins with the bins of the constant part and of half the sample rate, which are real. The
 * real and the imaginary part of each bin in between follow.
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
    NComplexTransform points_;
    int lanes_;
    NAlignedFloats forwardFactors_, inverseFactors_;
};
