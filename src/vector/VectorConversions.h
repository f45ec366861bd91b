#pragma once

#include <bit>
#include <cstdint>

#include "vector/ScaledInteger.h"
#include "vector/VectorLoop.h"

VectorStatus NVectorConvertInt16ToFloat(float* destination, const std::int16_t* source, int count);
VectorStatus NVectorConvertInt32ToFloat(float* destination, const std::int32_t* source, int count);

/** IEEE 754 binary16 */
using NHalf = _Float16;

namespace simd {

template <class To> To RoundTo(double value, NRounding rounding) {
    if constexpr (std::numeric_limits<To>::is_integer) return ToInteger<To>(value, rounding);
    return static_cast<To>(value);
}

template <> inline NHalf RoundTo(double value, NRounding rounding) {
    const auto nearest = static_cast<NHalf>(value);
    const auto bits = std::bit_cast<std::uint16_t>(nearest);
    if (rounding == NRounding::ToNearest)
        return std::isnan(value) ? std::bit_cast<NHalf>(std::uint16_t(bits | 0x7FFF)) : nearest;
    const bool isTooLarge = std::abs(static_cast<double>(nearest)) > std::abs(value);
    return std::bit_cast<NHalf>(std::uint16_t(bits - isTooLarge));
}

}  // namespace simd

/** Multiplies each element by 2^-scale. Integers are rounded and saturate at the ends of their range. */
template <class From, class To>
VectorStatus NVectorConvert(To* destination, const From* source, int count,
                            NRounding rounding = NRounding::ToNearest, int scale = 0) {
    const double multiplier = simd::ScaleMultiplier(scale);
    return simd::ComputeEach(
        destination, count,
        [=](From x) { return simd::RoundTo<To>(static_cast<double>(x) * multiplier, rounding); }, source);
}
