#pragma once

#include "dsp/NEnvelopeComputer.h"
#include "dsp/NLevelScale.h"
#include "dsp/NMovingAverage.h"

/** How a level moves towards that of the sound. */
enum class NFollowerShape {
    Linear,
    SquareRoot,
    Power,
    Logarithmic,
    Adaptive,  // these move the faster the farther the levels are apart
    FastAdaptive,
    LinearByCurve,  // these as fast as a curve says
    LogarithmicByCurve
};

/** What the release time depends on. */
enum class NReleaseAdaptation {
    None,
    Gliding,   // grows while the level is above the threshold, by its distance, and shrinks below it
    Stepping,  // likewise, but evenly
    RootOfLevel,
    Level,
    InverseLevel
};

/**
 * Follows the level of sound: up with the attack time, down with the release time.
 *
 *     detector.Setup({.sampleRate = 48000, .attack = 0.01, .release = 0.1});
 *     detector.Process(states[channel], squaredSamples, count);  // which become levels
 */
class NLevelDetector {
public:
    static constexpr int adaptationInterval = 16;  // in samples

    /** Times are in seconds. */
    struct Settings {
        double sampleRate = 44100;
        double attack = 0.001, release = 0.01;
        NFollowerShape attackShape = NFollowerShape::Linear, releaseShape = NFollowerShape::Logarithmic;
        double rmsLength = 0;
        bool isTrueRMS = true;  // over a window; otherwise the past fades
        double peakDecay = 0;

        NReleaseAdaptation adaptation = NReleaseAdaptation::None;
        double adaptationRate = 0.1;
        double adaptationThreshold = 0.3;
    };

    /** What is remembered of a channel. */
    struct State {
        NMovingAverage window;
        double power = 0;

        void ChangeScale(NLevelScale to);
        double level = 1e-15;
        NLevelScale scale = NLevelScale::Amplitude;  // the one on which the level moved last

        // While the release adapts
        double releaseLength = 0, releaseWeight = 1;
        int untilAdaptation = adaptationInterval;
    };

    NLevelDetector();

    /** Channels go on from where they are. */
    void Setup(const Settings& settings);

    /** For the shapes that go by a curve: the root of the speed, over the distance between the levels. */
    void SetShapeCurves(const NEnvelope& attack, const NEnvelope& release);

    /** Replaces the power of each sample by the level that is reached there. */
    void Process(State& state, float* powers, int count, NLevelScale scale = NLevelScale::Amplitude);

private:
    void Smooth(State& state, float* powers, int count) const;
    void Follow(State& state, float* levels, int count, NLevelScale scale);
    void CountToAdaptation(State& state, int samples) const;

    Settings settings_;
    int windowLength_ = 0;  // 0 without one

    // How much of what was is left after a sample, and how much of the way to what is has been gone.
    double fading_ = 0, peakFading_ = 0;
    double attackWeight_ = 1, releaseWeight_ = 1;
    NEnvelopeComputer attackCurve_, releaseCurve_;
};
