#include "dsp/NLevelDetector.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "dsp/NForEachPiece.h"
#include "vector/VectorLimits.h"
#include "vector/VectorMath.h"

/** What remains after one sample, when 1/e remains after so many. */
static double DecayOf(double samples) { return samples > 0 ? std::exp(-1 / samples) : 0; }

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
    rmsDecay_ = settings.isTrueRMS ? 0 : DecayOf(rmsLength);
    peakDecay_ = DecayOf(settings.peakDecay * rate);
    attackSpeed_ = 1 - DecayOf(settings.attack * rate);
    releaseSpeed_ = 1 - DecayOf(settings.release * rate);
}

void NLevelDetector::SetShapeCurves(const NEnvelope& attack, const NEnvelope& release) {
    attackCurve_.Prepare(attack);
    releaseCurve_.Prepare(release);
}

void NLevelDetector::Process(State& state, float* powers, int count, NLevelScale scale) {
    NForEachPiece(count, [&](int start, int size) {
        float* levels = powers + start;
        Smooth(state, levels, size);
        NVectorSqrtFloat(levels, levels, size);
        Follow(state, levels, size, scale);
    });
}

void NLevelDetector::Smooth(State& state, float* powers, int count) const {
    const bool wasAveraging = std::exchange(state.isAveraging, windowLength_ > 0);
    if (state.isAveraging) {
        state.window.SetLength(windowLength_);
        if (!wasAveraging) state.window.Reset(static_cast<float>(state.GetPower()));
        state.window.Process(powers, count);
    }
    if (rmsDecay_ > 0 || peakDecay_ > 0) {
        for (int i = 0; i < count; ++i) {
            const double smoothed = rmsDecay_ * state.power + (1 - rmsDecay_) * powers[i];
            state.power = std::max(smoothed, peakDecay_ * state.power);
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

    double speed = 0;  // the share of the way to another level that a sample covers
    NEnvelopeComputer* curve = nullptr;

    template <NLevelScale scale> double Read(int i) const {
        if constexpr (scale == NLevelScale::Logarithm) return logarithms[i];
        return NToScale(levels[i], scale);
    }
};

enum class Adaptation { None, Slow, Fast, ByCurve };

/** The speed for a level that is so far away. */
template <Adaptation adaptation, bool isRising> double AdaptSpeed(const Block& block, double distance) {
    double factor = distance + 0.9;
    if constexpr (adaptation == Adaptation::Fast)
        factor = isRising ? 4 * distance + 0.9 : std::pow(std::max(0.9, 2.1 * distance + 0.7), 2);
    if constexpr (adaptation == Adaptation::ByCurve) factor = std::pow(block.curve->GetValue(distance), 2);
    return std::min(factor * block.speed, 1.0);
}

/** Follows the sound until the level turns, and answers where that is. */
template <NLevelScale scale, Adaptation adaptation, bool isRising>
int Run(const Block& block, int i, double& level) {
    do {
        double speed = block.speed;
        if constexpr (adaptation != Adaptation::None) {
            const double distance = std::abs(block.levels[i] - NFromScale(level, scale));
            speed = AdaptSpeed<adaptation, isRising>(block, distance);
        }
        level = (1 - speed) * level + speed * block.Read<scale>(i);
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

template <NLevelScale scale, Adaptation adaptation = Adaptation::None>
constexpr Shape shapeOf = {scale, Run<scale, adaptation, true>, Run<scale, adaptation, false>};

constexpr Shape shapes[] = {shapeOf<NLevelScale::Amplitude>,
                            shapeOf<NLevelScale::SquareRoot>,
                            shapeOf<NLevelScale::Power>,
                            shapeOf<NLevelScale::Logarithm>,
                            shapeOf<NLevelScale::Logarithm, Adaptation::Slow>,
                            shapeOf<NLevelScale::Logarithm, Adaptation::Fast>,
                            shapeOf<NLevelScale::Amplitude, Adaptation::ByCurve>,
                            shapeOf<NLevelScale::Logarithm, Adaptation::ByCurve>};

}  // namespace

void NLevelDetector::Follow(State& state, float* levels, int count, NLevelScale scale) {
    const Shape& attack = shapes[static_cast<int>(settings_.attackShape)];
    const Shape& release = shapes[static_cast<int>(settings_.releaseShape)];
    const bool isAdaptive = settings_.adaptation != NReleaseAdaptation::None;

    float logarithms[NLongestPiece];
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
                attack.rise({levels, logarithms, pieceEnd, attackSpeed_, &attackCurve_}, start, state.level);
        } else {
            const double speed = isAdaptive ? state.releaseSpeed : releaseSpeed_;
            state.ChangeScale(release.scale);
            end = release.fall({levels, logarithms, pieceEnd, speed, &releaseCurve_}, start, state.level);
        }
        NChangeScale(levels + start, end - start, state.scale, scale);
        if (isAdaptive) CountToAdaptation(state, end - start);
    }
}

void NLevelDetector::State::ChangeScale(NLevelScale to) {
    if (scale == to) return;
    level = NToScale(GetLevel(), to);
    scale = to;
}

void NLevelDetector::State::Scale(double gain) {
    window.Scale(static_cast<float>(gain * gain));
    power *= gain * gain;
    SetLevel(gain * GetLevel());
}

void NLevelDetector::CountToAdaptation(State& state, int samples) const {
    state.untilAdaptation -= samples;
    if (state.untilAdaptation > 0) return;
    state.untilAdaptation = adaptationInterval;
    state.releaseLength = std::max(AdaptRelease(state), 0.0001 * settings_.sampleRate);
    state.releaseSpeed = 1 - DecayOf(state.releaseLength);
}

/** The next length of the release, in samples. */
double NLevelDetector::AdaptRelease(const State& state) const {
    const double rate = settings_.sampleRate, threshold = settings_.adaptationThreshold;
    const double shortest = std::max(settings_.attack, 0.001) * rate, longest = settings_.release * rate;
    const double above = state.GetLevel() - threshold;
    const double share = std::clamp(above, 0.0, 1.0) / (1 - threshold);
    const auto change = [&](double step) {
        step *= adaptationInterval * settings_.adaptationRate;
        return std::clamp(state.releaseLength + step, shortest, std::max(shortest, longest));
    };
    switch (settings_.adaptation) {
        case NReleaseAdaptation::None:
            break;
        case NReleaseAdaptation::Gliding:
            return change(above);
        case NReleaseAdaptation::Stepping:
            return change(std::copysign(1, above));
        case NReleaseAdaptation::RootOfLevel:
            return std::lerp(shortest, longest, std::sqrt(share));
        case NReleaseAdaptation::Level:
            return std::lerp(shortest, longest, share);
        case NReleaseAdaptation::InverseLevel:
            return std::lerp(longest, shortest, share);
    }
    return state.releaseLength;
}
