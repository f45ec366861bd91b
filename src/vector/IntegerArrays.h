#pragma once

#include "vector/FloatEnvironment.h"
#include "vector/ScaledInteger.h"
#include "vector/VectorComplex.h"
#include "vector/VectorReductions.h"

// Operations on integers, whose results are multiplied by 2^-scale, rounded to the nearest (ties go to the
// even one) and kept within their range.

template <class Integer> NComplex<Integer> ToInteger(NComplex<double> value) {
    return {ToInteger<Integer>(value.re), ToInteger<Integer>(value.im)};
}

/** `Integer` is the type of the elements, or of the parts of complex ones. */
template <class Integer, class T>
VectorStatus NVectorSquareScaled(T* destination, const T* source, int count, int scale) {
    const double multiplier = ScaleMultiplier(scale);
    return ComputeEach(
        destination, count,
        [=](T x) { return ToInteger<Integer>(multiplier * (MadeOf<double>(x) * MadeOf<double>(x))); },
        source);
}

template <class Integer, class Part>
VectorStatus NVectorMagnitudeScaled(Integer* destination, const NComplex<Part>* source, int count,
                                    int scale) {
    const NFloatEnvironment environment;
    const double multiplier = ScaleMultiplier(scale);
    return ComputeEach(
        destination, count,
        [=](NComplex<Part> z) { return ToInteger<Integer>(multiplier * Magnitude<double>(z)); }, source);
}

/** For complex numbers whose real and imaginary parts have arrays of their own. */
template <class Integer, class Part>
VectorStatus NVectorMagnitudeScaled(Integer* destination, const Part* re, const Part* im, int count,
                                    int scale) {
    const NFloatEnvironment environment;
    const double multiplier = ScaleMultiplier(scale);
    return ComputeEach(
        destination, count,
        [=](Part x, Part y) { return ToInteger<Integer>(multiplier * Magnitude<double>(x, y)); }, re, im);
}

/** Takes any factor in place of a power of two. */
template <class Integer, class A, class B, class Result>
VectorStatus NVectorDotProductScaled(Result* result, const A* a, const B* b, int count, double factor) {
    decltype(MadeOf<double>(*a) * MadeOf<double>(*b)) sum;
    const VectorStatus status = NVectorDotProduct<double>(&sum, a, b, count);
    if (!status) *result = ToInteger<Integer>(factor * sum);
    return status;
}
