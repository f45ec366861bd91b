#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

#include "vector/NComplex.h"

enum class NRounding { TowardZero, ToNearest };

namespace simd {

/** 2^-scale, within what a double can hold. */
inline double ScaleMultiplier(int scale) { return std::ldexp(1.0, -std::clamp(scale, -1000, 1000)); }

/** Rounds ties to the even integer and saturates at the ends of the range. A NaN gives 0. */
template <class Integer> Integer ToInteger(double value, NRounding rounding = NRounding::ToNearest) {
    if (std::isnan(value)) return 0;
    const double whole = rounding == NRounding::ToNearest ? ::roundeven(value) : std::trunc(value);
    constexpr std::numeric_limits<Integer> range;
    return static_cast<Integer>(std::clamp<double>(whole, range.min(), range.max()));
}

}  // namespace simd
