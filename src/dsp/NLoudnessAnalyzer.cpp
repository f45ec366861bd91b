#include "dsp/NLoudnessAnalyzer.h"

#include <algorithm>
#include <numbers>

#include "vector/FloatRoutines.h"
#include "vector/VectorLimits.h"
#include "vector/VectorMath.h"

std::span<const NLoudnessParameter> NLoudnessParameters() {
    using enum NLoudnessSourceType;
    using Settings = NLoudnessSettings;
    static constexpr NLoudnessParameter parameters[] = {
        {Loudness, &Settings::loudnessWindow, "WindowSize", "Window", "Window", 1, 0.1, false},
        {RMS, &Settings::rmsWindow, "WindowSize", "Window", "Window", 1, 0.1, false},
        {Follower, &Settings::attack, "Attack", "Attack", "Attack", 1, 0.001, true},
        {Follower, &Settings::release, "Release", "Release", "Release", 10, 0.01, true},
        {Follower, &Settings::rmsLength, "RMSLength", "RMSLength", "RMS Length", 1, 0, true},
    };
    return parameters;
}

static constexpr double longestTime = 10;  // that controls allow

void NLoudnessSettings::Store(const NXMLStoreContext& context) {
    context.Store("SourceType", type);
    for (const NLoudnessParameter& parameter : NLoudnessParameters()) {
        if (parameter.type != type) continue;
        double& time = this->*parameter.value;
        context.Store(parameter.attribute, time);
        time = time >= 0 ? std::min(time, longestTime) : 0;
    }
}

void NLoudnessAnalyzer::Setup(double sampleRate) {
    const auto toSamples = [=](double time) { return static_cast<int>(time * sampleRate); };
    const bool isLoudness = settings.type == NLoudnessSourceType::Loudness;
    const bool isAveraged = isLoudness || settings.type == NLoudnessSourceType::RMS;
    const double window = isLoudness ? settings.loudnessWindow : settings.rmsWindow;
    average_.SetLength(isAveraged ? toSamples(window) : 0);
    weighting_.Setup(sampleRate, maxChannels);
    follower_.Setup({.sampleRate = sampleRate,
                     .attack = settings.attack,
                     .release = settings.release,
                     .rmsLength = settings.rmsLength});
    followerState_.window.Reserve(toSamples(settings.rmsLength) + 1);
}

void NLoudnessAnalyzer::Reset(double power) {
    auto sample = static_cast<float>(power);
    weighting_.Reset();
    average_.Reset(sample);
    followerState_ = {.window = std::move(followerState_.window),
                      .level = std::max(std::sqrt(power), NLevelDetector::State().level)};
    follower_.Process(followerState_, &sample, 1);  // builds its window now, not while sound waits
}

double NLoudnessAnalyzer::GetPower() const {
    return settings.type == NLoudnessSourceType::Follower ? followerState_.GetPower() : average_.Average();
}

void NLoudnessAnalyzer::Process(float* levels, const float* const* channels, int channelCount, int start,
                                int count) {
    constexpr float decibels = 10 / std::numbers::ln10_v<float>, silence = 1e-40f;
    SumPower(levels, channels, channelCount, start, count);
    if (settings.type == NLoudnessSourceType::Follower) {
        follower_.Process(followerState_, levels, count, NLevelScale::Logarithm);
        return NScaleFloats(levels, count, 2 * decibels);
    }
    if (settings.type != NLoudnessSourceType::Peak) average_.Process(levels, count);
    NVectorThresholdFloatInPlace(levels, count, silence);
    NVectorLnFloat(levels, levels, count);
    NScaleFloats(levels, count, decibels);
}

void NLoudnessAnalyzer::SumPower(float* powers, const float* const* channels, int channelCount, int start,
                                 int count) {
    std::span<const NKWeighting::Piece> weighted;
    if (settings.type == NLoudnessSourceType::Loudness)
        weighted = weighting_.Process(std::span(channels, channelCount), start, count);
    std::fill_n(powers, count, 0.0f);
    for (int c = 0; c < channelCount; ++c) {
        const float* const samples = weighted.empty() ? channels[c] + start : weighted[c].data();
        NAddScaledProductFloats(powers, samples, samples, count, 1);
    }
}
