#pragma once

#include "vector/ComplexFloats.h"
#include "vector/NFFTPasses.h"

/**
 * Makes the spectrum of real samples from that of points which hold two of them each, or goes back.
 * A bin and the one opposite tell what belongs to the even samples and what to the odd ones.
 */
template <int Lanes, NFFTDirection Direction>
void SplitSpectrum(float* spectrum, std::size_t points, const float* factors) {
    constexpr bool isForward = Direction == NFFTDirection::Forward;
    const float even = spectrum[0], odd = spectrum[1];
    spectrum[0] = even + odd;
    spectrum[1] = even - odd;

    const ComplexPairs<Lanes> bins{spectrum};
    for (std::size_t place = 1; place < points / 2; place += Lanes, factors += 2 * Lanes) {
        const std::size_t opposite = points + 1 - place - Lanes;
        const ComplexFloats<Lanes> a = bins.ReadAt(place), b = Mirrored(bins.ReadAt(opposite));
        const ComplexFloats<Lanes> turned = (a - b) * ReadBlock<Lanes>(factors);
        bins.WriteAt(place, (isForward ? b : a + b) + turned);
        bins.WriteAt(opposite, Mirrored((isForward ? a : a + b) - turned));
    }
}
