#pragma once

#include "vector/ComplexFloats.h"
#include "vector/fft/NFFTPasses.h"

namespace simd {

/**
 * The step between a transform of n complex points and one of 2n real samples, two of which make a point:
 * turns the spectrum of the points into that of the samples (Forward) or back (Inverse), in place. Bins k and
 * n - k together tell the spectra of the even and of the odd samples.
 */
template <int Lanes, NFFTDirection Direction>
void ConvertRealSpectrum(float* spectrum, std::size_t points, const float* factors) {
    constexpr bool isForward = Direction == NFFTDirection::Forward;
    const float even = spectrum[0], odd = spectrum[1];
    spectrum[0] = even + odd;
    spectrum[1] = even - odd;

    const InterleavedComplex<Lanes> bins{spectrum};
    for (std::size_t low = 1; low < points / 2; low += Lanes, factors += 2 * Lanes) {
        const std::size_t high = points + 1 - low - Lanes;
        const ComplexFloats<Lanes> a = bins.ReadAt(low), b = ReversedConjugates(bins.ReadAt(high));
        const ComplexFloats<Lanes> turned = (a - b) * ReadBlock<Lanes>(factors);
        bins.WriteAt(low, (isForward ? b : a + b) + turned);
        bins.WriteAt(high, ReversedConjugates((isForward ? a : a + b) - turned));
    }
}

}  // namespace simd
