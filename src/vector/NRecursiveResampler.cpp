#include "vector/NRecursiveResampler.h"

#include <algorithm>
#include <cmath>
#include <complex>

#include "vector/VectorLoop.h"

using Complex = std::complex<double>;

/** Keeps the states away from subnormal numbers, which are slow. */
static constexpr double background = 1e-15;

/** The pole of a section that lies above the real axis. */
static Complex FindPole(const NBiquadTaps& taps) {
    const double middle = -taps.a1 / (2 * taps.a0);
    return {middle, std::sqrt(taps.a2 / taps.a0 - middle * middle)};
}

/** How much of an input goes through the pole of one section: the residue of the whole filter there. */
static Complex FindResidue(std::span<const NBiquadTaps> sections, const NBiquadTaps& own) {
    const Complex pole = FindPole(own), delay = 1.0 / pole;
    Complex residue = 1.0 / (1.0 - std::conj(pole) * delay);
    for (const NBiquadTaps& taps : sections) {
        residue *= (taps.b0 + (taps.b1 + taps.b2 * delay) * delay) / taps.a0;
        if (&taps != &own) residue /= 1.0 + (taps.a1 + taps.a2 * delay) * delay / taps.a0;
    }
    return residue;
}

void NRecursiveResampler::Setup(std::span<const NBiquadTaps, sectionCount> lowPass, int factor) {
    factor_ = factor;
    direct_ = 1;
    decay_ = residues_ = raisingStates_ = loweringStates_ = {};
    outputs_.assign((factor + 3) / 4, {});
    inputs_.assign(factor, {});

    const auto set = [](Poles& poles, int section, Complex value) {
        poles.real[section / 4][section % 4] = value.real();
        poles.imaginary[section / 4][section % 4] = value.imag();
    };
    for (int section = 0; const NBiquadTaps& taps : lowPass) {
        const Complex pole = FindPole(taps), residue = FindResidue(lowPass, taps);
        direct_ *= taps.b2 / taps.a2;
        set(decay_, section, std::pow(pole, factor));
        set(residues_, section, 2.0 * std::conj(residue));  // the conjugate pole adds the same real part
        for (int i = 0; i < factor; ++i) {
            set(inputs_[i], section, std::pow(pole, factor - i));
            const Complex weight = 2.0 * residue * std::pow(pole, i);
            outputs_[i / 4].real[section][i % 4] = weight.real();
            outputs_[i / 4].imaginary[section][i % 4] = -weight.imag();
        }
        ++section;
    }
}

void NRecursiveResampler::RaiseRate(float* destination, const float* source, int count) {
    simd::RunLoop([=, this] { Raise(destination, source, count); });
}

void NRecursiveResampler::LowerRate(float* destination, const float* source, int count) {
    simd::RunLoop([=, this] { Lower(destination, source, count); });
}

/** The states a step later, before the next input. */
[[gnu::always_inline]] inline auto NRecursiveResampler::Decay(const Poles& states) const -> Poles {
    Poles later;
#pragma GCC unroll 3
    for (int group = 0; group < groupCount; ++group) {
        const NFourDoubles real = states.real[group], imaginary = states.imaginary[group];
        later.real[group] = decay_.real[group] * real - decay_.imaginary[group] * imaginary;
        later.imaginary[group] = decay_.real[group] * imaginary + decay_.imaginary[group] * real;
    }
    return later;
}

bool NRecursiveResampler::IsFinite(const Poles& states) {
    NFourDoubles sum = {};
    for (const NFourDoubles& real : states.real) sum += real;
    return std::isfinite((sum[0] + sum[1]) + (sum[2] + sum[3]));
}

void NRecursiveResampler::Raise(float* destination, const float* source, int count) {
    Poles states = raisingStates_;
    for (int i = 0; i < count; ++i) {
        const double input = source[i] * factor_ + background;  // as it comes only once in `factor` samples
        states = Decay(states);
        for (NFourDoubles& real : states.real) real += input;

        double direct = direct_ * input;  // into the first output alone
        for (int start = 0; start < factor_; start += 4) {
            const FourOutputs& weights = outputs_[start / 4];
            NFourDoubles fromReal = {direct}, fromImaginary = {};
            direct = 0;
#pragma GCC unroll 10
            for (int section = 0; section < sectionCount; ++section) {
                fromReal += weights.real[section] * states.real[section / 4][section % 4];
                fromImaginary += weights.imaginary[section] * states.imaginary[section / 4][section % 4];
            }
            const NFourDoubles outputs = fromReal + fromImaginary;
            for (int k = 0; k < std::min(4, factor_ - start); ++k)
                *destination++ = static_cast<float>(outputs[k]);
        }
    }
    raisingStates_ = IsFinite(states) ? states : Poles();
}

void NRecursiveResampler::Lower(float* destination, const float* source, int count) {
    Poles states = loweringStates_;
    for (int i = 0; i < count; ++i) {
        const double input = *source++ + background;
        NFourDoubles sums = {direct_ * input};
#pragma GCC unroll 3
        for (int group = 0; group < groupCount; ++group) {
            states.real[group] += input;
            sums += residues_.real[group] * states.real[group] +
                    residues_.imaginary[group] * states.imaginary[group];
        }
        states = Decay(states);
        for (int k = 1; k < factor_; ++k) {
            const double next = *source++;
#pragma GCC unroll 3
            for (int group = 0; group < groupCount; ++group) {
                states.real[group] += inputs_[k].real[group] * next;
                states.imaginary[group] += inputs_[k].imaginary[group] * next;
            }
        }
        destination[i] = static_cast<float>((sums[0] + sums[1]) + (sums[2] + sums[3]));
    }
    loweringStates_ = IsFinite(states) ? states : Poles();
}
