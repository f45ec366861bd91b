#include "dsp/NAutoGainProcessor.h"

#include <algorithm>
#include <cmath>

#include "dsp/NForEachPiece.h"
#include "vector/FloatRoutines.h"

void NAutoGainProcessor::Setup(double sampleRate, int channelCount) {
    constexpr double warmUpTime = 2;
    channelCount_ = channelCount;
    input_.Setup(sampleRate, channelCount);
    output_.Setup(sampleRate, channelCount);
    fullGain_ = 1;
    gain_ = 0;
    warmUp_ = static_cast<int>(sampleRate * warmUpTime);
}

void NAutoGainProcessor::MeasureInput(const float* const* channels, int count) {
    inputPower_ = input_.Measure(channels, count);
}

void NAutoGainProcessor::MeasureOutputAndCompensate(float* const* channels, int count) {
    const double fullGain = ChooseGain(output_.Measure(channels, count));
    const double gain = warmUp_ > 0 ? std::min(fullGain, 1.0) : fullGain;
    fullGain_ = fullGain;
    warmUp_ = std::max(warmUp_ - count, 0);

    const auto start = static_cast<float>(gain_), step = static_cast<float>((gain - gain_) / count);
    for (int c = 0; c < channelCount_; ++c)
        NApplyGainRampFloats(channels[c], channels[c], count, start, step);
    gain_ = gain;
}

/** The gain that is nearest to the last one among those that may be right. */
double NAutoGainProcessor::ChooseGain(const Power& output) const {
    constexpr double silence = 1e-10, lowest = 0.01, highest = 100;
    if (output.high < silence) return 1;
    const double gain = std::clamp(GetGain(), std::sqrt(inputPower_.low / output.high),
                                   std::sqrt(inputPower_.high / output.low));
    return std::clamp(gain, lowest, highest);
}

void NAutoGainProcessor::Meter::Setup(double sampleRate, int channelCount) {
    constexpr double averagingTime = 0.4, longestDelay = 0.15;
    const int averageCount = static_cast<int>(sampleRate * averagingTime), latestCount = 64;
    weighting_.Setup(sampleRate, channelCount);
    weighting_.Reset();
    delays_ = std::vector<NDelayLine>(channelCount);
    for (NDelayLine& delay : delays_) delay.Reserve(static_cast<int>(sampleRate * longestDelay));
    average_.SetLength(averageCount);
    average_.Reset();
    latest_.SetLength(latestCount);
    latest_.Reset();
    doubtShare_ = 2.0 * latestCount / averageCount;
}

void NAutoGainProcessor::Meter::SetDelay(int delay) {
    for (NDelayLine& line : delays_) line.SetLength(delay);
}

NAutoGainProcessor::Power NAutoGainProcessor::Meter::Measure(const float* const* channels, int count) {
    const float share = 1.0f / delays_.size();
    NForEachPiece(count, [=, this](int start, int size) {
        float samples[NLongestPiece], powers[NLongestPiece] = {};
        for (int c = 0; c < std::ssize(delays_); ++c) {
            delays_[c].Process(samples, channels[c] + start, size);
            weighting_.Process(c, samples, samples, size);
            NAddScaledProductFloats(powers, samples, samples, size, share);
        }
        average_.Feed(powers, size);
        latest_.Feed(powers, size);
    });
    const double average = average_.Average(), doubt = latest_.Average() * doubtShare_;
    return {std::max(average - doubt, 0.0), average + doubt};
}
