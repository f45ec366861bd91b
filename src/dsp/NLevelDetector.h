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
    Adaptive,  // logarithmic, and faster when the levels are far apart
    FastAdaptive,
    LinearByCurve,  // as fast as a curve says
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
        bool isTrueRMS = true;  // over a window of that length, or else with an exponential decay
        double peakDecay = 0;

        NReleaseAdaptation adaptation = NReleaseAdaptation::None;
        double adaptationRate = 0.1;
        double adaptationThreshold = 0.3;
    };

    /** The past of one channel. */
    struct State {
        NMovingAverage window;
        bool isAveraging = false;
        double power = 0;

        double level = 1e-15;
        NLevelScale scale = NLevelScale::Amplitude;  // of the level
        void ChangeScale(NLevelScale to);
        /** An amplitude. */
        double GetLevel() const { return NFromScale(level, scale); }
        double GetPower() const { return GetLevel() * GetLevel(); }
        void SetLevel(double amplitude) { level = NToScale(amplitude, scale); }
        /** As if all sound so far had been so much louder. */
        void Scale(double gain);

        // While the release adapts
        double releaseLength = 0, releaseSpeed = 1;
        int untilAdaptation = adaptationInterval;
    };

    NLevelDetector();

    /** Channels go on from where they are. */
    void Setup(const Settings& settings);

    /** For the shapes by curve: the speed grows with the square of y when the levels are x apart. */
    void SetShapeCurves(const NEnvelope& attack, const NEnvelope& release);

    /** Replaces the power of each sample by the level that is reached there. */
    void Process(State& state, float* powers, int count, NLevelScale scale = NLevelScale::Amplitude);

private:
    void Smooth(State& state, float* powers, int count) const;
    void Follow(State& state, float* levels, int count, NLevelScale scale);
    void CountToAdaptation(State& state, int samples) const;
    double AdaptRelease(const State& state) const;

    Settings settings_;
    int windowLength_ = 0;                       // in samples; 0 without a window
    double rmsDecay_ = 0, peakDecay_ = 0;        // the share of a power that remains after a sample
    double attackSpeed_ = 1, releaseSpeed_ = 1;  // the share of the way to another level that a sample covers
    NEnvelopeComputer attackCurve_, releaseCurve_;
};
