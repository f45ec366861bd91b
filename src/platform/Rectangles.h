#pragma once

#include <algorithm>

#include "platform/NativeTypes.h"

constexpr RECT MovedBy(const RECT& area, POINT way) {
    return {area.left + way.x, area.top + way.y, area.right + way.x, area.bottom + way.y};
}

constexpr bool IsEmpty(const RECT& area) { return area.right <= area.left || area.bottom <= area.top; }

constexpr bool Contains(const RECT& area, POINT point) {
    return point.x >= area.left && point.x < area.right && point.y >= area.top && point.y < area.bottom;
}

constexpr RECT Intersect(const RECT& a, const RECT& b) {
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
            std::min(a.bottom, b.bottom)};
}

/** The smallest rectangle around both. An empty one doesn't count. */
constexpr RECT Unite(const RECT& a, const RECT& b) {
    if (IsEmpty(a)) return b;
    if (IsEmpty(b)) return a;
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
            std::max(a.bottom, b.bottom)};
}
