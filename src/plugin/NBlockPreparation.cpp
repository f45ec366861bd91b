#include <algorithm>
#include <utility>

#include "plugin/NBlockProcessing.h"
#include "vector/FloatEnvironment.h"

using enum NChannelMode;

void NBlockProcessing::Prepare(const NProcessingSettings& settings, int usedChannelCount, double sampleRate) {
    effect_.ApplySettingsIfRequested();
    FollowGainJump();  // of which the effect knows nothing any more once it is set up
    automaticGain_.EndLevelling();

    const int channelCount = std::clamp(usedChannelCount, 1, groupSize_);
    isStarting_ = isStarting_ || channelCount != channelCount_ || sampleRate != sampleRate_;
    channelCount_ = channelCount;
    sampleRate_ = sampleRate;
    const NProcessingSettings before = std::exchange(settings_, settings);
    const Channels processedBefore = std::exchange(isProcessed_, GetProcessedChannels());
    const bool hasOtherChannels =
        settings.channelMode != before.channelMode || isProcessed_ != processedBefore;
    if (isStarting_ || hasOtherChannels) hasSound_ = {};
    SetupChannels();

    const std::vector<double> levels = effect_.GetLevels();
    effect_.hasAutomaticGain = settings.hasAutomaticGain;
    effect_.Prepare(std::max(1, static_cast<int>(isProcessed_.count())),
                    sampleRate * settings.upsamplingFactor);
    interpolator.Reset();
    SetupAutomaticGain(before, hasOtherChannels);
    SetEffectLatency(effect_.GetLatency());
    if (!isStarting_) GoOn(before, levels, hasOtherChannels);
}

/** As if all had always been set as it is now. */
void NBlockProcessing::GoOn(const NProcessingSettings& before, std::vector<double> levels,
                            bool hasOtherChannels) {
    if (hasOtherChannels) {  // in which the detectors hear something else
        Replay(levels, false);
        levels = effect_.GetLevels();
    }
    const NAutoGainProcessor lastAutomaticGain = automaticGain_;
    Replay(levels, true);
    if (hasOtherChannels || !before.hasAutomaticGain || !settings_.hasAutomaticGain) return;
    const double change = lastAutomaticGain.GetLatestGain() / automaticGain_.GetLatestGain();
    for (Channel& channel : channels_) channel.latest *= static_cast<float>(change);
    automaticGain_ = lastAutomaticGain;  // which had heard all that before
}

bool NBlockProcessing::TakeOver(const NProcessingSettings& settings) {
    NProcessingSettings same = settings_;
    same.interpolationStep = settings.interpolationStep;
    if (settings.upsamplingFactor == 1) same.hasHighQualityUpsampling = settings.hasHighQualityUpsampling;
    if (settings != same) return false;
    settings_ = settings;
    return true;
}

/** It goes on, unless what it has heard tells nothing of what comes. */
void NBlockProcessing::SetupAutomaticGain(const NProcessingSettings& before, bool hasOtherChannels) {
    constexpr double firstWarmUp = 2, warmUp = 0.1;  // in seconds
    if (!settings_.hasAutomaticGain) {
        automaticGain_ = {};
    } else if (!before.hasAutomaticGain) {
        automaticGain_.Setup(sampleRate_, channelCount_, firstWarmUp);
    } else if (isStarting_) {
        automaticGain_.Setup(sampleRate_, channelCount_, warmUp);
    } else if (hasOtherChannels) {
        automaticGain_.Setup(sampleRate_, channelCount_, 0);
    }
}

void NBlockProcessing::SetupChannels() {
    constexpr double memory = 0.1, fadeTime = 0.005;  // in seconds
    constexpr int mostLatency = 4096;                 // of up-sampling, and the longest part
    const int factor = settings_.upsamplingFactor;
    const NUpSampler::Settings upSampling = {sampleRate_, factor, settings_.hasHighQualityUpsampling};
    const int longestDelay = static_cast<int>(0.05 * sampleRate_);  // that can come without a set-up
    const double fadeLength = fadeTime * sampleRate_;
    for (Channel& channel : channels_) {
        if (isStarting_) channel.past.SetLength(static_cast<int>(memory * sampleRate_) + mostLatency);
        channel.upSampler.Initialize(upSampling);
        channel.upSampler.Reserve(longestPart);
        channel.dryTap.SetFadeLength(fadeLength);
        channel.effectDelay.Setup(longestDelay * factor, fadeLength * factor);
        channel.outputDelay.Setup(factor, fadeLength * factor);
        channel.bypass.SetLength(fadeLength);
        channel.difference.SetLength(fadeLength * factor);
        channel.latest = 0;
    }
}

/** The latest input fills filters and delays again, while the effect keeps or follows its levels. */
void NBlockProcessing::Replay(const std::vector<double>& levels, bool keepsLevels) {
    constexpr int longestPiece = 256;
    const NFloatEnvironment environment(NSubnormals::Zero);
    std::vector<std::array<float, longestPiece>> sound(channels_.size());
    std::vector<const float*> inputs(groupCount_ * NAudioBlock::groupStride);
    const std::array<float*, NAudioBlock::groupStride> noOutputs{};
    const int memory = channels_[0].past.Length();
    effect_.isMetered = false;
    for (int left = memory, count = 0; left > 0; left -= count) {
        count = std::min(longestPiece, (left + 1) / 2);  // shorter at last, since levels move within a piece
        for (std::size_t i = 0; i < channels_.size(); ++i) {
            // It comes in anew, so the next piece is as old then.
            channels_[i].past.Read(sound[i].data(), memory, count);
            inputs[i / groupSize_ * NAudioBlock::groupStride + i % groupSize_] = sound[i].data();
        }
        if (left == memory || keepsLevels) effect_.SetLevels(levels);
        Process({inputs.data(), noOutputs.data(), count}, {});
    }
    effect_.isMetered = true;
    if (keepsLevels) effect_.SetLevels(levels);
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
