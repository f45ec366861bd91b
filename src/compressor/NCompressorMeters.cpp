#include "compressor/NCompressorMeters.h"

#include "vector/FloatRoutines.h"

void NCompressorMeters::SetFormat(int channelCount, double sampleRate) {
    channelCount_ = std::min(channelCount, NLevelMeter::channelCount);
    for (NLevelMeter* meter : {&output, &reduction}) {
        meter->SetSampleRate(sampleRate);
        meter->Reset();
    }
    loudness.SetFormat(channelCount_, sampleRate);
}

void NCompressorMeters::Feed(NDynamicsProcessor& processor, const float* const* outputs, int sampleCount) {
    for (int channel = 0; channel < channelCount_; ++channel) {
        output.Feed(channel, NMaxAbsFloats(outputs[channel], sampleCount), sampleCount);
        reduction.Feed(channel, std::max(0.0, 1 - processor.GetMeterGain(channel)), sampleCount);
    }
    loudness.Feed(outputs, sampleCount);
}

void NCompressorMeters::FeedSilence(NDynamicsProcessor& processor, int sampleCount) {
    static constexpr float silence[NLongestPiece] = {};
    const float* outputs[NLevelMeter::channelCount];
    std::ranges::fill(outputs, silence);
    NForEachPiece(sampleCount, [&](int, int size) { Feed(processor, outputs, size); });
}

void NCompressorMeters::ResetMaxima() {
    output.ResetMaximum();
    reduction.ResetMaximum();
    loudness.ResetMaximum();
}
