#pragma once

#include "core/NRect.h"

/** Lets one piece of code work on widths and heights, columns and rows. */
enum class NAxis { X, Y };

inline constexpr NAxis NAxes[] = {NAxis::X, NAxis::Y};

constexpr NAxis Across(NAxis axis) { return axis == NAxis::X ? NAxis::Y : NAxis::X; }

constexpr int& Along(NSize& size, NAxis axis) { return axis == NAxis::X ? size.width : size.height; }
constexpr int Along(const NSize& size, NAxis axis) { return axis == NAxis::X ? size.width : size.height; }
constexpr int& Along(NPoint& point, NAxis axis) { return axis == NAxis::X ? point.x : point.y; }
constexpr int Along(const NPoint& point, NAxis axis) { return axis == NAxis::X ? point.x : point.y; }

/** The edge where the axis enters a rectangle, and the one where it leaves it. */
constexpr int& Start(NRect& rect, NAxis axis) { return axis == NAxis::X ? rect.left : rect.top; }
constexpr int Start(const NRect& rect, NAxis axis) { return axis == NAxis::X ? rect.left : rect.top; }
constexpr int& End(NRect& rect, NAxis axis) { return axis == NAxis::X ? rect.right : rect.bottom; }
constexpr int End(const NRect& rect, NAxis axis) { return axis == NAxis::X ? rect.right : rect.bottom; }

constexpr int Along(const NRect& rect, NAxis axis) { return End(rect, axis) - Start(rect, axis) + 1; }
