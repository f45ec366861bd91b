#pragma once

#include <algorithm>

#include "core/NPoint.h"

/** Pixels from left to right and from top to bottom, edges included: {0, 0, 9, 4} is ten wide, five high. */
struct NRect {
    int left = 0;
    int top = 0;
    int right = -1;
    int bottom = -1;

    static constexpr NRect Of(NPoint topLeft, NSize size) {
        return {topLeft.x, topLeft.y, topLeft.x + size.width - 1, topLeft.y + size.height - 1};
    }
    static constexpr NRect Of(NSize size) { return Of({0, 0}, size); }

    constexpr bool operator==(const NRect&) const = default;

    constexpr int Width() const { return right - left + 1; }
    constexpr int Height() const { return bottom - top + 1; }
    constexpr NSize Size() const { return {Width(), Height()}; }
    constexpr NPoint TopLeft() const { return {left, top}; }
    constexpr NPoint Center() const { return {(left + right) / 2, (top + bottom) / 2}; }

    constexpr bool IsEmpty() const { return right < left || bottom < top; }
    constexpr bool Contains(NPoint point) const {
        return left <= point.x && point.x <= right && top <= point.y && point.y <= bottom;
    }

    constexpr NRect MovedBy(NPoint offset) const {
        return {left + offset.x, top + offset.y, right + offset.x, bottom + offset.y};
    }
    /** Less so many columns on the left and on the right, and rows at the top and at the bottom. */
    constexpr NRect ShrunkBy(int columns, int rows) const {
        return {left + columns, top + rows, right - columns, bottom - rows};
    }

    /** What both have in common, which may be empty. */
    constexpr NRect operator&(const NRect& other) const {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }
    /** The smallest one that holds both. */
    constexpr NRect operator|(const NRect& other) const {
        if (IsEmpty()) return other;
        if (other.IsEmpty()) return *this;
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
};
