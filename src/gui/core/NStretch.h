#pragma once

#include "gui/draw/NAxis.h"

/** Along which axes something can grow. */
struct NStretch {
    bool width = false;
    bool height = false;

    constexpr bool operator==(const NStretch&) const = default;
    constexpr NStretch operator|(NStretch other) const {
        return {width || other.width, height || other.height};
    }
    constexpr bool Has(NAxis axis) const { return axis == NAxis::X ? width : height; }
    constexpr bool HasAny() const { return width || height; }
};
