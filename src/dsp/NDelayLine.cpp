#include "dsp/NDelayLine.h"

#include <algorithm>

#include "vector/FloatRoutines.h"

/** Interpolates linearly, in place. The first and the last sample stay. */
static void Resample(std::vector<float>& samples, int length) {
    const int oldLength = static_cast<int>(samples.size());
    const double step = length > 1 ? (oldLength - 1.0) / (length - 1) : 0;
    const auto read = [&](int i) {
        const double place = i * step;
        const int before = std::min(static_cast<int>(place), oldLength - 1);
        const int after = std::min(before + 1, oldLength - 1);
        return static_cast<float>(samples[before] + (place - before) * (samples[after] - samples[before]));
    };

    // In the order that reads each sample before it is written over.
    if (length < oldLength) {
        for (int i = 0; i < length; ++i) samples[i] = read(i);
        samples.resize(length);
    } else {
        samples.resize(length);
        for (int i = length - 1; i >= 0; --i) samples[i] = read(i);
    }
}

void NDelayLine::SetLength(int length) {
    if (length == Length()) return;
    std::rotate(ring_.begin(), ring_.begin() + position_, ring_.end());
    position_ = 0;
    if (ring_.empty())
        ring_.resize(length);
    else
        Resample(ring_, length);
}

void NDelayLine::Process(float* destination, const float* source, int count) {
    if (destination != source) std::copy_n(source, count, destination);
    while (count > 0 && Length() > 0) {
        const int size = std::min(count, Length() - position_);
        std::swap_ranges(destination, destination + size, ring_.begin() + position_);
        position_ = (position_ + size) % Length();
        destination += size;
        count -= size;
    }
}

void NDelayLine::Fill(float sample) { std::ranges::fill(ring_, sample); }

void NDelayLine::Scale(float factor) { NScaleFloats(ring_.data(), Length(), factor); }
