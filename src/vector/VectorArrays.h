#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

#include "vector/VectorLoop.h"

// Operations take their destination, the sources, the count, then factors. Arrays may begin at any byte. A
// destination may be one of the sources (to reverse an array, take the function that ends in InPlace), but
// must not overlap one in any other way; only NVectorMoveFloat and NVectorAddProductFloat allow that.

VectorStatus NVectorZeroFloat(float* destination, int count);
VectorStatus NVectorZeroDouble(double* destination, int count);
VectorStatus NVectorSetFloat(float* destination, int count, float value);
VectorStatus NVectorSetDouble(double* destination, int count, double value);

VectorStatus NVectorCopyFloat(float* destination, const float* source, int count);
VectorStatus NVectorCopyDouble(double* destination, const double* source, int count);
VectorStatus NVectorCopyBytes(void* destination, const void* source, int count);
VectorStatus NVectorMoveFloat(float* destination, const float* source, int count);

// Adding 0 and multiplying by 1 leave every bit as it is. Multiplying by 0 gives +0, also for a NaN. Sound is
// scaled by NScaleFloats.
VectorStatus NVectorAddConstantFloat(float* destination, const float* source, int count, float constant);
VectorStatus NVectorAddConstantFloatInPlace(float* data, int count, float constant);
VectorStatus NVectorAddConstantDouble(double* destination, const double* source, int count, double constant);
VectorStatus NVectorAddConstantDoubleInPlace(double* data, int count, double constant);
VectorStatus NVectorMultiplyConstantFloat(float* destination, const float* source, int count, float constant);
VectorStatus NVectorMultiplyConstantFloatInPlace(float* data, int count, float constant);
VectorStatus NVectorMultiplyConstantDoubleInPlace(double* data, int count, double constant);

VectorStatus NVectorAddFloat(float* destination, const float* a, const float* b, int count);
VectorStatus NVectorAddFloatInPlace(float* data, const float* source, int count);

/** a - b */
VectorStatus NVectorSubtractFloat(float* destination, const float* a, const float* b, int count);
VectorStatus NVectorSubtractFloatInPlace(float* data, const float* source, int count);

/** Adds a * b to the destination, one element after the other: overlapping sources read earlier results. */
VectorStatus NVectorAddProductFloat(float* destination, const float* a, const float* b, int count);

VectorStatus NVectorAbsFloat(float* destination, const float* source, int count);
VectorStatus NVectorAbsFloatInPlace(float* data, int count);
VectorStatus NVectorSquareFloat(float* destination, const float* source, int count);
VectorStatus NVectorSquareFloatInPlace(float* data, int count);
VectorStatus NVectorReverseFloat(float* destination, const float* source, int count);
VectorStatus NVectorReverseFloatInPlace(float* data, int count);

// For elements of any type:

template <class T> VectorStatus NVectorZero(T* destination, int count) {
    return simd::ComputeEach(destination, count, [] { return T(0); });
}

template <class T> VectorStatus NVectorSet(T* destination, int count, T value) {
    return simd::ComputeEach(destination, count, [=] { return value; });
}

/** The smallest integer, which has no positive counterpart, gives the largest. */
template <class T> VectorStatus NVectorAbs(T* destination, const T* source, int count) {
    constexpr std::numeric_limits<T> range;
    return simd::ComputeEach(
        destination, count,
        [=](T x) { return range.is_integer && x == range.min() ? range.max() : static_cast<T>(std::abs(x)); },
        source);
}

template <class T> VectorStatus NVectorSquare(T* destination, const T* source, int count) {
    return simd::ComputeEach(
        destination, count, [](T x) { return x * x; }, source);
}

template <class T> VectorStatus NVectorReverse(T* destination, const T* source, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, source, destination)) return wrong;
    std::reverse_copy(simd::AsUnaligned(source), simd::AsUnaligned(source) + count,
                      simd::AsUnaligned(destination));
    return VectorSuccess;
}

template <class T> VectorStatus NVectorReverseInPlace(T* data, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, data)) return wrong;
    std::reverse(simd::AsUnaligned(data), simd::AsUnaligned(data) + count);
    return VectorSuccess;
}
