#include "plugin/NBlockProcessing.h"

#include <algorithm>
#include <utility>

#include "vector/FloatRoutines.h"
#include "vector/VectorArrays.h"

using enum NChannelMode;

/**
 * Copies sound twice: as it is, and with an offset that keeps subnormal numbers, which are slow, out of the
 * effect. What no host means to send becomes silence, since filters would keep it for ever.
 */
static void CopySound(float* exact, float* forEffect, const float* source, int count) {
    constexpr float loudest = 1e5;  // +100 dB
    for (int i = 0; i < count; ++i) {
        const float sample = std::abs(source[i]) <= loudest ? source[i] : 0;
        exact[i] = sample;
        forEffect[i] = sample + 1e-15f;
    }
}

static void Limit(float* samples, int count, double limit) {
    if (limit < 0) return;
    const auto highest = static_cast<float>(limit);
    for (int i = 0; i < count; ++i) samples[i] = std::clamp(samples[i], -highest, highest);
}

/** Left and right become mid and side; with a scale of 1, they become left and right again. */
static void SumAndDifference(float* a, float* b, int count, float scale) {
    for (int i = 0; i < count; ++i) {
        const float sum = (a[i] + b[i]) * scale, difference = (a[i] - b[i]) * scale;
        a[i] = sum;
        b[i] = difference;
    }
}

static bool HasMidAndSide(NChannelMode mode) { return mode == Mid || mode == Side || mode == MidAndSide; }

NBlockProcessing::NBlockProcessing(NAudioEffectPlugin& effect, int groupCount, int groupSize)
    : effect_(effect),
      groupCount_(groupCount),
      groupSize_(groupSize),
      channels_(groupCount * groupSize),
      effectInputs_(groupCount * NAudioBlock::groupStride) {}

void NBlockProcessing::Prepare(const NProcessingSettings& settings, int usedChannelCount, double sampleRate) {
    settings_ = settings;
    channelCount_ = std::clamp(usedChannelCount, 1, groupSize_);
    isProcessed_ = GetProcessedChannels();

    const int factor = settings.upsamplingFactor;
    const NUpSampler::Settings upSampling = {sampleRate, factor, settings.hasHighQualityUpsampling};
    const int longestDelay = static_cast<int>(0.05 * sampleRate);  // that can come without a set-up
    for (Channel& channel : channels_) {
        channel.upSampler.Initialize(upSampling);
        channel.upSampler.Reserve(longestPart);
        channel.dryDelay.Reserve(longestDelay + NUpSampler::Latency(upSampling));
        channel.effectDelay.Reserve(longestDelay * factor);
        channel.outputDelay.Reserve(factor);
        channel.dryDelay.Fill(0);
        channel.effectDelay.Fill(0);
        channel.outputDelay.Fill(0);
    }
    effectRate_ = sampleRate * factor;
    effect_.Prepare(std::max(1, static_cast<int>(isProcessed_.count())), effectRate_);
    interpolator.Reset();
    if (settings.hasAutomaticGain) automaticGain_.Setup(sampleRate, channelCount_);
    SetEffectLatency(effect_.GetLatency());

    constexpr double fadeTime = 0.005;
    fadeStep_ = static_cast<float>(1 / (fadeTime * sampleRate));
    isStarting_ = true;
}

/** Where there are two channels only, surround is left and right. */
auto NBlockProcessing::GetProcessedChannels() const -> Channels {
    if (settings_.channelMode == Surround && groupSize_ == NProcessingSettings::surroundChannelCount)
        return settings_.surroundEnables & (Channels(0xFF) >> (8 - channelCount_));
    if (channelCount_ == 1) return 0b01;
    switch (settings_.channelMode) {
        case Left:
        case Mid:
            return 0b01;
        case Right:
        case Side:
            return 0b10;
        default:
            return 0b11;
    }
}

void NBlockProcessing::FollowSettings() {
    automaticGain_.MeasureAnew();
    FollowLatency();
}

bool NBlockProcessing::FollowLatency() {
    const int effectLatency = effect_.GetLatency();
    if (effectLatency == effectLatency_) return false;
    SetEffectLatency(effectLatency);
    return true;
}

void NBlockProcessing::SetEffectLatency(int latency) {
    effectLatency_ = latency;
    const NUpSampler::Settings& upSampling = channels_[0].upSampler.CurrentSettings();
    const int factor = upSampling.factor, hostLatency = (latency + factor - 1) / factor;
    outputDelay_ = hostLatency * factor - latency;
    latency_ = hostLatency + NUpSampler::Latency(upSampling);
    automaticGain_.SetDelay(hostLatency + NUpSampler::Delay(upSampling));
    for (int channel = 0; channel < groupSize_; ++channel) {
        channels_[channel].effectDelay.SetLength(effectLatency_);
        channels_[channel].dryDelay.SetLength(latency_);
    }
}

void NBlockProcessing::Process(const NAudioBlock& block, const NTransport& transport) {
    if (std::exchange(isStarting_, false)) dryShare_ = isBypassed;
    transport_ = transport;
    if (!transport.isPlaying)
        transport_ = {
            .tempo = transport.tempo, .position = -1, .barStart = -1, .numerator = -1, .denominator = -1};

    if (effect_.NeedsToApplySettings()) automaticGain_.MeasureAnew();
    const int effectCount = block.sampleCount * settings_.upsamplingFactor;
    isInterpolating_ = effectCount > settings_.interpolationStep && interpolator.Prepare(effectCount);
    for (int start = 0; start < block.sampleCount; start += longestPart)
        ProcessPart(block, start, std::min(longestPart, block.sampleCount - start));
    if (isInterpolating_) {
        interpolator.Finish();
        effect_.RequestApplySettings();
    }
}

void NBlockProcessing::ProcessPart(const NAudioBlock& block, int start, int count) {
    for (int group = 0; group < groupCount_; ++group)
        for (int channel = 0; channel < channelCount_; ++channel)
            ReadInput(block, group, channel, start, count);
    if (settings_.hasAutomaticGain) automaticGain_.MeasureInput(GetSamples(&Channel::dry).data(), count);

    ProcessChannels(count * settings_.upsamplingFactor);

    for (int channel = 0; channel < channelCount_; ++channel) {
        Channel& own = channels_[channel];
        if (own.IsUpSampled()) {
            own.upSampler.DownSample(own.processed.data(), count);
            Limit(own.processed.data(), count, effect_.Description().outputLimit);
        }
        own.dryDelay.Process(own.dry.data(), own.dry.data(), count);
    }
    if (settings_.hasAutomaticGain)
        automaticGain_.MeasureOutputAndCompensate(GetSamples(&Channel::processed).data(), count);
    if (dryShare_ != isBypassed) FadeBypass(count);
    for (int channel = 0; channel < channelCount_; ++channel) WriteOutput(block, channel, start, count);
}

/** Leads from one sound to the other, since a mere switch would click. */
void NBlockProcessing::FadeBypass(int count) {
    const float target = isBypassed, start = dryShare_;
    for (int channel = 0; channel < channelCount_; ++channel) {
        Samples &dry = channels_[channel].dry, &processed = channels_[channel].processed;
        Samples& output = isBypassed ? dry : processed;
        dryShare_ = start;
        for (int i = 0; i < count; ++i) {
            dryShare_ += std::clamp(target - dryShare_, -fadeStep_, fadeStep_);
            output[i] = dryShare_ * dry[i] + (1 - dryShare_) * processed[i];
        }
    }
}

void NBlockProcessing::ReadInput(const NAudioBlock& block, int group, int channel, int start, int count) {
    const float* const* inputs = block.inputs + group * NAudioBlock::groupStride;
    const float* source = inputs[channel];
    if (!source && channel == 1) source = inputs[0];  // a missing right channel plays the left one

    Channel& own = ChannelAt(group, channel);
    CopySound(own.dry.data(), own.input.data(), source ? source + start : silence.data(), count);
    if (own.IsUpSampled()) own.upSampler.UpSample(own.dry.data(), count);
}

void NBlockProcessing::WriteOutput(const NAudioBlock& block, int channel, int start, int count) {
    if (!block.outputs[channel]) return;
    float* destination = block.outputs[channel] + start;
    const Samples& source = isBypassed ? channels_[channel].dry : channels_[channel].processed;
    if (block.isReplacing)
        std::copy_n(source.data(), count, destination);
    else
        NVectorAddFloatInPlace(destination, source.data(), count);
}

auto NBlockProcessing::GetSamples(Samples Channel::*samples) -> std::array<float*, NAudioBlock::groupStride> {
    std::array<float*, NAudioBlock::groupStride> pointers{};
    for (int channel = 0; channel < channelCount_; ++channel)
        pointers[channel] = (channels_[channel].*samples).data();
    return pointers;
}

/** From the inputs of the up-samplers to their outputs. */
void NBlockProcessing::ProcessChannels(int count) {
    const NChannelMode mode = settings_.channelMode;
    const bool isPair = channelCount_ > 1;
    for (int group = 0; isPair && group < groupCount_; ++group) {
        float *left = ChannelAt(group, 0).EffectInput(), *right = ChannelAt(group, 1).EffectInput();
        if (HasMidAndSide(mode)) SumAndDifference(left, right, count, 0.5);
        if (mode == LeftAndInvertedRight) NScaleFloats(right, count, -1);
    }

    ProcessSegments(count);

    for (int channel = 0; channel < channelCount_; ++channel) {
        float *input = channels_[channel].EffectInput(), *output = channels_[channel].EffectOutput();
        channels_[channel].effectDelay.Process(input, input, count);
        if (!isProcessed_[channel]) std::copy_n(input, count, output);
        if (auditionsDifference) NVectorSubtractFloatInPlace(output, input, count);
        channels_[channel].DelayOutput(outputDelay_, count);
    }
    if (isPair && HasMidAndSide(mode))
        SumAndDifference(ChannelAt(0, 0).EffectOutput(), ChannelAt(0, 1).EffectOutput(), count, 1);
}

/** A delay that comes while sound runs begins with that sound, since a gap would tick. */
void NBlockProcessing::Channel::DelayOutput(int delay, int count) {
    float* const output = EffectOutput();
    const bool wasEmpty = outputDelay.Length() == 0;
    outputDelay.SetLength(delay);
    if (wasEmpty) outputDelay.Fill(output[0]);
    outputDelay.Process(output, output, count);
}

void NBlockProcessing::ProcessSegments(int count) {
    int limit = std::clamp(effect_.Description().maximumBlockLength, 1, NAudioEffectPlugin::longestBlock);
    if (isInterpolating_) limit = std::min(limit, settings_.interpolationStep);
    for (int start = 0; start < count; start += limit) ProcessSegment(start, std::min(limit, count - start));
}

void NBlockProcessing::ProcessSegment(int start, int count) {
    if (isInterpolating_) {
        interpolator.SetForNext(count);
        effect_.RequestApplySettings();
    }
    effect_.ApplySettingsIfRequested();

    std::array<float*, NAudioBlock::groupStride> outputs{};
    int effectChannel = 0;
    for (int channel = 0; channel < channelCount_; ++channel) {
        if (!isProcessed_[channel]) continue;
        outputs[effectChannel] = ChannelAt(0, channel).EffectOutput() + start;
        if (effect_.Description().addsToOutputs) std::fill_n(outputs[effectChannel], count, 0.0f);
        for (int group = 0; group < groupCount_; ++group)
            effectInputs_[group * NAudioBlock::groupStride + effectChannel] =
                ChannelAt(group, channel).EffectInput() + start;
        ++effectChannel;
    }
    if (effectChannel > 0) effect_.Process(transport_, effectInputs_.data(), outputs.data(), count);
    if (transport_.isPlaying) transport_.position += count * transport_.tempo / (60 * effectRate_);
}
