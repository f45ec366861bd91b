#pragma once

#include <algorithm>

struct NPoint {
    int x = 0;
    int y = 0;

    constexpr bool operator==(const NPoint&) const = default;
    constexpr NPoint operator+(NPoint other) const { return {x + other.x, y + other.y}; }
    constexpr NPoint operator-(NPoint other) const { return {x - other.x, y - other.y}; }
    constexpr NPoint operator-() const { return {-x, -y}; }
};

/** A place between pixels, whose centres have whole coordinates. */
struct NPointF {
    double x = 0;
    double y = 0;

    constexpr bool operator==(const NPointF&) const = default;
    constexpr NPointF operator+(NPoint offset) const { return {x + offset.x, y + offset.y}; }
};

struct NSize {
    int width = 0;
    int height = 0;

    constexpr bool operator==(const NSize&) const = default;
    constexpr NSize operator+(NSize other) const { return {width + other.width, height + other.height}; }
    constexpr NSize operator-(NSize other) const { return {width - other.width, height - other.height}; }
    /** The smallest one that holds both. */
    constexpr NSize operator|(NSize other) const {
        return {std::max(width, other.width), std::max(height, other.height)};
    }
    constexpr bool IsEmpty() const { return width < 1 || height < 1; }
};
