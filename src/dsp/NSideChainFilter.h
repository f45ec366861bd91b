#pragma once

#include "dsp/NEqualizer.h"

/** Shapes the sound that a detector listens to. What is changed here counts after the next Update. */
class NSideChainFilter {
public:
    bool isEnabled = false;
    double minimumFrequency = 20, maximumFrequency = 20000;  // the defaults let all pass
    double minimumQ = 0.5, maximumQ = 0.707;
    bool isPsychoAcoustic = false;  // hears roughly like people do
    bool isThreePhase = false;      // gives a smooth envelope in place of the waveform
    bool isEqualized = false;
    NEqualizer equalizer;

    /** Not while sound runs through it. */
    void Update(double sampleRate);

    bool ChangesSound() const { return isPsychoAcoustic || isThreePhase || isEqualized || limits_.count > 0; }

    /** Whether the user listens to a part of the sound. */
    bool IsSolo() const { return isEqualized && equalizer.IsSolo(); }

    /** What the filters keep of one channel's past. */
    struct State {
        /** Before each block: filters that were just switched on forget what they heard long ago. */
        void FollowSwitches(const NSideChainFilter& filter);

        NAudioFilters::FilterBank<4>::State prefilter, inPhase, quadrature;
        NAudioFilters::FilterBank<2>::State limits;
        NEqualizer::State equalizer;
        bool isPsychoAcoustic = false, isLimited = false, isThreePhase = false, isEqualized = false;
    };
    /** The destination may be the source. */
    void Process(State& state, float* destination, const float* source, int count) const;

    void Store(const NXMLStoreContext& context);

private:
    void ComputeEnvelope(State& state, float* sound, int count) const;

    NAudioFilters::FilterBank<4> prefilter_;
    NAudioFilters::FilterBank<2> limits_;
    NAudioFilters::FilterBank<4> inPhase_, quadrature_;  // all-passes whose outputs are a quarter turn apart
};
