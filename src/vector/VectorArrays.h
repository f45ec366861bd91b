#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

#include "vector/VectorLoop.h"

// Arrays may begin at any byte. A destination may be one of the sources, but must not overlap one in any
// other way; only NVectorMoveFloat and NVectorAddProductFloat allow that.

VectorStatus NVectorZeroFloat(float* destination, int count);
VectorStatus NVectorZeroDouble(double* destination, int count);
VectorStatus NVectorSetFloat(float value, float* destination, int count);
VectorStatus NVectorSetDouble(double value, double* destination, int count);

VectorStatus NVectorCopyFloat(const float* source, float* destination, int count);
VectorStatus NVectorCopyDouble(const double* source, double* destination, int count);
VectorStatus NVectorCopyBytes(const void* source, void* destination, int count);
VectorStatus NVectorMoveFloat(const float* source, float* destination, int count);

// Adding 0 and multiplying by 1 leave every bit as it is. Multiplying by 0 gives +0, also for a NaN.
VectorStatus NVectorAddConstantFloat(const float* source, float constant, float* destination, int count);
VectorStatus NVectorAddConstantFloatInPlace(float constant, float* data, int count);
VectorStatus NVectorAddConstantDouble(const double* source, double constant, double* destination, int count);
VectorStatus NVectorAddConstantDoubleInPlace(double constant, double* data, int count);
VectorStatus NVectorMultiplyConstantFloat(const float* source, float constant, float* destination, int count);
VectorStatus NVectorMultiplyConstantFloatInPlace(float constant, float* data, int count);
VectorStatus NVectorMultiplyConstantDoubleInPlace(double constant, double* data, int count);

VectorStatus NVectorAddFloat(const float* a, const float* b, float* destination, int count);
VectorStatus NVectorAddFloatInPlace(const float* source, float* data, int count);

/** b - a */
VectorStatus NVectorSubtractFloat(const float* a, const float* b, float* destination, int count);
/** data - source */
VectorStatus NVectorSubtractFloatInPlace(const float* source, float* data, int count);

/** Adds a * b to the destination, one element after the other: what one writes, the next may read. */
VectorStatus NVectorAddProductFloat(const float* a, const float* b, float* destination, int count);

VectorStatus NVectorAbsFloat(const float* source, float* destination, int count);
VectorStatus NVectorAbsFloatInPlace(float* data, int count);
VectorStatus NVectorSquareFloat(const float* source, float* destination, int count);
VectorStatus NVectorSquareFloatInPlace(float* data, int count);
VectorStatus NVectorReverseFloat(const float* source, float* destination, int count);
VectorStatus NVectorReverseFloatInPlace(float* data, int count);

// The same for elements of any type.

template <class T> VectorStatus NVectorZero(T* destination, int count) {
    return ComputeEach(destination, count, [] { return T(0); });
}

template <class T> VectorStatus NVectorSet(T value, T* destination, int count) {
    return ComputeEach(destination, count, [=] { return value; });
}

/** The smallest integer gives the largest. */
template <class T> VectorStatus NVectorAbs(const T* source, T* destination, int count) {
    constexpr std::numeric_limits<T> range;
    return ComputeEach(
        destination, count,
        [=](T x) { return range.is_integer && x == range.min() ? range.max() : static_cast<T>(std::abs(x)); },
        source);
}

template <class T> VectorStatus NVectorSquare(const T* source, T* destination, int count) {
    return ComputeEach(
        destination, count, [](T x) { return x * x; }, source);
}

template <class T> VectorStatus NVectorReverse(const T* source, T* destination, int count) {
    if (const VectorStatus wrong = CheckArguments(count, source, destination)) return wrong;
    std::reverse_copy(AtAnyByte(source), AtAnyByte(source) + count, AtAnyByte(destination));
    return VectorSuccess;
}

template <class T> VectorStatus NVectorReverseInPlace(T* data, int count) {
    if (const VectorStatus wrong = CheckArguments(count, data)) return wrong;
    std::reverse(AtAnyByte(data), AtAnyByte(data) + count);
    return VectorSuccess;
}
