#pragma once

#include <span>
#include <vector>

#include "vector/NBiquadFilter.h"

/**
 * Raises or lowers the sample rate by a whole factor, through a low-pass that works at the higher rate. The
 * low-pass is computed as a sum of one-pole filters. These skip the zeros between samples that come in and
 * the outputs that nobody needs, which sections in series cannot.
 *
 *     resampler.Setup(lowPassSections, 4);
 *     resampler.RaiseRate(fourTimesAsMany, samples, count);
 */
class NRecursiveResampler {
public:
    static constexpr int sectionCount = 10;

    /** Each section has a pair of complex poles, unlike those of the others. Forgets all samples so far. */
    void Setup(std::span<const NBiquadTaps, sectionCount> lowPass, int factor);

    /** Writes `factor` samples for each one that it reads. */
    void RaiseRate(float* destination, const float* source, int count);

    /** Reads `factor` samples for each one that it writes. The destination may be the source. */
    void LowerRate(float* destination, const float* source, int count);

private:
    static constexpr int groupCount = (sectionCount + 3) / 4;

    /** A complex number for each section, which belongs to one of its poles. */
    struct Poles {
        NFourDoubles real[groupCount] = {}, imaginary[groupCount] = {};
    };
    /** What each section adds to four outputs, for each part of its state. */
    struct FourOutputs {
        NFourDoubles real[sectionCount] = {}, imaginary[sectionCount] = {};
    };

    static bool IsFinite(const Poles& states);
    Poles Decay(const Poles& states) const;
    void Raise(float* destination, const float* source, int count);
    void Lower(float* destination, const float* source, int count);

    int factor_ = 1;
    double direct_ = 0;                 // what an input adds to the output at the same moment
    Poles decay_;                       // what is left of a state after `factor` samples
    Poles residues_;                    // what each state adds to the output at the same moment
    std::vector<FourOutputs> outputs_;  // for all samples that follow from one
    std::vector<Poles> inputs_;         // what each of `factor` inputs adds to the next state
    Poles raisingStates_, loweringStates_;
};
