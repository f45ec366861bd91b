#include "dsp/NKWeighting.h"

#include <cmath>

#include "dsp/NAudioFilters.h"
#include "vector/VectorLoop.h"

using NAudioFilters::DesignSection;
using NAudioFilters::FilterType;

void NKWeighting::Setup(double sampleRate, int channelCount) {
    const NBiquadTaps shelf = DesignSection(FilterType::HighShelf, 4, 1501.5, sampleRate, 0.7072);
    NBiquadTaps lowCut = DesignSection(FilterType::HighPass, 0, 38.05, sampleRate, 0.5);
    const double gain = std::pow(10, 0.00216);
    for (double* tap : {&lowCut.b0, &lowCut.b1, &lowCut.b2}) *tap *= gain;

    for (const int lane : {0, 1}) {
        shelf_.SetTaps(lane, shelf);
        lowCut_.SetTaps(lane, lowCut);
    }
    pairs_.resize((channelCount + 1) / 2);
    weighted_.resize(channelCount);
}

void NKWeighting::Reset() { std::ranges::fill(pairs_, Pair()); }

std::span<const NKWeighting::Piece> NKWeighting::Process(std::span<const float* const> channels, int start,
                                                         int count) {
    for (std::size_t first = 0; first < channels.size(); first += 2) {
        const std::size_t second = std::min(first + 1, channels.size() - 1);  // the last one may be alone
        Filter(pairs_[first / 2], {channels[first] + start, channels[second] + start},
               {weighted_[first].data(), weighted_[second].data()}, count);
    }
    return std::span(weighted_).first(channels.size());
}

void NKWeighting::Filter(Pair& pair, const float* const (&sources)[2], float* const (&destinations)[2],
                         int count) {
    constexpr double background = 1e-15;  // silence would lead to subnormal numbers, which are slow
    simd::RunLoop([&, shelf = shelf_, lowCut = lowCut_] {
        Pair next = pair;
        for (int i = 0; i < count; ++i) {
            const Filters::Doubles inputs = {sources[0][i], sources[1][i]};
            const Filters::Doubles raised = shelf.Step(next.shelf, inputs + background);
            const Filters::Doubles outputs = lowCut.Step(next.lowCut, raised);
            for (const int lane : {0, 1}) destinations[lane][i] = static_cast<float>(outputs[lane]);
        }
        pair = next;
    });
    for (const int lane : {0, 1})
        if (!std::isfinite(pair.lowCut.y1[lane])) pair = {};
}
