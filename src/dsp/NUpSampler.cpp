#include "dsp/NUpSampler.h"

#include <algorithm>
#include <array>

#include "dsp/NAudioFilters.h"

/** The order of the high-quality filter: the higher the rate, the longer is an equally steep filter. */
static int FilterOrder(const NUpSampler::Settings& settings) {
    return settings.factor * settings.sampleRate > 200000 ? 2048 : 512;
}

int NUpSampler::Latency(const Settings& settings) {
    const int factor = settings.factor;
    if (factor < 2) return 0;
    if (!settings.isHighQuality) return factor == 2 ? 8 : 9;  // somewhat more for the highest frequencies
    // Each way delays the sound by half the order and by a block, which is about as long as the order.
    return 3 * FilterOrder(settings) / factor;
}

void NUpSampler::Initialize(const Settings& settings) {
    settings_ = settings;
    const int factor = settings.factor;
    const double highRate = factor * settings.sampleRate;
    if (factor < 2) return;

    if (!settings.isHighQuality) {
        constexpr double cutoff = 20000 / 44100.0;
        NAudioFilters::FilterBank<10> lowPass;
        lowPass.SetCascade(NAudioFilters::FilterType::LowPass, cutoff * settings.sampleRate, highRate, 10);
        std::array<NBiquadTaps, 10> sections;
        std::ranges::transform(lowPass.sections, sections.begin(), &NAudioFilters::Filter::Taps);
        return plain_.Setup(sections, factor);
    }
    const int order = FilterOrder(settings);
    const int blocks = Latency(settings) - order / factor, upBlock = blocks / 2;
    std::vector<float> taps = NFIRFilter::DesignLowPass(0.49 * settings.sampleRate, highRate, order + 1);
    linearPhaseDown_.Setup(taps, NFIRFilter::Direction::Down, factor, blocks - upBlock);
    for (float& tap : taps) tap *= factor;  // as only one sample in so many comes in
    linearPhaseUp_.Setup(taps, NFIRFilter::Direction::Up, factor, upBlock);
}

void NUpSampler::Reserve(int longestBlock) {
    for (std::vector<float>* buffer : {&input_, &output_}) buffer->reserve(longestBlock * settings_.factor);
}

void NUpSampler::UpSample(const float* source, int count) {
    input_.resize(count * settings_.factor);
    output_.assign(count * settings_.factor, 0);
    if (settings_.factor < 2)
        std::copy_n(source, count, input_.data());
    else if (settings_.isHighQuality)
        linearPhaseUp_.Process(input_.data(), source, count);
    else
        plain_.RaiseRate(input_.data(), source, count);
}

void NUpSampler::DownSample(float* destination, int count, bool isAdded) {
    float* output = output_.data();
    if (settings_.factor > 1 && settings_.isHighQuality) linearPhaseDown_.Process(output, output, count);
    if (settings_.factor > 1 && !settings_.isHighQuality) plain_.LowerRate(output, output, count);
    for (int i = 0; i < count; ++i) destination[i] = (isAdded ? destination[i] : 0) + output[i];
}
