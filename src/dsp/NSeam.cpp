#include "dsp/NSeam.h"

#include <algorithm>
#include <cmath>

/** Whether a step between the samples could not be heard. */
static bool AreNear(float a, float b) {
    return std::abs(a - b) <= 1e-4f + 0.01f * std::max(std::abs(a), std::abs(b));
}

void NSeam::Process(float* sound, int count, float sampleBefore) {
    if (count < 1) return;
    if (!AreNear(last_, sampleBefore)) Open();
    last_ = sound[count - 1];
    if (const int size = std::min(count, length - position_); size > 0) {
        fade_.Process(true, sound, &past_[position_], sound, size);
        position_ += size;
    }
    Remember(sound, count);
}

void NSeam::Open() {
    std::rotate_copy(heard_.begin(), heard_.begin() + oldest_, heard_.end(), past_.begin());
    std::ranges::reverse(past_);
    position_ = 1;  // the last sample was heard just now
    fade_.SetLength(length);
    fade_.Jump(false);
}

void NSeam::Remember(const float* sound, int count) {
    const int size = std::min(count, length), untilEnd = std::min(size, length - oldest_);
    const float* const latest = sound + count - size;
    std::copy_n(latest, untilEnd, heard_.begin() + oldest_);
    std::copy_n(latest + untilEnd, size - untilEnd, heard_.begin());
    oldest_ = (oldest_ + size) % length;
}
