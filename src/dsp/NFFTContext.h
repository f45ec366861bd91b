#pragma once

#include <optional>

#include "vector/fft/NRealFFT.h"

/** A Fourier transform of real samples whose size may change. Spectra are packed as those of NRealFFT. */
class NFFTContext {
public:
    /** Takes powers of two. Allocates only when the size changes. */
    void SetSize(int size);
    int Size() const { return size_; }

    void Forward(float* samples);

    /** Undoes Forward. */
    void Inverse(float* spectrum);

    /** Multiplies spectra, which convolves their samples. The product may take the place of one of them. */
    void Multiply(float* product, const float* a, const float* b) const;

private:
    int size_ = 0;
    std::optional<NRealFFT> fft_;
};
