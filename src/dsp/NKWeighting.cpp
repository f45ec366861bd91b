#include "dsp/NKWeighting.h"

using NAudioFilters::DesignSection;
using NAudioFilters::FilterType;

void NKWeighting::Setup(double sampleRate, int channelCount) {
    NBiquadTaps lowCut = DesignSection(FilterType::HighPass, 0, 38.05, sampleRate, 0.5);
    const double gain = std::pow(10, 0.00216);
    for (double* tap : {&lowCut.b0, &lowCut.b1, &lowCut.b2}) *tap *= gain;

    filters_.Clear(sampleRate);
    filters_.Add(DesignSection(FilterType::HighShelf, 4, 1501.5, sampleRate, 0.7072));
    filters_.Add(lowCut);
    states_.resize(channelCount);
}

void NKWeighting::Reset() { std::ranges::fill(states_, State()); }

void NKWeighting::Process(int channel, float* destination, const float* source, int count) {
    filters_.Process(states_[channel], destination, source, count);
}
