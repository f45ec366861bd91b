#include "platform/HeldPointer.h"

#include <cstdlib>

static constexpr int firstWay = 30;  // so long that the next move shows what device it is

static int Distance(NPoint a, NPoint b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

NPoint HeldPointer::Follow(NPoint point) {
    if (left_ && point != start_) RecogniseDevice(point);
    const NPoint way = point - last_;
    if (way != NPoint()) lastWay_ = way;
    last_ = point;
    endless_ = endless_ + way;
    return endless_;
}

/** Hands go on almost as fast as before: a mouse from the start, others from where they were. */
void HeldPointer::RecogniseDevice(NPoint point) {
    const bool isMouse = Distance(point, start_ + lastWay_) <= Distance(point, *left_ + lastWay_);
    device_ = isMouse ? Device::Mouse : Device::Absolute;
    if (!isMouse) last_ = *left_;
    left_.reset();
}

std::optional<NPoint> HeldPointer::PutBack(bool isEnd) {
    if (device_ == Device::Absolute || left_ || last_ == start_) return {};
    if (device_ == Device::Unknown && !isEnd && Distance(last_, start_) < firstWay) return {};
    if (device_ == Device::Unknown) left_ = last_;
    last_ = start_;
    return start_;
}
