#pragma once

#include "core/NRound.h"
#include "gui/draw/NAxis.h"

/** Values at the lower left and at the upper right corner. */
struct NGraphRange {
    NPointF first = {0, 0};
    NPointF last = {1, 1};
};

/** Where values lie in the area of a graph editor. */
class NGraphMapping {
public:
    /** The range is that of all the area. */
    NGraphMapping(const NGraphRange& range, const NRect& area)
        : first_(range.first),
          corner_{area.left, area.bottom},
          scale_{std::max(area.Width() - 1, 1) / (range.last.x - range.first.x),
                 std::max(area.Height() - 1, 1) / (range.last.y - range.first.y)} {}

    NPointF ToPixel(NPointF value) const {
        return {corner_.x + (value.x - first_.x) * scale_.x, corner_.y - (value.y - first_.y) * scale_.y};
    }
    NPoint ToNearestPixel(NPointF value) const {
        const auto [x, y] = ToPixel(value);
        return {Round(x), Round(y)};
    }
    NPointF ToValue(NPointF pixel) const {
        return {first_.x + (pixel.x - corner_.x) / scale_.x, first_.y + (corner_.y - pixel.y) / scale_.y};
    }
    NPointF ToValue(NPoint pixel) const { return ToValue(NPointF() + pixel); }

private:
    static int Round(double pixel) {
        constexpr double farAway = 1e6;  // when a small part of the graph is seen
        return static_cast<int>(NRound(std::clamp(pixel, -farAway, farAway)));
    }

    NPointF first_;
    NPoint corner_;
    NPointF scale_;  // in pixels
};
