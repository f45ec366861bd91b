#include "compressor/NCompressorMeters.h"

#include "vector/FloatRoutines.h"

void NCompressorMeters::SetFormat(int channelCount, double sampleRate) {
    static constexpr float silence[NLongestPiece] = {};
    silentOutputs_.assign(channelCount, silence);
    channelCount_ = channelCount;
    firstChannel = 0;
    for (NLevelMeter* meter : {&output, &reduction}) {
        meter->SetSampleRate(sampleRate);
        meter->Reset();
    }
    loudness.SetFormat(channelCount_, sampleRate);
}

void NCompressorMeters::Feed(NDynamicsProcessor& processor, const float* const* outputs, int sampleCount) {
    const int count = std::min<int>(channelCount_, NLevelMeter::channelCount);
    const int first = std::clamp<int>(firstChannel, 0, channelCount_ - count);
    for (int bar = 0; bar < count; ++bar) {
        const int channel = first + bar;
        output.Feed(bar, NMaxAbsFloats(outputs[channel], sampleCount), sampleCount);
        reduction.Feed(bar, std::max(0.0, 1 - processor.GetMeterGain(channel)), sampleCount);
    }
    loudness.Feed(outputs, sampleCount);
    wasFed = true;
}

void NCompressorMeters::FeedSilence(NDynamicsProcessor& processor, int sampleCount) {
    NForEachPiece(sampleCount, [&](int, int size) { Feed(processor, silentOutputs_.data(), size); });
}

void NCompressorMeters::FeedPause(int sampleCount) {
    for (int bar = 0; bar < NLevelMeter::channelCount; ++bar)
        for (NLevelMeter* meter : {&output, &reduction}) meter->Feed(bar, 0, sampleCount);
    if (loudness.GetMeasure() != NLoudnessMeter::Integrated)  // which knows no pauses
        loudness.Feed(silentOutputs_.data(), sampleCount);
}

void NCompressorMeters::ResetMaxima() {
    output.ResetMaximum();
    reduction.ResetMaximum();
    loudness.ResetMaximum();
}
