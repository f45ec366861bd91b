#include "audiofile/NAudioSampleData.h"

#include <algorithm>
#include <cmath>

#include "core/NFormat.h"
#include "core/NInvalidContents.h"
#include "dsp/NSincInterpolate.h"
#include "vector/FloatRoutines.h"

NAudioSampleData::NAudioSampleData(int channels, double sampleRate, std::int64_t frames)
    : channels_(channels), sampleRate_(sampleRate) {
    if (channels < 1 || channels > mostChannels) throw NInvalidContents("A sound has 1 to 8 channels.");
    if (!(sampleRate >= 1 && sampleRate < 0x1p31)) throw NInvalidContents("Invalid sample rate.");
    AddFrames(frames);
}

std::size_t NAudioSampleData::SizeWithGuards(std::int64_t frames) const {
    if (frames > mostSamples / channels_) throw NException("The sound is too long.");
    return static_cast<std::size_t>(frames) + guards;
}

void NAudioSampleData::AddFrames(std::int64_t frames) {
    const std::size_t size = SizeWithGuards(frames_ + frames);
    for (int channel = 0; channel < channels_; ++channel) samples_[channel].resize(size);
    frames_ += static_cast<int>(frames);
}

void NAudioSampleData::Reserve(std::int64_t frames) {
    const std::size_t size = SizeWithGuards(frames);
    for (int channel = 0; channel < channels_; ++channel) samples_[channel].reserve(size);
}

void NAudioSampleData::Resample(double sampleRate, Quality quality) {
    if (sampleRate == sampleRate_) return;

    constexpr double lowestRate = 1000;  // from less, a short sound could become one of days
    if (!(std::min(sampleRate_, sampleRate) >= lowestRate))
        throw NException(NFormatText("The sample rate cannot be changed from {0;.0} to {1;.0} Hz.",
                                     sampleRate_, sampleRate));

    NAudioSampleData result(channels_, sampleRate);
    result.AddFrames(static_cast<std::int64_t>(frames_ * sampleRate / sampleRate_));
    const double step = sampleRate_ / sampleRate;
    if (quality == Quality::Fast) result.Render(0, result.frames_, *this, 0, step);
    if (quality == Quality::High) result.RenderSinc(*this, step);
    samples_ = std::move(result.samples_);
    frames_ = result.frames_;
    sampleRate_ = sampleRate;
}

double NAudioSampleData::Render(int start, int count, const NAudioSampleData& source, double position,
                                double step, float gain) {
    const auto limit = [](double frames, int most) {
        return static_cast<int>(std::clamp<double>(frames, 0, most));
    };
    const int silent = limit(std::ceil(-position / step), count);
    const double first = std::max(position + silent * step, 0.0);
    const int end = silent + limit((source.frames_ - first - 1) / step, count - silent);

    constexpr int blockSize = 1024;
    for (int channel = 0; channel < channels_; ++channel) {
        const std::span<float> samples = Channel(channel).subspan(start, count);
        std::ranges::fill(samples.first(silent), 0);
        std::ranges::fill(samples.subspan(end), 0);
        for (int i = silent; i < end; i += blockSize) {
            const std::span<float> block = samples.subspan(i, std::min(blockSize, end - i));
            source.ReadInterpolated(block, channel, first + (i - silent) * step, step);
            NScaleFloats(block.data(), static_cast<int>(block.size()), gain);
        }
    }
    return silent == count ? position : first + (end - silent) * step;
}

void NAudioSampleData::ReadInterpolated(std::span<float> destination, int channel, double position,
                                        double step) const {
    const int lastIndex = std::max(frames_ - 2, 0);
    NResampleCubicFloats(destination.data(), static_cast<int>(destination.size()), Channel(channel).data(),
                         lastIndex, position, step);
}

void NAudioSampleData::RenderSinc(const NAudioSampleData& source, double step) {
    constexpr int width = 2 * NSincReach + 1;
    std::vector<float> padded(source.Size() + width);
    for (int channel = 0; channel < channels_; ++channel) {
        std::ranges::copy(source.Channel(channel), padded.begin() + NSincReach);
        const std::span<float> samples = Channel(channel);
        for (std::size_t i = 0; i < samples.size(); ++i) {
            const double position = static_cast<double>(i) * step;
            const auto index = static_cast<std::size_t>(position);
            const std::span<const float, width> around(padded.data() + index, width);
            samples[i] = NSincInterpolate(around, position - static_cast<double>(index));
        }
    }
}
