#pragma once

#include <span>

/**
 * The value between two samples of a signal: `fraction` behind the middle one of those that it is made from.
 */
inline constexpr int NSincReach = 18;
float NSincInterpolate(std::span<const float, 2 * NSincReach + 1> samples, double fraction);
