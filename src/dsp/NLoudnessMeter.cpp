#include "dsp/NLoudnessMeter.h"

#include <cmath>

#include "dsp/NForEachPiece.h"
#include "vector/FloatRoutines.h"

void NLoudnessMeter::SetFormat(int channelCount, double sampleRate) {
    constexpr double lengths[] = {0.4, 3};  // in seconds, by measure
    channelCount_ = channelCount;
    weighting_.Setup(sampleRate, channelCount);
    weighting_.Reset();
    for (const Measure window : {Momentary, ShortTerm}) {
        averages_[window].SetLength(static_cast<int>(lengths[window] * sampleRate));
        averages_[window].Reset();
    }
    integrated_.Setup(sampleRate, channelCount);
    loudness_ = maximum_ = 0;
}

void NLoudnessMeter::Feed(const float* const* channels, int sampleCount) {
    const Measure current = measure_;
    const double scale = hearsMidAndSide ? 2 : 1;
    NForEachPiece(sampleCount, [=, this](int start, int size) { FeedPiece(channels, start, size); });
    if (current == Integrated) {
        integrated_.Feed(channels, sampleCount);
        loudness_ = scale * integrated_.Power();
        return;
    }
    loudness_ = scale * averages_[current].Average();
    if (loudness_ > maximum_) maximum_ = loudness_.load();
}

void NLoudnessMeter::FeedPiece(const float* const* channels, int start, int count) {
    std::span<const NKWeighting::Piece> weighted;
    if (isWeighted) weighted = weighting_.Process(std::span(channels, channelCount_), start, count);
    float powers[NLongestPiece] = {};
    for (int c = 0; c < channelCount_; ++c) {
        const float* const samples = weighted.empty() ? channels[c] + start : weighted[c].data();
        NAddScaledProductFloats(powers, samples, samples, count, static_cast<float>(NLoudnessWeight(c)));
    }
    for (NMovingAverage& average : averages_) average.Feed(powers, count);
}

void NLoudnessMeter::SetMeasure(Measure measure) {
    measure_ = measure;
    maximum_ = 0;
}

void NLoudnessMeter::ResetMaximum() {
    maximum_ = 0;
    integrated_.Restart();
}

double NLoudnessMeter::ToLU(double meanSquare) {
    return 10 * std::log10(std::max(meanSquare, 1e-20)) - 0.691 + 23;
}
