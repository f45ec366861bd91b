/*
 * Computes the tables of complex factors for the Fourier transform, laid out in the order in which
 * the passes read them. Turn gives one point of the unit circle, the two public functions choose
 * which points are needed, and Append packs them into registers. The lanes given here must be
 * those of the kernel that reads the table.
 */
#include "vector/FFTFactors.h"

#include <cmath>
#include <numbers>

#include "vector/NComplex.h"

using Factor = NComplex<float>;

/** e^(-2 pi i k / count), with the same digits in every eighth of the circle. */
static Factor Turn(std::size_t k, std::size_t count) {
    // Sines and cosines are taken only of angles up to an eighth of a turn. For k = 5 of 16, the
    // remainder 1 gives (0.924, -0.383), and one quarter turn makes it (-0.383, -0.924).
    const std::size_t quarter = count / 4;
    const auto sine = [&](std::size_t place) {
        const double step = 2 * std::numbers::pi / count;
        return static_cast<float>(place <= quarter / 2 ? std::sin(place * step)
                                                       : std::cos((quarter - place) * step));
    };
    Factor turn = {sine(quarter - k % quarter), -sine(k % quarter)};
    for (; k >= quarter; k -= quarter) turn = {turn.im, -turn.re};
    return turn;
}

/** Appends a register of real parts, then one of imaginary parts. */
template <class FactorOfLane>
static void Append(NAlignedFloats& factors, int lanes, FactorOfLane factorOfLane) {
    const std::size_t block = factors.size();
    factors.resize(block + 2 * lanes);
    for (int lane = 0; lane < lanes; ++lane) {
        const Factor factor = factorOfLane(lane);
        factors[block + lane] = factor.re;
        factors[block + lanes + lane] = factor.im;
    }
}

NAlignedFloats FFTFactors(const NFFTPasses& passes, int lanes) {
    NAlignedFloats factors;
    factors.reserve(2 * (passes.points + lanes));
    const int* radix = passes.radices;
    // Starts at 4 because the first pass needs no factors. Where a register is longer than the
    // span, the remainder repeats the factors: with 8 lanes and span 4, lanes 4 to 7 equal lanes 0
    // to 3, one set for each part.
    for (std::size_t span = 4; span < passes.points; span *= *radix++)
        for (std::size_t place = 0; place < span; place += lanes)
            for (int part = 1; part < *radix; ++part)
                Append(factors, lanes,
                       [&](int lane) { return Turn(part * ((place + lane) % span), *radix * span); });
    return factors;
}

NAlignedFloats SplitFactors(std::size_t points, NFFTDirection direction, int lanes) {
    const auto factorAt = [&](std::size_t place) -> Factor {
        const Factor turn = Turn(place, 2 * points);
        if (direction == NFFTDirection::Inverse) return {turn.im, turn.re};
        return {static_cast<float>(0.5 + 0.5 * turn.im), -0.5f * turn.re};
    };
    NAlignedFloats factors;
    factors.reserve(points);
    // Place 1 stands in lane 0 of the first register, so a reader has to start at place 1 too.
    for (std::size_t place = 1; place < points / 2; place += lanes)
        Append(factors, lanes, [&](int lane) { return factorAt(place + lane); });
    return factors;
}
