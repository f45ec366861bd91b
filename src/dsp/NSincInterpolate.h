#pragma once

#include <span>

/** How many samples on either side count. */
inline constexpr int NSincReach = 18;

/** The value of a signal between two samples, at a fraction of their distance behind the middle one. */
float NSincInterpolate(std::span<const float, 2 * NSincReach + 1> samples, double fraction);
