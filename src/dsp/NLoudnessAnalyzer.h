#pragma once

#include <span>

#include "dsp/NForEachPiece.h"
#include "dsp/NKWeighting.h"
#include "dsp/NLevelDetector.h"
#include "dsp/NLoudnessSourceType.h"
#include "xml/NXMLStoreContext.h"

/** How levels are measured. Each type has settings of its own; all are times in seconds. */
struct NLoudnessSettings {
    NLoudnessSourceType type = NLoudnessSourceType::Loudness;
    double loudnessWindow = 0.1;
    double rmsWindow = 0.1;
    double attack = 0.001, release = 0.01, rmsLength = 0;  // of the follower

    /** Stores the type and the settings that it has. */
    void Store(const NXMLStoreContext& context);
};

/** What files and editors need to know of a setting. */
struct NLoudnessParameter {
    NLoudnessSourceType type;
    double NLoudnessSettings::*value;
    NString attribute;
    NString id;  // of the control
    NString label;
    double maximum, byDefault;
    bool isFineAtLowEnd;  // the control moves by the fourth root of the time
};
std::span<const NLoudnessParameter> NLoudnessParameters();

/** Measures the level of sound, of all channels together. */
class NLoudnessAnalyzer {
public:
    static constexpr int maxChannels = 8;

    NLoudnessSettings settings;  // what is changed here counts after the next Setup

    void Setup(double sampleRate);

    /** Forgets all samples so far, and goes on as if this mean square had come in for a long time. */
    void Reset(double power = 0);
    /** The mean square that is reached. */
    double GetPower() const;

    /** Writes the levels in decibels of at most `NLongestPiece` samples, which begin at `start`. */
    void Process(float* levels, const float* const* channels, int channelCount, int start, int count);

private:
    void SumPower(float* powers, const float* const* channels, int channelCount, int start, int count);

    NKWeighting weighting_;
    NMovingAverage average_;
    NLevelDetector follower_;
    NLevelDetector::State followerState_;
};
