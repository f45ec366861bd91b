#pragma once

#include <functional>

#include "vector/NComplex.h"
#include "vector/VectorLoop.h"

// Arrays may begin at any byte. A NaN is neither the largest nor the smallest element unless it is the first:
// then it is both.

VectorStatus NVectorMaxFloat(float* maximum, const float* source, int count);
VectorStatus NVectorMaxDouble(double* maximum, const double* source, int count);
VectorStatus NVectorMinFloat(float* minimum, const float* source, int count);
VectorStatus NVectorMinMaxFloat(float* minimum, float* maximum, const float* source, int count);

/** Also tells where the value stands first, unless the index is null. */
VectorStatus NVectorMaxIndexFloat(float* maximum, int* index, const float* source, int count);
VectorStatus NVectorMinIndexFloat(float* minimum, int* index, const float* source, int count);

VectorStatus NVectorDotProductFloat(float* result, const float* a, const float* b, int count);

// The same for elements of any type.

/** The element that beats all others. */
template <class Beats, class T> T FindExtreme(const T* source, int count) {
    return Accumulate(source, count, AtAnyByte(source)->value,
                      [](T x, T best) { return Beats()(x, best) ? x : best; });
}

/** Where a value of the array stands first. */
template <class T> int FindFirst(const T* source, int count, T value) {
    const auto* elements = AtAnyByte(source);
    return RunLoop([=] {
        const auto countFrom = [=](int start) {
            int found = 0;
            for (int lane = 0; lane < vectorLanes; ++lane) found += elements[start + lane].value == value;
            return found;
        };
        int i = 0;
        while (i + vectorLanes <= count && !countFrom(i)) i += vectorLanes;
        while (elements[i].value != value) ++i;
        return i;
    });
}

/** `Beats` is std::greater<> for the largest element, std::less<> for the smallest. */
template <class Beats, class T>
VectorStatus NVectorExtreme(T* extreme, int* index, const T* source, int count) {
    if (const VectorStatus wrong = CheckArguments(count, source, extreme)) return wrong;
    *extreme = FindExtreme<Beats>(source, count);
    const bool isNaN = *extreme != *extreme;
    if (index) *index = isNaN ? 0 : FindFirst(source, count, *extreme);
    return VectorSuccess;
}

template <class T> VectorStatus NVectorMinMax(T* minimum, T* maximum, const T* source, int count) {
    if (const VectorStatus wrong = CheckArguments(count, source, minimum, maximum)) return wrong;
    *minimum = FindExtreme<std::less<>>(source, count);
    *maximum = FindExtreme<std::greater<>>(source, count);
    return VectorSuccess;
}

/** The same number, real or complex, with parts of another type. */
template <class Part, class T> Part MadeOf(T x) { return static_cast<Part>(x); }
template <class Part, class T> NComplex<Part> MadeOf(NComplex<T> z) { return NComplex<Part>(z); }

/** Multiplies and adds in numbers of type `Part`, or in complex numbers made of it. */
template <class Part, class A, class B, class Result>
VectorStatus NVectorDotProduct(Result* result, const A* a, const B* b, int count) {
    if (const VectorStatus wrong = CheckArguments(count, a, b, result)) return wrong;
    *result = {};
    for (int i = 0; i < count; ++i)
        *result = *result + MadeOf<Part>(AtAnyByte(a)[i].value) * MadeOf<Part>(AtAnyByte(b)[i].value);
    return VectorSuccess;
}
