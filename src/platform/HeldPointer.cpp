#include "platform/HeldPointer.h"

NPoint HeldPointer::Follow(NPoint point) {
    endless_ = endless_ + point - last_;
    last_ = point;
    return endless_;
}

std::optional<NPoint> HeldPointer::PutBack() {
    if (!obeys_ || last_ == start_) return {};
    last_ = start_;
    return start_;
}
