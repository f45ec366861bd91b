#pragma once

#include <functional>

#include "vector/NComplex.h"
#include "vector/VectorLoop.h"

// Results come first, then the sources and their count. Arrays may begin at any byte. A NaN is ignored in the
// search for the largest and the smallest element, unless it is the first: then it is both.

VectorStatus NVectorMaxFloat(float* maximum, const float* source, int count);
VectorStatus NVectorMaxDouble(double* maximum, const double* source, int count);
VectorStatus NVectorMinFloat(float* minimum, const float* source, int count);
VectorStatus NVectorMinMaxFloat(float* minimum, float* maximum, const float* source, int count);

/** Finds the largest element and its first index, which is not told where `index` is null. */
VectorStatus NVectorMaxIndexFloat(float* maximum, int* index, const float* source, int count);
/** Finds the smallest element and its first index, which is not told where `index` is null. */
VectorStatus NVectorMinIndexFloat(float* minimum, int* index, const float* source, int count);

VectorStatus NVectorDotProductFloat(float* result, const float* a, const float* b, int count);

namespace simd {

/** The largest element when `Beats` is std::greater<>, the smallest when it is std::less<>. */
template <class Beats, class T> T FindExtreme(const T* source, int count) {
    return Accumulate(source, count, AsUnaligned(source)->value,
                      [](T x, T best) { return Beats()(x, best) ? x : best; });
}

/** The index of the first element with a value that the array is known to hold. */
template <class T> int FindFirst(const T* source, int count, T value) {
    const auto* elements = AsUnaligned(source);
    return RunLoop([=] {
        constexpr int block = 32;
        const auto countInBlock = [=](int start) {
            int found = 0;
            for (int i = start; i < start + block; ++i) found += elements[i].value == value;
            return found;
        };
        int i = 0;
        while (i + block <= count && !countInBlock(i)) i += block;
        while (elements[i].value != value) ++i;
        return i;
    });
}

/** Converts a real or a complex number to one whose parts are of another type. */
template <class Part, class T> Part ConvertTo(T x) { return static_cast<Part>(x); }
template <class Part, class T> NComplex<Part> ConvertTo(NComplex<T> z) { return NComplex<Part>(z); }

}  // namespace simd

/** Finds what simd::FindExtreme finds, and the index of its first occurrence unless `index` is null. */
template <class Beats, class T>
VectorStatus NVectorExtreme(T* extreme, int* index, const T* source, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, source, extreme)) return wrong;
    *extreme = simd::FindExtreme<Beats>(source, count);
    const bool isNaN = *extreme != *extreme;
    if (index) *index = isNaN ? 0 : simd::FindFirst(source, count, *extreme);
    return VectorSuccess;
}

template <class T> VectorStatus NVectorMinMax(T* minimum, T* maximum, const T* source, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, source, minimum, maximum)) return wrong;
    *minimum = simd::FindExtreme<std::less<>>(source, count);
    *maximum = simd::FindExtreme<std::greater<>>(source, count);
    return VectorSuccess;
}

/** Computes in numbers of type `Part`, or in complex numbers with such parts. */
template <class Part, class A, class B, class Result>
VectorStatus NVectorDotProduct(Result* result, const A* a, const B* b, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, a, b, result)) return wrong;
    *result = {};
    for (int i = 0; i < count; ++i)
        *result = *result + simd::ConvertTo<Part>(simd::AsUnaligned(a)[i].value) *
                                simd::ConvertTo<Part>(simd::AsUnaligned(b)[i].value);
    return VectorSuccess;
}
