#include "dsp/NLoudnessMeter.h"

#include "dsp/NForEachPiece.h"
#include "vector/VectorArrays.h"

void NLoudnessMeter::SetFormat(int channelCount, double sampleRate) {
    constexpr double lengths[] = {0.4, 3};  // in seconds, by measure
    weighting_.Setup(sampleRate, channelCount);
    weighting_.Reset();
    channels_ = std::vector<Channel>(channelCount);
    for (Channel& channel : channels_)
        for (const Measure window : {Momentary, ShortTerm})
            channel.averages[window].SetLength(static_cast<int>(lengths[window] * sampleRate));
    integrated_.Setup(sampleRate, channelCount);
    loudness_ = maximum_ = 0;
}

void NLoudnessMeter::Feed(const float* const* channels, int sampleCount) {
    const Measure current = measure_;
    const Measure window = current == Momentary ? Momentary : ShortTerm;
    const double scale = hearsMidAndSide ? 2 : 1;
    double sum = 0;
    for (int index = 0; index < std::ssize(channels_); ++index) {
        FeedChannel(index, channels[index], sampleCount);
        sum += scale * channels_[index].averages[window].Average() * NLoudnessWeight(index);
    }
    if (current == Integrated) {
        integrated_.Feed(channels, sampleCount);
        loudness_ = scale * integrated_.Power();
        return;
    }
    loudness_ = sum;
    if (sum > maximum_) maximum_ = sum;
}

void NLoudnessMeter::FeedChannel(int index, const float* samples, int sampleCount) {
    NForEachPiece(sampleCount, [=, this](int start, int size) {
        float powers[NLongestPiece];
        std::copy_n(samples + start, size, powers);
        if (isWeighted) weighting_.Process(index, powers, powers, size);
        NVectorSquareFloatInPlace(powers, size);
        for (NMovingAverage& average : channels_[index].averages) average.Feed(powers, size);
    });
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
