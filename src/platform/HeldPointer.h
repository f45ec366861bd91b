#pragma once

#include <optional>

#include "core/NPoint.h"

/**
 * The pointer during a drag that no edge of the screen may stop. A mouse is put back to the start again and
 * again. Tablets and touch screens go on from where the hand is, so their pointer is left alone.
 */
class HeldPointer {
public:
    HeldPointer(NPoint start, NPoint now) : start_(start), last_(now), endless_(now) {}

    /** Takes the place that the screen reports, and returns where that is on an endless screen. */
    NPoint Follow(NPoint point);
    /** Where the pointer is to be put now, if at all. */
    std::optional<NPoint> PutBack(bool isEnd = false);

private:
    enum class Device { Unknown, Mouse, Absolute };

    void RecogniseDevice(NPoint point);

    const NPoint start_;
    NPoint last_;
    NPoint endless_;
    NPoint lastWay_;
    Device device_ = Device::Unknown;
    std::optional<NPoint> left_;  // where it was when it was put back, until the next move
};
