#include "dsp/NUpSampler.h"

#include <algorithm>

/** The order of the high-quality filter: the higher the rate, the longer is an equally steep filter. */
static int FilterOrder(const NUpSampler::Settings& settings) {
    return settings.factor * settings.sampleRate > 200000 ? 2048 : 512;
}

/** Each way delays the sound by half the order and by a block, which is about as long as the order. */
int NUpSampler::Latency(const Settings& settings) {
    const bool isDelayed = settings.isHighQuality && settings.factor > 1;
    return isDelayed ? 3 * FilterOrder(settings) / settings.factor : 0;
}

int NUpSampler::Delay(const Settings& settings) {
    const bool isPlain = !settings.isHighQuality && settings.factor > 1;
    return isPlain ? 9 : Latency(settings);
}

void NUpSampler::Initialize(const Settings& settings) {
    settings_ = settings;
    const int factor = settings.factor;
    const double highRate = factor * settings.sampleRate;
    if (factor < 2) return;

    if (!settings.isHighQuality) {
        constexpr double cutoff = 20000 / 44100.0;
        plainFilter_.SetCascade(NAudioFilters::FilterType::LowPass, cutoff * settings.sampleRate, highRate,
                                10);
        plainUp_ = plainDown_ = {};
        return;
    }
    const int order = FilterOrder(settings);
    const int blocks = Latency(settings) - order / factor, upBlock = blocks / 2;
    std::vector<float> taps = NFIRFilter::DesignLowPass(0.49 * settings.sampleRate, highRate, order + 1);
    down_.Setup(taps, NFIRFilter::Direction::Down, factor, blocks - upBlock);
    for (float& tap : taps) tap *= factor;  // as only one sample in so many comes in
    up_.Setup(taps, NFIRFilter::Direction::Up, factor, upBlock);
}

void NUpSampler::Reserve(int longestBlock) {
    for (std::vector<float>* buffer : {&input_, &output_}) buffer->reserve(longestBlock * settings_.factor);
}

void NUpSampler::UpSample(const float* source, int count) {
    const int factor = settings_.factor;
    input_.assign(count * factor, 0);
    output_.assign(count * factor, 0);
    if (factor > 1 && settings_.isHighQuality) return up_.Process(input_.data(), source, count);

    for (int i = 0; i < count; ++i) input_[i * factor] = source[i] * factor;
    if (factor > 1) plainFilter_.Process(plainUp_, input_.data(), input_.data(), count * factor);
}

void NUpSampler::DownSample(float* destination, int count, bool isAdded) {
    int step = settings_.factor;
    if (step > 1 && settings_.isHighQuality) {
        down_.Process(output_.data(), output_.data(), count);
        step = 1;
    } else if (step > 1) {
        plainFilter_.Process(plainDown_, output_.data(), output_.data(), count * step);
    }
    for (int i = 0; i < count; ++i) destination[i] = (isAdded ? destination[i] : 0) + output_[i * step];
}
