#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

#include "vector/NComplex.h"
#include "vector/VectorLoop.h"

/**
 * Raises what lies below the level. Subnormal levels hold even where the host flushes such numbers to zero.
 */
VectorStatus NVectorThresholdFloatInPlace(float* data, int count, float level);
VectorStatus NVectorLimitBelowDoubleInPlace(double* data, int count, double level);
VectorStatus NVectorLimitAboveDoubleInPlace(double* data, int count, double level);

// For elements of any type. A NaN becomes the level.

template <class T> VectorStatus NVectorLimitBelow(T* destination, const T* source, int count, T level) {
    return simd::ComputeEach(
        destination, count, [=](T x) { return x > level ? x : level; }, source);
}

template <class T> VectorStatus NVectorLimitAbove(T* destination, const T* source, int count, T level) {
    return simd::ComputeEach(
        destination, count, [=](T x) { return x < level ? x : level; }, source);
}

/** Replaces elements below the level, and NaNs, by the value. */
template <class T>
VectorStatus NVectorReplaceBelow(T* destination, const T* source, int count, T level, T value) {
    return simd::ComputeEach(
        destination, count, [=](T x) { return level <= x ? x : value; }, source);
}

template <class T>
VectorStatus NVectorReplaceAbove(T* destination, const T* source, int count, T level, T value) {
    return simd::ComputeEach(
        destination, count, [=](T x) { return x > level ? value : x; }, source);
}

template <class T>
VectorStatus NVectorReplaceOutside(T* destination, const T* source, int count, T lowLevel, T lowValue,
                                   T highLevel, T highValue) {
    return simd::ComputeEach(
        destination, count,
        [=](T x) {
            if (x > highLevel) return highValue;
            return lowLevel <= x ? x : lowValue;
        },
        source);
}

/** Limits elements to the range from -level to level. */
template <class T>
VectorStatus NVectorLimitMagnitudeAbove(T* destination, const T* source, int count, T level) {
    const T lowest = -level;
    return simd::ComputeEach(
        destination, count, [=](T x) { return std::max(lowest, std::min(level, x)); }, source);
}

/** Moves elements between -level and level away from 0 to the nearer of the two. */
template <class T>
VectorStatus NVectorLimitMagnitudeBelow(T* destination, const T* source, int count, T level) {
    const T highestNegative = -level;
    return simd::ComputeEach(
        destination, count,
        [=](T x) {
            if (std::signbit(x)) return x < highestNegative ? x : highestNegative;
            return x > level ? x : level;
        },
        source);
}

// Complex numbers are compared by their magnitudes.

namespace simd {

template <class T> double SquaredMagnitude(NComplex<T> z) {
    return static_cast<double>(z.re) * z.re + static_cast<double>(z.im) * z.im;
}

/** Multiplies both parts. Integers are truncated once the bias is added. */
template <class T> NComplex<T> ScaleParts(NComplex<T> z, double factor, double bias) {
    const auto scale = [=](T part) {
        constexpr std::numeric_limits<T> range;
        const double scaled = part * factor;
        if constexpr (!range.is_integer) return static_cast<T>(scaled);
        const double magnitude = std::trunc(std::abs(scaled) + bias);
        return static_cast<T>(std::copysign(std::min<double>(magnitude, range.max()), scaled));
    };
    return {scale(z.re), scale(z.im)};
}

}  // namespace simd

template <class T>
VectorStatus NVectorReplaceBelow(NComplex<T>* destination, const NComplex<T>* source, int count, T level,
                                 NComplex<T> value) {
    const double limit = static_cast<double>(level) * level;
    return simd::ComputeEach(
        destination, count, [=](NComplex<T> z) { return simd::SquaredMagnitude(z) < limit ? value : z; },
        source);
}

template <class T>
VectorStatus NVectorReplaceAbove(NComplex<T>* destination, const NComplex<T>* source, int count, T level,
                                 NComplex<T> value) {
    const double limit = static_cast<double>(level) * level;
    return simd::ComputeEach(
        destination, count, [=](NComplex<T> z) { return simd::SquaredMagnitude(z) <= limit ? z : value; },
        source);
}

/** Scales numbers with a larger magnitude down to the level. */
template <class T>
VectorStatus NVectorLimitMagnitudeAbove(NComplex<T>* destination, const NComplex<T>* source, int count,
                                        T level) {
    const double limit = static_cast<double>(level) * level;
    return simd::ComputeEach(
        destination, count,
        [=](NComplex<T> z) {
            const double square = simd::SquaredMagnitude(z);
            return square > limit ? simd::ScaleParts(z, std::sqrt(limit / square), 1.25e-11) : z;
        },
        source);
}

/** Scales numbers with a smaller magnitude up to the level. 0 becomes the level itself. */
template <class T>
VectorStatus NVectorLimitMagnitudeBelow(NComplex<T>* destination, const NComplex<T>* source, int count,
                                        T level) {
    const double limit = static_cast<double>(level) * level;
    return simd::ComputeEach(
        destination, count,
        [=](NComplex<T> z) -> NComplex<T> {
            const double square = simd::SquaredMagnitude(z);
            if (square == 0) return {level, z.im};
            return square < limit ? simd::ScaleParts(z, std::sqrt(limit / square), 1 - 4.2e-11) : z;
        },
        source);
}
