#include "dsp/NAutoGainProcessor.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "dsp/NForEachPiece.h"
#include "vector/FloatRoutines.h"

static constexpr double averagingTime = 0.4;  // in seconds
static constexpr double silence = 1e-10;      // a power
static constexpr double faint = 0.001;        // an amplitude; filters may leave such noise in silence
static constexpr double lowestGain = 0.01, highestGain = 100;

/** An infinite sample would count for ever as the loudest one. */
static double FindFinitePeak(const float* const* channels, int channelCount, int count) {
    float highest = 0;
    for (int c = 0; c < channelCount; ++c)
        if (const float peak = NMaxAbsFloats(channels[c], count); std::isfinite(peak))
            highest = std::max(highest, peak);
    return highest;
}

void NAutoGainProcessor::Setup(double sampleRate, int channelCount, double warmUpTime) {
    sampleRate_ = sampleRate;
    channelCount_ = channelCount;
    input_.Setup(sampleRate, channelCount);
    output_.Setup(sampleRate, channelCount);
    fullGain_ = 1;
    gain_ = 0;
    loudest_ = recent_ = 0;
    levelling_ = handedOver_ = 1;
    warmUp_ = static_cast<int>(sampleRate * warmUpTime);
    gainLimit_ = warmUp_ > 0 ? 1 : highestGain;
    settlingSize_ = untilSettled_ = untilLenient_ = static_cast<int>(3 * sampleRate * averagingTime);
}

void NAutoGainProcessor::MeasureInput(const float* const* channels, int count) {
    constexpr double memory = 60;  // in seconds
    inputPower_ = input_.Measure(channels, count);
    loudest_ *= 1 - count / (memory * sampleRate_);
    loudest_ = std::max(loudest_, FindFinitePeak(channels, channelCount_, count));
}

void NAutoGainProcessor::MeasureOutputAndCompensate(float* const* channels, int count) {
    TakeOverLevelling();
    fullGain_ = ChooseGain(output_.Measure(channels, count));
    const double gain = std::min(fullGain_, gainLimit_);
    const double outputPeak = FindFinitePeak(channels, channelCount_, count), peak = gain * outputPeak;
    recent_ = std::max(outputPeak, recent_ * (1 - count / sampleRate_));
    const double highest = FindHighestPeak(peak, count);
    if (untilLenient_ == 0) LearnLoudest(gain * recent_, count);
    RaiseLimit(count);
    if (peak > highest) return CompensateBelow(highest, gain, channels, count);

    const auto start = static_cast<float>(gain_), step = static_cast<float>((gain - gain_) / count);
    for (int c = 0; c < channelCount_; ++c)
        NApplyGainRampFloats(channels[c], channels[c], count, start, step);
    gain_ = gain;
}

/** The gain falls only as fast as the sound rises, since a step would click. */
void NAutoGainProcessor::CompensateBelow(double highest, double gain, float* const* channels, int count) {
    const double step = (gain - gain_) / count;
    for (int i = 0; i < count; ++i) {
        float peak = 0;
        for (int c = 0; c < channelCount_; ++c) peak = std::max(peak, std::abs(channels[c][i]));
        gain_ = std::min(gain_ + step, highest / peak);
        for (int c = 0; c < channelCount_; ++c) channels[c][i] *= static_cast<float>(gain_);
    }
    gainLimit_ = std::max(gain_, lowestGain);
}

/**
 * The effect may get much louder before the averages show it. Until they do, nothing becomes louder than all
 * that came in or was heard lately.
 */
double NAutoGainProcessor::FindHighestPeak(double peak, int count) {
    constexpr double tolerance = 1.05;
    if (untilSettled_ <= 0) {
        loudest_ = std::max(loudest_, peak);
        untilLenient_ = std::min(untilLenient_ + count, settlingSize_);
    } else if (inputPower_.high > silence) {
        untilSettled_ -= count;
        untilLenient_ = std::max(untilLenient_ - count, 0);
    }
    return tolerance * std::max(loudest_, faint);
}

/**
 * The averages hardly settle while automation runs, so what is held back comes through bit by bit. Right at a
 * hit, the gain may be far too high, but not for long.
 */
void NAutoGainProcessor::LearnLoudest(double wanted, int count) {
    constexpr double speed = 6;  // in decibels a second
    if (wanted > loudest_)
        loudest_ = std::min(loudest_ * std::pow(10, speed / 20 * count / sampleRate_), wanted);
}

void NAutoGainProcessor::RaiseLimit(int count) {
    constexpr double speed = 60;  // in decibels a second
    const double highest = warmUp_ > 0 ? 1 : highestGain;
    if (gainLimit_ < highest)
        gainLimit_ = std::min(gainLimit_ * std::pow(10, speed / 20 * count / sampleRate_), highest);
    warmUp_ = std::max(warmUp_ - count, 0);
}

void NAutoGainProcessor::Level(float* const* channels, int channelCount, int count, double effectRate) {
    if (levelling_ == 1) return;
    constexpr double fadeTime = 0.5, rounding = 1e-4;  // in seconds, and as a factor
    double next = std::pow(levelling_, std::exp(-count / (fadeTime * effectRate)));
    if (std::abs(next - 1) < rounding) next = 1;
    if (!levelsMostSound && FindFinitePeak(channels, channelCount, count) < faint)
        next = levelling_;  // until there is sound again, the averages learn nothing
    for (int c = 0; c < channelCount; ++c)
        NApplyGainRampFloats(channels[c], channels[c], count, static_cast<float>(levelling_),
                             static_cast<float>((next - levelling_) / count));
    if (levelsMostSound) handedOver_ *= next / levelling_;  // else the averages know better
    levelling_ = next;
}

void NAutoGainProcessor::EndLevelling() {
    const double levelling = std::exchange(levelling_, 1);
    if (!levelsMostSound) return;
    handedOver_ /= levelling;
    gain_ *= levelling;
    TakeOverLevelling();
}

/** What the levelling gives up, the gain takes over, as if the output had always been so loud. */
void NAutoGainProcessor::TakeOverLevelling() {
    if (handedOver_ == 1) return;
    output_.Scale(handedOver_);
    fullGain_ /= handedOver_;
    recent_ *= handedOver_;
    handedOver_ = 1;
}

double NAutoGainProcessor::BeginQuietly() {
    constexpr double warmUpTime = 0.1;
    input_.ForgetAverage();
    output_.ForgetAverage();
    recent_ = 0;
    warmUp_ = static_cast<int>(sampleRate_ * warmUpTime);
    gainLimit_ = 1;
    const double before = gain_;
    gain_ = std::min(gain_, 1.0);
    return before > 0 ? gain_ / before : 1;
}

/** The gain that is nearest to the last one among those that may be right. It stays while nothing sounds. */
double NAutoGainProcessor::ChooseGain(const Power& output) const {
    const bool isMuted = inputPower_.high > silence * highestGain * highestGain;
    if (output.high < silence) return isMuted ? 1 : fullGain_;
    const double gain = std::clamp(fullGain_, std::sqrt(inputPower_.low / output.high),
                                   std::sqrt(inputPower_.high / output.low));
    return std::clamp(gain, lowestGain, highestGain);
}

void NAutoGainProcessor::MeasureAnew() { untilSettled_ = settlingSize_; }

void NAutoGainProcessor::Meter::Setup(double sampleRate, int channelCount) {
    constexpr double longestDelay = 0.15;
    const int averageCount = static_cast<int>(sampleRate * averagingTime);
    weighting_.Setup(sampleRate, channelCount);
    weighting_.Reset();
    channelCount_ = channelCount;
    delay_ = {};
    delay_.Reserve(static_cast<int>(sampleRate * longestDelay));
    average_.SetLength(averageCount);
    average_.Reset();
    latest_.SetLength(longestBlock);
    latest_.Reset();
    doubtShare_ = 2.0 * longestBlock / averageCount;
}

void NAutoGainProcessor::Meter::Scale(double gain) {
    average_.Scale(static_cast<float>(gain * gain));
    latest_.Scale(static_cast<float>(gain * gain));
}

/** A delay that begins is filled with what sounds now. From silence, the gain would make a hole. */
void NAutoGainProcessor::Meter::SetDelay(int delay) {
    const bool wasEmpty = delay_.Length() == 0;
    delay_.SetLength(delay);
    if (wasEmpty) delay_.Fill(static_cast<float>(latest_.Average()));
}

NAutoGainProcessor::Power NAutoGainProcessor::Meter::Measure(const float* const* channels, int count) {
    const float share = 1.0f / channelCount_;
    NForEachPiece(count, [=, this](int start, int size) {
        float powers[NLongestPiece] = {};
        for (const auto& weighted : weighting_.Process(std::span(channels, channelCount_), start, size))
            NAddScaledProductFloats(powers, weighted.data(), weighted.data(), size, share);
        delay_.Process(powers, powers, size);
        average_.Feed(powers, size);
        latest_.Feed(powers, size);
    });
    const double average = average_.Average(), doubt = latest_.Average() * doubtShare_;
    return {std::max(average - doubt, 0.0), average + doubt};
}
