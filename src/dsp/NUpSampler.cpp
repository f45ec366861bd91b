#include "dsp/NUpSampler.h"

#include <algorithm>

/** Of the high-quality filter. Higher rates need more for the same steepness. */
static int CountTaps(const NUpSampler::Settings& settings) {
    return settings.factor * settings.sampleRate > 200000 ? 2049 : 513;
}

/** Of both ways together, in samples of the effect: each takes a block and half the taps. */
static int HighRateDelay(const NUpSampler::Settings& settings) {
    const bool isDelayed = settings.isHighQuality && settings.factor > 1;
    return isDelayed ? 3 * (CountTaps(settings) - 1) : 0;
}

int NUpSampler::Latency(const Settings& settings) { return HighRateDelay(settings) / settings.factor; }

int NUpSampler::Delay(const Settings& settings) {
    const bool isPlain = !settings.isHighQuality && settings.factor > 1;
    return isPlain ? 9 : Latency(settings);
}

void NUpSampler::Initialize(const Settings& settings) {
    settings_ = settings;
    if (settings.factor < 2) return;

    const double highRate = settings.factor * settings.sampleRate;
    if (settings.isHighQuality)
        linearPhase_.DesignLowPass(0.49 * settings.sampleRate, highRate, CountTaps(settings));
    else
        minimumPhase_.SetCascade(NAudioFilters::FilterType::LowPass, settings.sampleRate * 20000 / 44100,
                                 highRate, 10);
    for (Way* way : {&up_, &down_}) *way = {NFIRFilter::Stream(linearPhase_), {}};
}

void NUpSampler::Reserve(int longestBlock) {
    for (std::vector<float>* buffer : {&input_, &output_}) buffer->reserve(longestBlock * settings_.factor);
}

void NUpSampler::UpSample(const float* source, int count) {
    constexpr float offset = 1e-15f;  // keeps subnormal numbers out of the filters
    const int factor = settings_.factor, highCount = count * factor;
    input_.assign(highCount, offset);
    for (int i = 0; i < count; ++i) input_[i * factor] = (source[i] + offset) * factor;
    if (factor > 1) Filter(up_, input_.data(), highCount);
    output_.assign(highCount, 0);
}

void NUpSampler::DownSample(float* destination, int count, bool isAdded) {
    const int factor = settings_.factor;
    if (factor > 1) Filter(down_, output_.data(), count * factor);
    // Where the delay is no multiple of the factor, a later sample makes it one: so the dry sound can match
    // it.
    const float* samples = output_.data() + HighRateDelay(settings_) % factor;
    for (int i = 0; i < count; ++i) destination[i] = (isAdded ? destination[i] : 0) + samples[i * factor];
}

void NUpSampler::Filter(Way& way, float* samples, int count) {
    if (settings_.isHighQuality) return linearPhase_.Process(way.stream, samples, samples, count);
    minimumPhase_.Process(way.states, samples, samples, count);
}
