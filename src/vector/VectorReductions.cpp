#include "vector/VectorReductions.h"

#include <functional>

#include "vector/VectorLoop.h"

/** The element that beats all others. */
template <class Beats, class T> static T FindExtreme(const T* source, int count) {
    return Accumulate(source, count, AtAnyByte(source)->value,
                      [](T x, T best) { return Beats()(x, best) ? x : best; });
}

/** Where a value of the array stands first. */
template <class T> static int FindFirst(const T* source, int count, T value) {
    const auto* elements = AtAnyByte(source);
    return RunLoop([=] {
        const auto countFrom = [=](int start) {
            int found = 0;
            for (int lane = 0; lane < lanes; ++lane) found += elements[start + lane].value == value;
            return found;
        };
        int i = 0;
        while (i + lanes <= count && !countFrom(i)) i += lanes;
        while (elements[i].value != value) ++i;
        return i;
    });
}

template <class Beats, class T> static VectorStatus StoreExtreme(const T* source, int count, T* extreme) {
    if (const VectorStatus wrong = CheckArguments(count, source, extreme)) return wrong;
    *extreme = FindExtreme<Beats>(source, count);
    return VectorSuccess;
}

template <class Beats, class T>
static VectorStatus StoreExtremeAndIndex(const T* source, int count, T* extreme, int* index) {
    const VectorStatus status = StoreExtreme<Beats>(source, count, extreme);
    if (status || !index) return status;
    const bool isNaN = *extreme != *extreme;
    *index = isNaN ? 0 : FindFirst(source, count, *extreme);
    return status;
}

VectorStatus NVectorMaxFloat(const float* source, int count, float* maximum) {
    return StoreExtreme<std::greater<>>(source, count, maximum);
}
VectorStatus NVectorMaxDouble(const double* source, int count, double* maximum) {
    return StoreExtreme<std::greater<>>(source, count, maximum);
}
VectorStatus NVectorMinFloat(const float* source, int count, float* minimum) {
    return StoreExtreme<std::less<>>(source, count, minimum);
}

VectorStatus NVectorMinMaxFloat(const float* source, int count, float* minimum, float* maximum) {
    if (const VectorStatus wrong = CheckArguments(count, source, minimum, maximum)) return wrong;
    *minimum = FindExtreme<std::less<>>(source, count);
    *maximum = FindExtreme<std::greater<>>(source, count);
    return VectorSuccess;
}

VectorStatus NVectorMaxIndexFloat(const float* source, int count, float* maximum, int* index) {
    return StoreExtremeAndIndex<std::greater<>>(source, count, maximum, index);
}
VectorStatus NVectorMinIndexFloat(const float* source, int count, float* minimum, int* index) {
    return StoreExtremeAndIndex<std::less<>>(source, count, minimum, index);
}

static float DotProductInEights(const float* a, const float* b, int count) {
    const auto product = [a = AtAnyByte(a), b = AtAnyByte(b)](int i) { return a[i].value * b[i].value; };
    float sums[8] = {};
    int i = 0;
    for (; i + 8 <= count; i += 8)
        for (int lane = 0; lane < 8; ++lane) sums[lane] += product(i + lane);
    for (int lane = 0; lane < 4; ++lane) sums[lane] += sums[4 + lane];
    float sum = (sums[0] + sums[2]) + (sums[1] + sums[3]);
    for (; i < count; ++i) sum += product(i);
    return sum;
}

static float DotProductInSixteens(const float* a, const float* b, int count) {
    return RunLoop([=] {
        const auto product = [a = AtAnyByte(a), b = AtAnyByte(b)](int i) { return a[i].value * b[i].value; };
        float sums[16] = {};
        int i = 0;
        for (; i + 16 <= count; i += 16)
            for (int lane = 0; lane < 16; ++lane) sums[lane] += product(i + lane);
        for (; i < count; ++i) sums[i % 2] += product(i);
        for (int lane = 0; lane < 4; ++lane)
            sums[lane] = (sums[lane] + sums[4 + lane]) + (sums[8 + lane] + sums[12 + lane]);
        return (sums[0] + sums[2]) + (sums[1] + sums[3]);
    });
}

VectorStatus NVectorDotProductFloat(const float* a, const float* b, int count, float* result) {
    if (const VectorStatus wrong = CheckArguments(count, a, b, result)) return wrong;
    *result = VectorLevel == NVectorLevel::SSE2 ? DotProductInEights(a, b, count)
                                                : DotProductInSixteens(a, b, count);
    return VectorSuccess;
}
