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
VectorStatus NVectorSquareScaled(const T* source, T* destination, int count, int scale) {
    const double multiplier = ScaleMultiplier(scale);
    return ComputeEach(
        destination, count,
        [=](T x) { return ToInteger<Integer>(multiplier * (MadeOf<double>(x) * MadeOf<double>(x))); },
        source);
}

/** For complex numbers, whose parts may stand in two arrays. */
template <class Integer, class... Parts>
VectorStatus NVectorMagnitudeScaled(Integer* destination, int count, int scale, const Parts*... parts) {
    const NFloatEnvironment environment;
    const double multiplier = ScaleMultiplier(scale);
    return ComputeEach(
        destination, count,
        [=](Parts... z) { return ToInteger<Integer>(multiplier * Magnitude<double>(z...)); }, parts...);
}

/** Takes any factor in place of a power of two. */
template <class Integer, class A, class B, class Result>
VectorStatus NVectorDotProductScaled(const A* a, const B* b, int count, Result* result, double factor) {
    decltype(MadeOf<double>(*a) * MadeOf<double>(*b)) sum;
    const VectorStatus status = NVectorDotProduct<double>(a, b, count, &sum);
    if (!status) *result = ToInteger<Integer>(factor * sum);
    return status;
}
