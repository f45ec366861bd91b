#pragma once

#include <cmath>

#include "vector/NComplex.h"
#include "vector/VectorLoop.h"

// Complex arrays are pairs of real and imaginary part; the count is that of pairs.

VectorStatus NVectorMultiplyComplex(const float* a, const float* b, float* destination, int count);
VectorStatus NVectorMagnitudeComplex(const float* source, float* destination, int count);

/** The angle in radians, from -pi to pi. */
VectorStatus NVectorPhaseComplex(const float* source, float* destination, int count);
/** The same for parts in two arrays. */
VectorStatus NVectorPhaseSplitFloat(const float* re, const float* im, float* destination, int count);

template <class Real> Real Magnitude(Real re, Real im) { return std::sqrt(re * re + im * im); }
template <class Real, class T> Real Magnitude(NComplex<T> z) { return Magnitude<Real>(z.re, z.im); }

/** For numbers of any type, whose parts may stand in two arrays. Computes in `Real`. */
template <class Real, class Result, class... Parts>
VectorStatus NVectorMagnitude(Result* destination, int count, const Parts*... parts) {
    return ComputeEach(
        destination, count, [](Parts... z) { return static_cast<Result>(Magnitude<Real>(z...)); }, parts...);
}
