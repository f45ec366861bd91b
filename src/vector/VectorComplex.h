#pragma once

#include <cmath>

#include "vector/NComplex.h"
#include "vector/VectorLoop.h"

// Complex arrays are pairs of real and imaginary part; the count is that of pairs.

VectorStatus NVectorMultiplyComplex(float* destination, const float* a, const float* b, int count);
VectorStatus NVectorMagnitudeComplex(float* destination, const float* source, int count);

/** The angle in radians, from -pi to pi. */
VectorStatus NVectorPhaseComplex(float* destination, const float* source, int count);
/** The angle in radians, from real and imaginary parts in two arrays. */
VectorStatus NVectorPhaseSplitFloat(float* destination, const float* re, const float* im, int count);

namespace simd {

template <class Real> Real Magnitude(Real re, Real im) { return std::sqrt(re * re + im * im); }
template <class Real, class T> Real Magnitude(NComplex<T> z) { return Magnitude<Real>(z.re, z.im); }

}  // namespace simd

/** Takes complex numbers of any type and computes in `Real`. */
template <class Real, class Result, class Part>
VectorStatus NVectorMagnitude(Result* destination, const NComplex<Part>* source, int count) {
    const auto magnitude = [](NComplex<Part> z) { return static_cast<Result>(simd::Magnitude<Real>(z)); };
    return simd::ComputeEach(destination, count, magnitude, source);
}

/** Takes real and imaginary parts from two arrays. */
template <class Real, class Result, class Part>
VectorStatus NVectorMagnitude(Result* destination, const Part* re, const Part* im, int count) {
    const auto magnitude = [](Part x, Part y) { return static_cast<Result>(simd::Magnitude<Real>(x, y)); };
    return simd::ComputeEach(destination, count, magnitude, re, im);
}
