#include "dsp/NSoundMemory.h"

#include <algorithm>

void NSoundMemory::SetLength(int length) {
    ring_.assign(length, 0);
    position_ = 0;
}

void NSoundMemory::GrowTo(int length) {
    if (length <= Length()) return;
    std::rotate(ring_.begin(), ring_.begin() + position_, ring_.end());
    ring_.insert(ring_.begin(), length - Length(), 0);  // before the oldest sample
    position_ = 0;
}

void NSoundMemory::Write(const float* source, int count) {
    const int forgotten = std::max(count - Length(), 0);
    source += forgotten;
    count -= forgotten;
    const int untilEnd = std::min(count, Length() - position_);
    std::copy_n(source, untilEnd, ring_.begin() + position_);
    std::copy_n(source + untilEnd, count - untilEnd, ring_.begin());
    position_ += count;
    if (position_ >= Length()) position_ -= Length();
}

void NSoundMemory::Read(float* destination, int samplesAgo, int count) const {
    const int start = position_ - samplesAgo + (samplesAgo > position_ ? Length() : 0);
    const int untilEnd = std::min(count, Length() - start);
    std::copy_n(ring_.begin() + start, untilEnd, destination);
    std::copy_n(ring_.begin(), count - untilEnd, destination + untilEnd);
}
