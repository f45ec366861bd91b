#include "plugin/NBlockProcessing.h"

#include <algorithm>
#include <utility>

#include "dsp/NForEachPiece.h"
#include "vector/FloatRoutines.h"
#include "vector/VectorArrays.h"

using enum NChannelMode;

/** What no host means to send becomes silence, since filters would keep it for ever. */
static void CopySound(float* destination, const float* source, int count, float offset = 0) {
    constexpr float loudest = 1e5;  // +100 dB
    simd::ComputeEach(
        destination, count, [=](float x) { return (std::abs(x) <= loudest ? x : 0) + offset; }, source);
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

void NBlockProcessing::FollowSettings() {
    MeasureGainAnew();
    FollowLatency();
}

void NBlockProcessing::MeasureGainAnew() {
    automaticGain_.MeasureAnew();
    if (HearsDifference()) LowerAutomaticGain();
}

bool NBlockProcessing::HearsDifference() const { return auditionsDifference || playsDifference_; }

/** Another difference comes, or another sound: automatic gain cannot know how loud it is. */
void NBlockProcessing::LowerAutomaticGain() {
    if (!settings_.hasAutomaticGain) return;
    const auto change = static_cast<float>(automaticGain_.BeginQuietly());
    for (Channel& channel : channels_) {
        channel.latest *= change;
        channel.before *= change;
    }
}

/** Undoes at once how much louder or quieter the settings that were just applied make the effect. */
void NBlockProcessing::FollowGainJump() {
    automaticGain_.levelsMostSound = ChangesMostSound();
    if (!settings_.hasAutomaticGain || auditionsDifference) return;
    const double jump = effect_.TakeGainJump();
    if (jump > 0) return automaticGain_.FollowJump(jump);
    LowerAutomaticGain();
}

/** Of most recordings, the middle holds nearly all. Hosts may add silent channels to a pair. */
bool NBlockProcessing::ChangesMostSound() const {
    const Channels processed = hasSound_ & isProcessed_, others = hasSound_ & ~isProcessed_;
    return settings_.channelMode == Mid || others.none() || processed.count() > others.count();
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
    latency_ = hostLatency + NUpSampler::Latency(upSampling);
    automaticGain_.SetDelay(latency_);
    for (Channel& channel : channels_) channel.past.GrowTo(latency_ + longestPart);
    for (int channel = 0; channel < groupSize_; ++channel) {
        channels_[channel].outputDelay.SetLength(hostLatency * factor - latency);
        channels_[channel].dryTap.SetDelay(latency_);
    }
}

void NBlockProcessing::Process(const NAudioBlock& block, const NTransport& transport) {
    if (std::exchange(isStarting_, false)) {
        playsDifference_ = auditionsDifference;
        for (Channel& channel : channels_) {
            channel.bypass.Jump(isBypassed);
            channel.difference.Jump(auditionsDifference);
            channel.dryTap.Jump(latency_);
        }
    }
    transport_ = transport;
    if (!transport.isPlaying)
        transport_ = {
            .tempo = transport.tempo, .position = -1, .barStart = -1, .numerator = -1, .denominator = -1};

    const bool isSwitched = playsDifference_ != auditionsDifference;
    if (isSwitched || effect_.NeedsToApplySettings()) MeasureGainAnew();
    playsDifference_ = auditionsDifference;
    for (Channel& channel : channels_) channel.before = channel.latest;
    const int effectCount = block.sampleCount * settings_.upsamplingFactor;
    isInterpolating_ = interpolator.Prepare(effectCount, settings_.interpolationStep);
    const int limit = settings_.hasAutomaticGain ? NAutoGainProcessor::longestBlock : longestPart;
    for (int start = 0; start < block.sampleCount; start += limit)
        ProcessPart(block, start, std::min(limit, block.sampleCount - start));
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
    }
    if (settings_.hasAutomaticGain)
        automaticGain_.MeasureOutputAndCompensate(GetSamples(&Channel::processed).data(), count);
    for (int channel = 0; channel < channelCount_; ++channel) {
        MixDrySound(channels_[channel], count);
        WriteOutput(block, channel, start, count);
    }
}

void NBlockProcessing::ReadInput(const NAudioBlock& block, int group, int channel, int start, int count) {
    const float* const* inputs = block.inputs + group * NAudioBlock::groupStride;
    const float* source = inputs[channel];
    if (!source && channel == 1) source = inputs[0];  // a missing right channel plays the left one

    source = source ? source + start : silence.data();
    Channel& own = ChannelAt(group, channel);
    own.past.Write(source, count);
    if (own.IsUpSampled() || settings_.hasAutomaticGain) CopySound(own.dry.data(), source, count);
    if (own.IsUpSampled()) return own.upSampler.UpSample(own.dry.data(), count);
    constexpr float inaudible = 1e-15f;  // keeps subnormal numbers, which are slow, out of the effect
    CopySound(own.input.data(), source, count, inaudible);
}

/** Where the bypass is on, or goes on or off. */
void NBlockProcessing::MixDrySound(Channel& channel, int count) {
    if (!isBypassed && channel.bypass.IsAt(false)) return channel.dryTap.Jump(latency_);
    float *const dry = channel.dry.data(), *const processed = channel.processed.data();
    channel.dryTap.Read(dry, channel.past, count);
    CopySound(dry, dry, count);
    channel.bypass.Process(isBypassed, processed, processed, dry, count);
}

void NBlockProcessing::WriteOutput(const NAudioBlock& block, int channel, int start, int count) {
    const float* const sound = channels_[channel].processed.data();
    channels_[channel].latest = sound[count - 1];
    if (!block.outputs[channel]) return;
    float* destination = block.outputs[channel] + start;
    if (block.isReplacing)
        std::copy_n(sound, count, destination);
    else
        NVectorAddFloatInPlace(destination, sound, count);
}

auto NBlockProcessing::GetSamples(Samples Channel::*samples) -> std::array<float*, NAudioBlock::groupStride> {
    std::array<float*, NAudioBlock::groupStride> pointers{};
    for (int channel = 0; channel < channelCount_; ++channel)
        pointers[channel] = (channels_[channel].*samples).data();
    return pointers;
}

/** From the inputs of the up-samplers to their outputs. */
void NBlockProcessing::ProcessChannels(int count) {
    constexpr float faint = 0.001;  // as noise that other plug-ins leave in silent channels
    const NChannelMode mode = settings_.channelMode;
    const bool isPair = channelCount_ > 1, hasMidAndSide = isPair && HasMidAndSide(mode);
    effect_.hearsMidAndSide = hasMidAndSide;
    for (int group = 0; isPair && group < groupCount_; ++group) {
        float *left = ChannelAt(group, 0).EffectInput(), *right = ChannelAt(group, 1).EffectInput();
        if (hasMidAndSide) SumAndDifference(left, right, count, 0.5);
        if (mode == LeftAndInvertedRight) NScaleFloats(right, count, -1);
    }

    ProcessSegments(count);

    for (int channel = 0; channel < channelCount_; ++channel) {
        float *input = channels_[channel].EffectInput(), *output = channels_[channel].EffectOutput();
        if (std::abs(input[count - 1]) > faint) hasSound_.set(channel);
        if (!isProcessed_[channel]) std::copy_n(input, count, output);
        FadeDifference(channels_[channel], input, output, count);
        channels_[channel].outputDelay.Process(output, output, count);
    }
    if (hasMidAndSide)
        SumAndDifference(ChannelAt(0, 0).EffectOutput(), ChannelAt(0, 1).EffectOutput(), count, 1);
}

void NBlockProcessing::FadeDifference(Channel& channel, const float* input, float* output, int count) {
    if (!auditionsDifference && channel.difference.IsAt(false)) return;
    NForEachPiece(count, [&](int start, int size) {
        float difference[NLongestPiece];
        float* const piece = output + start;
        const auto levelling = static_cast<float>(automaticGain_.Levelling());
        std::copy_n(piece, size, difference);
        NAddScaledFloats(difference, input + start, size, -levelling);
        channel.difference.Process(auditionsDifference, piece, piece, difference, size);
    });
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
    FollowGainJump();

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
    DelayInputs(start, count);
    const double effectRate = sampleRate_ * settings_.upsamplingFactor;
    if (settings_.hasAutomaticGain) automaticGain_.Level(outputs.data(), effectChannel, count, effectRate);
    if (transport_.isPlaying) transport_.position += count * transport_.tempo / (60 * effectRate);
}

/** What passes by the effect stays as late as what comes out of it, which may change with each segment. */
void NBlockProcessing::DelayInputs(int start, int count) {
    const int latency = effect_.GetLatency();
    for (int channel = 0; channel < channelCount_; ++channel) {
        float* const input = ChannelAt(0, channel).EffectInput() + start;
        channels_[channel].effectDelay.SetLength(latency);
        channels_[channel].effectDelay.Process(input, input, count);
    }
}
