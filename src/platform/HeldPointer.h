#pragma once

#include <optional>

#include "core/NPoint.h"

/**
 * The pointer during a drag that no edge of the screen may stop. A mouse's is put back to the start again and
 * again. Tablets and Wayland desktops ignore that: they show it where the hand is, and it is left alone.
 */
class HeldPointer {
public:
    HeldPointer(NPoint start, NPoint now, bool obeys)
        : start_(start), last_(now), endless_(now), obeys_(obeys) {}

    /** Takes the place that the screen reports, and returns where that is on an endless screen. */
    NPoint Follow(NPoint point);
    /** Where to put the pointer now, if anywhere. */
    std::optional<NPoint> PutBack();

private:
    const NPoint start_;
    NPoint last_;
    NPoint endless_;
    const bool obeys_;
};
