#include "dsp/NLevelDetector.h"

#include <algorithm>
#include <cmath>

#include "vector/VectorLimits.h"
#include "vector/VectorMath.h"

static constexpr int longestPiece = 256;

/** What is left of a level after one sample, when a share of 1/e is left after so many. */
static double Fading(double samples) { return samples > 0 ? std::exp(-1 / samples) : 0; }

NLevelDetector::NLevelDetector() {
    NEnvelope even;
    even.minY = even.maxY = 1;
    SetShapeCurves(even, even);
    Setup({});
}

void NLevelDetector::Setup(const Settings& settings) {
    settings_ = settings;
    constexpr double rounding = 1e-6;  // times may come from floats
    const double rate = settings.sampleRate, rmsLength = settings.rmsLength * rate;
    windowLength_ =
        settings.isTrueRMS && rmsLength > 0 ? std::max(1, static_cast<int>(rmsLength + rounding)) : 0;
    fading_ = settings.isTrueRMS ? 0 : Fading(rmsLength);
    peakFading_ = Fading(settings.peakDecay * rate);
    attackWeight_ = 1 - Fading(settings.attack * rate);
    releaseWeight_ = 1 - Fading(settings.release * rate);
}

void NLevelDetector::SetShapeCurves(const NEnvelope& attack, const NEnvelope& release) {
    attackCurve_.Prepare(attack);
    releaseCurve_.Prepare(release);
}

void NLevelDetector::Process(State& state, float* powers, int count, NLevelScale scale) {
    for (int start = 0, size; start < count; start += size) {
        size = std::min(count - start, longestPiece);
        float* levels = powers + start;
        Smooth(state, levels, size);
        NVectorSqrtFloat(levels, levels, size);
        Follow(state, levels, size, scale);
    }
}

void NLevelDetector::Smooth(State& state, float* powers, int count) const {
    if (windowLength_ > 0) {
        state.window.SetLength(windowLength_);
        state.window.Process(powers, count);
    }
    if (fading_ > 0 || peakFading_ > 0) {
        for (int i = 0; i < count; ++i) {
            const double smoothed = fading_ * state.power + (1 - fading_) * powers[i];
            state.power = std::max(smoothed, peakFading_ * state.power);
            powers[i] = static_cast<float>(state.power);
        }
    }
    NVectorThresholdFloatInPlace(powers, count, 1e-30f);  // silence still has a logarithm
}

namespace {

/** Levels of the sound that are replaced, one after the other, by those that the follower reaches. */
struct Block {
    float* levels;
    const float* logarithms;  // of the same levels, when a shape needs them
    int count;

    double weight = 0;  // of the sound in the next level
    NEnvelopeComputer* curve = nullptr;

    template <NLevelScale scale> double Read(int i) const {
        if constexpr (scale == NLevelScale::Logarithm) return logarithms[i];
        return NToScale(levels[i], scale);
    }
};

enum class Speed { Constant, Adaptive, FastAdaptive, ByCurve };

/** How much of the way to another level is gone with one sample. */
template <Speed speed, bool isRising> double Weight(const Block& block, double distance) {
    double factor = 1;
    if constexpr (speed == Speed::Adaptive) factor = distance + 0.9;
    if constexpr (speed == Speed::FastAdaptive)
        factor = isRising ? 4 * distance + 0.9 : std::pow(std::max(0.9, 2.1 * distance + 0.7), 2);
    if constexpr (speed == Speed::ByCurve) factor = std::pow(block.curve->GetValue(distance), 2);
    return std::min(factor * block.weight, 1.0);
}

/** Follows the sound until the level turns, and answers where that is. */
template <NLevelScale scale, Speed speed, bool isRising> int Run(const Block& block, int i, double& level) {
    do {
        const double target = block.Read<scale>(i);
        double weight = block.weight;
        if constexpr (speed != Speed::Constant)
            weight = Weight<speed, isRising>(block, std::abs(block.levels[i] - NFromScale(level, scale)));
        level = (1 - weight) * level + weight * target;
        block.levels[i] = static_cast<float>(level);
        ++i;
    } while (i < block.count && (block.Read<scale>(i) > level) == isRising);
    return i;
}

struct Shape {
    NLevelScale scale;
    int (*rise)(const Block& block, int start, double& level);
    int (*fall)(const Block& block, int start, double& level);
};

template <NLevelScale scale, Speed speed = Speed::Constant>
constexpr Shape shapeOf = {scale, Run<scale, speed, true>, Run<scale, speed, false>};

constexpr Shape shapes[] = {shapeOf<NLevelScale::Amplitude>,
                            shapeOf<NLevelScale::SquareRoot>,
                            shapeOf<NLevelScale::Power>,
                            shapeOf<NLevelScale::Logarithm>,
                            shapeOf<NLevelScale::Logarithm, Speed::Adaptive>,
                            shapeOf<NLevelScale::Logarithm, Speed::FastAdaptive>,
                            shapeOf<NLevelScale::Amplitude, Speed::ByCurve>,
                            shapeOf<NLevelScale::Logarithm, Speed::ByCurve>};

}  // namespace

void NLevelDetector::Follow(State& state, float* levels, int count, NLevelScale scale) {
    const Shape& attack = shapes[static_cast<int>(settings_.attackShape)];
    const Shape& release = shapes[static_cast<int>(settings_.releaseShape)];
    const bool isAdaptive = settings_.adaptation != NReleaseAdaptation::None;

    float logarithms[longestPiece];
    if (attack.scale == NLevelScale::Logarithm || release.scale == NLevelScale::Logarithm)
        NVectorLnFloat(logarithms, levels, count);
    if (state.scale != attack.scale) state.ChangeScale(release.scale);

    for (int start = 0, end; start < count; start = end) {
        const bool isLogarithm = state.scale == NLevelScale::Logarithm;
        const double target = isLogarithm ? logarithms[start] : NToScale(levels[start], state.scale);
        const int pieceEnd = isAdaptive ? std::min(count, start + state.untilAdaptation) : count;
        if (target > state.level) {
            state.ChangeScale(attack.scale);
            end =
                attack.rise({levels, logarithms, pieceEnd, attackWeight_, &attackCurve_}, start, state.level);
        } else {
            const double weight = isAdaptive ? state.releaseWeight : releaseWeight_;
            state.ChangeScale(release.scale);
            end = release.fall({levels, logarithms, pieceEnd, weight, &releaseCurve_}, start, state.level);
        }
        NChangeScale(levels + start, end - start, state.scale, scale);
        if (isAdaptive) CountToAdaptation(state, end - start);
    }
}

void NLevelDetector::State::ChangeScale(NLevelScale to) {
    if (scale == to) return;
    level = NToScale(NFromScale(level, scale), to);
    scale = to;
}

void NLevelDetector::CountToAdaptation(State& state, int samples) const {
    state.untilAdaptation -= samples;
    if (state.untilAdaptation > 0) return;
    state.untilAdaptation = adaptationInterval;

    // In samples
    const double rate = settings_.sampleRate, step = adaptationInterval * settings_.adaptationRate;
    const double shortest = std::max(settings_.attack, 0.001) * rate, longest = settings_.release * rate;
    double& length = state.releaseLength;

    const double threshold = settings_.adaptationThreshold;
    const double above = NFromScale(state.level, state.scale) - threshold;
    const double share = std::clamp(above, 0.0, 1.0) / (1 - threshold);
    switch (settings_.adaptation) {
        case NReleaseAdaptation::None:
            break;
        case NReleaseAdaptation::Gliding:
        case NReleaseAdaptation::Stepping:
            length += step * (settings_.adaptation == NReleaseAdaptation::Gliding ? above
                              : above > 0                                         ? 1
                                                                                  : -1);
            length = above > 0 ? std::min(length, longest) : std::max(length, shortest);
            break;
        case NReleaseAdaptation::RootOfLevel:
            length = std::lerp(shortest, longest, std::sqrt(share));
            break;
        case NReleaseAdaptation::Level:
            length = std::lerp(shortest, longest, share);
            break;
        case NReleaseAdaptation::InverseLevel:
            length = std::lerp(longest, shortest, share);
            break;
    }
    length = std::max(length, 0.0001 * rate);
    state.releaseWeight = 1 - Fading(length);
}
