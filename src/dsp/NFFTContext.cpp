/*
 * Keeps a real Fourier transform for the current size and works on packed spectra in place.
 * SetSize must come first, as there is no transform before it.
 */
#include "dsp/NFFTContext.h"

#include <bit>

#include "vector/VectorArrays.h"
#include "vector/VectorComplex.h"

void NFFTContext::SetSize(int size) {
    if (size == size_) return;
    // The transform takes the exponent: 10 for 1024 samples.
    fft_.emplace(std::countr_zero(static_cast<unsigned>(size)), NFFTScaling::Inverse);
    size_ = size;
}

void NFFTContext::Forward(float* samples) {
    fft_->Forward(samples);
    NVectorAddConstantFloatInPlace(samples, size_, 1e-15f);  // keeps subnormal numbers out of what follows
}

void NFFTContext::Inverse(float* spectrum) { fft_->Inverse(spectrum); }

void NFFTContext::Multiply(float* product, const float* a, const float* b) const {
    // The first two floats are separate real values, for 0 Hz and half the sample rate. A complex
    // product would mix them.
    product[0] = a[0] * b[0];
    product[1] = a[1] * b[1];
    NVectorMultiplyComplex(product + 2, a + 2, b + 2, size_ / 2 - 1);
}
