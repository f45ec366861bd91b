#pragma once

#include "vector/FloatEnvironment.h"
#include "vector/ScaledInteger.h"
#include "vector/VectorComplex.h"
#include "vector/VectorReductions.h"

// Operations on integers. Their results are multiplied by 2^-scale, rounded (ties to even) and saturate at
// the ends of the range.

namespace simd {

template <class Integer> NComplex<Integer> ToInteger(NComplex<double> value) {
    return {ToInteger<Integer>(value.re), ToInteger<Integer>(value.im)};
}

/** Computes the magnitude of a complex number, given whole or as its two parts. */
template <class Integer> auto ScaledMagnitude(int scale) {
    return [multiplier = ScaleMultiplier(scale)](auto... z) {
        return ToInteger<Integer>(multiplier * Magnitude<double>(z...));
    };
}

}  // namespace simd

/** `Integer` is the type of the elements, or of the parts of complex ones. */
template <class Integer, class T>
VectorStatus NVectorSquareScaled(T* destination, const T* source, int count, int scale) {
    const auto square = [multiplier = simd::ScaleMultiplier(scale)](T element) {
        const auto x = simd::ConvertTo<double>(element);
        return simd::ToInteger<Integer>(multiplier * (x * x));
    };
    return simd::ComputeEach(destination, count, square, source);
}

template <class Integer, class Part>
VectorStatus NVectorMagnitudeScaled(Integer* destination, const NComplex<Part>* source, int count,
                                    int scale) {
    const NFloatEnvironment environment;
    return simd::ComputeEach(destination, count, simd::ScaledMagnitude<Integer>(scale), source);
}

/** For complex numbers whose real and imaginary parts have arrays of their own. */
template <class Integer, class Part>
VectorStatus NVectorMagnitudeScaled(Integer* destination, const Part* re, const Part* im, int count,
                                    int scale) {
    const NFloatEnvironment environment;
    return simd::ComputeEach(destination, count, simd::ScaledMagnitude<Integer>(scale), re, im);
}

/** Multiplies the sum by any factor in place of a power of two. */
template <class Integer, class A, class B, class Result>
VectorStatus NVectorDotProductScaled(Result* result, const A* a, const B* b, int count, double factor) {
    decltype(simd::ConvertTo<double>(*a) * simd::ConvertTo<double>(*b)) sum;
    const VectorStatus status = NVectorDotProduct<double>(&sum, a, b, count);
    if (!status) *result = simd::ToInteger<Integer>(factor * sum);
    return status;
}
