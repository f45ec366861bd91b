#pragma once

#include <cmath>

#include "vector/NComplex.h"
#include "vector/ScaledInteger.h"
#include "vector/VectorLoop.h"

// Complex arrays are pairs of real and imaginary part; the count is that of pairs.

VectorStatus NVectorMultiplyComplex(const float* a, const float* b, float* destination, int count);
VectorStatus NVectorMagnitudeComplex(const float* source, float* destination, int count);

/** The angle in radians, from -pi to pi. */
VectorStatus NVectorPhaseComplex(const float* source, float* destination, int count);

// The same for other types and for parts that stand in two arrays. All compute in a type of the caller's
// choice.

template <class Real> Real Magnitude(Real re, Real im) { return std::sqrt(re * re + im * im); }

template <class Real, class T, class Result>
VectorStatus NVectorMagnitude(const NComplex<T>* source, Result* destination, int count) {
    return ComputeEach(
        destination, count, [](NComplex<T> z) { return static_cast<Result>(Magnitude<Real>(z.re, z.im)); },
        source);
}

template <class Real, class T, class Result>
VectorStatus NVectorMagnitude(const T* re, const T* im, Result* destination, int count) {
    return ComputeEach(
        destination, count, [](T x, T y) { return static_cast<Result>(Magnitude<Real>(x, y)); }, re, im);
}
