#include "dsp/NLoudnessComparison.h"

#include <algorithm>
#include <cmath>

#include "dsp/NForEachPiece.h"
#include "vector/FloatRoutines.h"
#include "vector/VectorReductions.h"

static constexpr double shortestTime = 0.4;  // in seconds

void NLoudnessComparison::Setup(double sampleRate, int channelCount) {
    sampleRate_ = sampleRate;
    channels_.assign(channelCount, {});
    for (Channel& channel : channels_) channel.weighting.Setup(sampleRate, 2);
}

void NLoudnessComparison::BeginAnew() {
    for (Channel& channel : channels_) {
        const bool isAutomated = channel.seconds < shortestTime;
        channel.automatedSeconds = isAutomated ? channel.automatedSeconds + channel.seconds : 0;
        channel.all = {};
        channel.seconds = 0;
    }
}

void NLoudnessComparison::Add(int channel, const float* sound, const float* gains, double gain, int count) {
    constexpr double shortestFade = shortestTime / 4, longestFade = 3;
    constexpr float loudest = 16;  // +24 dB: one broken sample would outweigh hours of music
    Channel& own = channels_[channel];
    const double fadeTime = std::clamp(own.automatedSeconds, shortestFade, longestFade);
    NForEachPiece(count, [&](int start, int size) {
        if (!(NMaxAbsFloats(sound + start, size) < loudest)) return;
        float scaled[NLongestPiece];
        NMultiplyFloats(scaled, sound + start, gains + start, size);
        const auto weighted = own.weighting.Process({{sound + start, scaled}}, 0, size);
        const NKWeighting::Piece &input = weighted[0], &processed = weighted[1];
        const auto sumProducts = [size](const NKWeighting::Piece& a, const NKWeighting::Piece& b) {
            float sum;
            NVectorDotProductFloat(&sum, a.data(), b.data(), size);
            return sum;
        };
        const Powers powers = {sumProducts(input, input), gain * gain * sumProducts(processed, processed),
                               gain * sumProducts(input, processed)};
        own.all.Add(powers);
        own.latest.Scale(std::exp(-size / (fadeTime * sampleRate_)));
        own.latest.Add(powers);
    });
    own.seconds += count / sampleRate_;
}

/** The processed sound k times as loud, and the dry sound, shall have the power of the input. */
std::optional<double> NLoudnessComparison::FindGain(double dryShare) const {
    constexpr double silence = 1e-7;
    Powers sum;
    for (const Channel& channel : channels_)
        sum.Add(channel.seconds < shortestTime ? channel.latest : channel.all);
    if (!(std::min(sum.input, sum.processed) > silence)) return {};

    // (1 - dry) processed k^2 + 2 dry product k = (1 + dry) input
    const double square = (1 - dryShare) * sum.processed, half = dryShare * sum.product;
    const double wanted = (1 + dryShare) * sum.input;
    return wanted / (half + std::sqrt(half * half + square * wanted));
}

void NLoudnessComparison::Powers::Scale(double factor) {
    input *= factor;
    processed *= factor;
    product *= factor;
}

void NLoudnessComparison::Powers::Add(const Powers& other) {
    input += other.input;
    processed += other.processed;
    product += other.product;
}
