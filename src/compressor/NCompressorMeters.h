#pragma once

#include "compressor/NDynamicsProcessor.h"
#include "dsp/NLevelMeter.h"
#include "dsp/NLoudnessMeter.h"

/** What the meters of the compressor's editor show. */
struct NCompressorMeters {
    NLevelMeter output;
    NLevelMeter reduction;  // 0 where the gain is 1, and 1 where no sound is left
    NLoudnessMeter loudness;
    std::atomic<int> firstChannel = 0;  // the first one shown, where there are more channels than bars
    std::atomic<bool> wasFed = false;   // since this was last set to false

    int ChannelCount() const { return channelCount_; }
    void SetFormat(int channelCount, double sampleRate);
    void Feed(NDynamicsProcessor& processor, const float* const* outputs, int sampleCount);
    void FeedSilence(NDynamicsProcessor& processor, int sampleCount);
    /** While nothing comes from the host, they fall as in silence: by a piece at a time. */
    void FeedPause(int sampleCount);
    void ResetMaxima();

private:
    std::atomic<int> channelCount_ = 0;
    std::vector<const float*> silentOutputs_;
};
