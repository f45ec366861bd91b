#pragma once

#include "core/NString.h"
#include "gui/draw/NAxis.h"

class NDrawer;

/** A width or height as rich texts give it: "20" pixels, "50%" of the room, or a metric of the style. */
struct NSTMLSize {
    enum class Unit { Pixels, Percent, Metric };

    Unit unit = Unit::Pixels;
    int value = 0;  // an NStdMetric for one of the style

    static NSTMLSize FromString(const NString& text);

    bool IsPercent() const { return unit == Unit::Percent; }
    /** In pixels, or 0 for a part of a room. */
    int GetFixed(const NDrawer& drawer, NAxis axis) const;
    /** In pixels, as far as there is room. */
    int GetIn(const NDrawer& drawer, NAxis axis, int room) const;
};
