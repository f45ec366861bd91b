/*
 * Computes the factors of the complex passes and of the real spectrum conversion, laid out in the
 * order in which those loops read them. Both tables take their roots from one function and store
 * them as registers of real and imaginary parts, so they fit only the number of lanes they were
 * made for.
 */
#include "vector/fft/TwiddleFactors.h"

#include <cmath>
#include <numbers>

#include "vector/NComplex.h"

using Factor = NComplex<float>;

/** e^(-2 pi i k / count). Each eighth of the circle has the same digits, so that symmetric bins do, too. */
static Factor RootOfUnity(std::size_t k, std::size_t count) {
    const std::size_t quarter = count / 4;
    // Takes angles from 0 to a quarter, in steps of 1/count of the circle, and calls sin or cos
    // for at most an eighth.
    const auto sine = [&](std::size_t angle) {
        const double step = 2 * std::numbers::pi / count;
        return static_cast<float>(angle <= quarter / 2 ? std::sin(angle * step)
                                                       : std::cos((quarter - angle) * step));
    };
    Factor root = {sine(quarter - k % quarter), -sine(k % quarter)};
    // Each round multiplies by -i, a quarter turn. For k = 7 of 16, the root at 3 is about (0.38,
    // -0.92), and one turn makes it (-0.92, -0.38).
    for (; k >= quarter; k -= quarter) root = {root.im, -root.re};
    return root;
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

NAlignedFloats simd::MakeTwiddleFactors(const NFFTPasses& passes, int lanes) {
    NAlignedFloats factors;
    factors.reserve(2 * (passes.points + lanes));
    const int* radix = passes.radices;
    for (std::size_t length = 4; length < passes.points; length *= *radix++)
        for (std::size_t bin = 0; bin < length; bin += lanes)
            for (int k = 1; k < *radix; ++k)
                Append(factors, lanes,
                       [&](int lane) { return RootOfUnity(k * ((bin + lane) % length), *radix * length); });
    return factors;
}

NAlignedFloats simd::MakeRealSpectrumFactors(std::size_t points, NFFTDirection direction, int lanes) {
    const auto factorOfBin = [&](std::size_t bin) -> Factor {
        const Factor root = RootOfUnity(bin, 2 * points);
        if (direction == NFFTDirection::Inverse) return {root.im, root.re};
        // Forward, the halves of a + b and a - b are folded into b + (a - b) * factor, hence the
        // added 0.5. The inverse leaves the halving out.
        return {static_cast<float>(0.5 + 0.5 * root.im), -0.5f * root.re};
    };
    NAlignedFloats factors;
    factors.reserve(points);
    // Bin 0 needs no factor. With 16 points and 8 lanes, one block serves bins 1 to 8, the middle
    // one included.
    for (std::size_t bin = 1; bin < points / 2; bin += lanes)
        Append(factors, lanes, [&](int lane) { return factorOfBin(bin + lane); });
    return factors;
}
