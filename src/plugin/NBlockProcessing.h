#pragma once

#include <array>
#include <atomic>
#include <bitset>

#include "dsp/NAutoGainProcessor.h"
#include "dsp/NSoundDelay.h"
#include "dsp/NUpSampler.h"
#include "plugin/NAudioEffectPlugin.h"
#include "plugin/NParameterInterpolator.h"
#include "plugin/NProcessingSettings.h"

/** Sound as the host hands it over. The outputs may be the inputs. */
struct NAudioBlock {
    static constexpr int groupStride = 8;  // between the first channels of two groups

    const float* const* inputs;  // null for each channel that the host has not
    float* const* outputs;
    int sampleCount;
    bool isReplacing = true;  // what is in the outputs; else the sound is added to it
};

/** Takes sound through an effect: to its rate and back, around it and past it. */
class NBlockProcessing {
public:
    /** Inputs may come in several groups, which are all as large. Outputs are one group. */
    NBlockProcessing(NAudioEffectPlugin& effect, int groupCount, int groupSize);

    /**
     * The host uses so many channels of each group. Sound goes on as if it had always been prepared so,
     * unless there are other channels or another rate.
     */
    void Prepare(const NProcessingSettings& settings, int usedChannelCount, double sampleRate);
    /** Takes over settings that change nothing in the way of the sound. False when Prepare has to follow. */
    bool TakeOver(const NProcessingSettings& settings);
    /** What sounded is over: the next Prepare begins anew. */
    void Stop() { isStarting_ = true; }
    bool IsPrepared() const { return channelCount_ > 0; }
    /** Whether nothing has sounded since a new beginning. */
    bool IsStarting() const { return isStarting_; }
    int UpsamplingFactor() const { return settings_.upsamplingFactor; }

    void Process(const NAudioBlock& block, const NTransport& transport);
    /** The sample that would come before the latest block if all had always been set as it is now. */
    float SampleBefore(int channel) const { return channels_[channel].before; }

    /** The effect has applied other settings between two blocks. */
    void FollowSettings();
    /** Keeps the dry sound as late as the processed one. False when the effect is as late as before. */
    bool FollowLatency();
    /** In samples of the host. On any thread. */
    int Latency() const { return latency_; }

    NParameterInterpolator interpolator;
    bool isBypassed = false;           // lets the dry sound out
    bool auditionsDifference = false;  // lets hear only what the effect changes

private:
    static constexpr int longestPart = 1024;  // of a block, in samples of the host
    using Samples = std::array<float, longestPart>;
    static constexpr Samples silence{};

    struct Channel {
        bool IsUpSampled() const { return upSampler.CurrentSettings().factor > 1; }
        float* EffectInput() { return IsUpSampled() ? upSampler.Input() : input.data(); }
        float* EffectOutput() { return IsUpSampled() ? upSampler.Output() : processed.data(); }

        // Each block needs these, so they stand together in memory.
        NSoundMemory past;        // of the input
        NDelayTap dryTap;         // as late as the whole latency
        NSoundDelay effectDelay;  // as long as that of the effect, at its rate
        NSoundDelay outputDelay;  // behind the effect, up to the next whole sample of the host
        NCrossFade bypass, difference;
        float latest = 0;  // sample of the output
        float before = 0;  // that one before the latest block

        NUpSampler upSampler;
        Samples input, processed, dry;
    };

    using Channels = std::bitset<NAudioBlock::groupStride>;

    void GoOn(const NProcessingSettings& before, std::vector<double> levels, bool hasOtherChannels);
    void Replay(const std::vector<double>& levels, bool keepsLevels);
    Channels GetProcessedChannels() const;
    void SetupAutomaticGain(const NProcessingSettings& before, bool hasOtherChannels);
    bool ChangesMostSound() const;
    void SetupChannels();
    void MeasureGainAnew();
    bool HearsDifference() const;
    void LowerAutomaticGain();
    void FollowGainJump();
    void SetEffectLatency(int latency);
    Channel& ChannelAt(int group, int channel) { return channels_[group * groupSize_ + channel]; }
    std::array<float*, NAudioBlock::groupStride> GetSamples(Samples Channel::*samples);
    void ProcessPart(const NAudioBlock& block, int start, int count);
    void ReadInput(const NAudioBlock& block, int group, int channel, int start, int count);
    void MixDrySound(Channel& channel, int count);
    void WriteOutput(const NAudioBlock& block, int channel, int start, int count);
    void ProcessChannels(int count);
    void FadeDifference(Channel& channel, const float* input, float* output, int count);
    void ProcessSegments(int count);
    void ProcessSegment(int start, int count);
    void DelayInputs(int start, int count);

    NAudioEffectPlugin& effect_;
    const int groupCount_;
    const int groupSize_;
    std::vector<Channel> channels_;
    std::vector<const float*> effectInputs_;
    NAutoGainProcessor automaticGain_;

    NProcessingSettings settings_;
    int channelCount_ = 0;  // of each group that go through
    Channels isProcessed_;  // by the effect; the others pass by it
    Channels hasSound_;     // since these are processed
    double sampleRate_ = 0;

    bool isStarting_ = true;
    bool playsDifference_ = false;

    std::atomic<int> latency_ = 0;
    int effectLatency_ = 0;
    NTransport transport_;
    bool isInterpolating_ = false;
};
