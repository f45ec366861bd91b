#pragma once

#include <cmath>

#include "vector/NComplex.h"
#include "vector/VectorLoop.h"

// Complex arrays are pairs of real and imaginary part; the count is that of pairs.

VectorStatus NVectorMultiplyComplex(float* destination, const float* a, const float* b, int count);
VectorStatus NVectorMagnitudeComplex(float* destination, const float* source, int count);

/** The angle in radians, from -pi to pi. */
VectorStatus NVectorPhaseComplex(float* destination, const float* source, int count);
/** The same for parts in two arrays. */
VectorStatus NVectorPhaseSplitFloat(float* destination, const float* re, const float* im, int count);

template <class Real> Real Magnitude(Real re, Real im) { return std::sqrt(re * re + im * im); }
template <class Real, class T> Real Magnitude(NComplex<T> z) { return Magnitude<Real>(z.re, z.im); }

/** For complex numbers of any type. Computes in `Real`. */
template <class Real, class Result, class Part>
VectorStatus NVectorMagnitude(Result* destination, const NComplex<Part>* source, int count) {
    return ComputeEach(
        destination, count, [](NComplex<Part> z) { return static_cast<Result>(Magnitude<Real>(z)); }, source);
}

/** For complex numbers whose real and imaginary parts have arrays of their own. */
template <class Real, class Result, class Part>
VectorStatus NVectorMagnitude(Result* destination, const Part* re, const Part* im, int count) {
    return ComputeEach(
        destination, count, [](Part x, Part y) { return static_cast<Result>(Magnitude<Real>(x, y)); }, re,
        im);
}
