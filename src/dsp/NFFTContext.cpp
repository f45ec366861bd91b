#include "dsp/NFFTContext.h"

#include <bit>

#include "vector/VectorArrays.h"
#include "vector/VectorComplex.h"

void NFFTContext::SetSize(int size) {
    if (size == size_) return;
    fft_.emplace(std::countr_zero(static_cast<unsigned>(size)), NFFTScaling::Inverse);
    size_ = size;
}

void NFFTContext::Forward(float* samples) {
    fft_->Forward(samples);
    NVectorAddConstantFloatInPlace(samples, size_, 1e-15f);  // keeps subnormal numbers out of what follows
}

void NFFTContext::Inverse(float* spectrum) { fft_->Inverse(spectrum); }

void NFFTContext::Convolve(float* samples, const float* kernelSpectrum) {
    Forward(samples);
    samples[0] *= kernelSpectrum[0];
    samples[1] *= kernelSpectrum[1];
    NVectorMultiplyComplex(samples + 2, samples + 2, kernelSpectrum + 2, size_ / 2 - 1);
    Inverse(samples);
}
