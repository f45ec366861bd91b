#pragma once

#include <array>
#include <atomic>
#include <bitset>

#include "dsp/NAutoGainProcessor.h"
#include "dsp/NDelayLine.h"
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

    /** The host uses so many channels of each group. */
    void Prepare(const NProcessingSettings& settings, int usedChannelCount, double sampleRate);
    bool IsPrepared() const { return channelCount_ > 0; }
    int UpsamplingFactor() const { return settings_.upsamplingFactor; }

    void Process(const NAudioBlock& block, const NTransport& transport);

    /** The effect has applied other settings between two blocks. */
    void FollowSettings();
    /** Keeps the dry sound as late as the processed one. False when the effect is as late as before. */
    bool FollowLatency();
    /** In samples of the host. On any thread. */
    int Latency() const { return latency_; }
    /** What would make the output as loud as the input, as far as automatic gain has heard them. */
    double AutomaticGain() const { return automaticGain_.GetGain(); }
    /** The effect makes its output louder by a factor from now on. */
    void FollowOutputGain(double factor) { automaticGain_.FollowOutputGain(factor); }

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
        void DelayOutput(int delay, int count);

        NUpSampler upSampler;
        NDelayLine dryDelay;     // as long as the whole latency
        NDelayLine effectDelay;  // as long as that of the effect, at its rate
        NDelayLine outputDelay;  // behind the effect
        Samples dry, input, processed;
    };

    using Channels = std::bitset<NAudioBlock::groupStride>;

    Channels GetProcessedChannels() const;
    void SetEffectLatency(int latency);
    Channel& ChannelAt(int group, int channel) { return channels_[group * groupSize_ + channel]; }
    std::array<float*, NAudioBlock::groupStride> GetSamples(Samples Channel::*samples);
    void ProcessPart(const NAudioBlock& block, int start, int count);
    void FadeBypass(int count);
    void ReadInput(const NAudioBlock& block, int group, int channel, int start, int count);
    void WriteOutput(const NAudioBlock& block, int channel, int start, int count);
    void ProcessChannels(int count);
    void ProcessSegments(int count);
    void ProcessSegment(int start, int count);

    NAudioEffectPlugin& effect_;
    const int groupCount_;
    const int groupSize_;
    std::vector<Channel> channels_;
    std::vector<const float*> effectInputs_;
    NAutoGainProcessor automaticGain_;

    NProcessingSettings settings_;
    int channelCount_ = 0;  // of each group that go through
    Channels isProcessed_;  // by the effect; the others pass by it
    double effectRate_ = 0;

    bool isStarting_ = true;  // nothing has sounded since Prepare
    float dryShare_ = 0;      // of the output, on its way to where the bypass is
    float fadeStep_ = 0;      // of that share, for each sample

    std::atomic<int> latency_ = 0;
    int effectLatency_ = 0;
    int outputDelay_ = 0;  // what that latency lacks to whole samples of the host, at the effect's rate
    NTransport transport_;
    bool isInterpolating_ = false;
};
