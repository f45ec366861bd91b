/*
 * Finds the extremes and dot products of float and double arrays. The searches only choose a
 * comparison and leave the work to templates, while the dot product picks one of two summation
 * orders by VectorLevel. That order decides how rounding errors add up, so the levels can differ
 * in the last bits.
 */
#include "vector/VectorReductions.h"

VectorStatus NVectorMaxFloat(float* maximum, const float* source, int count) {
    return NVectorExtreme<std::greater<>>(maximum, nullptr, source, count);
}
VectorStatus NVectorMaxDouble(double* maximum, const double* source, int count) {
    return NVectorExtreme<std::greater<>>(maximum, nullptr, source, count);
}
VectorStatus NVectorMinFloat(float* minimum, const float* source, int count) {
    return NVectorExtreme<std::less<>>(minimum, nullptr, source, count);
}
VectorStatus NVectorMinMaxFloat(float* minimum, float* maximum, const float* source, int count) {
    // The minimum is written before the source is searched for the maximum, so neither result may
    // lie within the source.
    return NVectorMinMax(minimum, maximum, source, count);
}
VectorStatus NVectorMaxIndexFloat(float* maximum, int* index, const float* source, int count) {
    // A NaN in front gets index 0 without a search, since it equals no element, not even itself.
    return NVectorExtreme<std::greater<>>(maximum, index, source, count);
}
VectorStatus NVectorMinIndexFloat(float* minimum, int* index, const float* source, int count) {
    return NVectorExtreme<std::less<>>(minimum, index, source, count);
}

static float DotProductInEights(const float* a, const float* b, int count) {
    const auto product = [a = simd::AsUnaligned(a), b = simd::AsUnaligned(b)](int i) {
        return a[i].value * b[i].value;
    };
    float sums[8] = {};
    int i = 0;
    for (; i + 8 <= count; i += 8)
        for (int lane = 0; lane < 8; ++lane) sums[lane] += product(i + lane);
    for (int lane = 0; lane < 4; ++lane) sums[lane] += sums[4 + lane];
    float sum = (sums[0] + sums[2]) + (sums[1] + sums[3]);
    // The rest is added one by one after the lanes are joined: of 19 products, those at 16, 17 and
    // 18 come last.
    for (; i < count; ++i) sum += product(i);
    return sum;
}

static float DotProductInSixteens(const float* a, const float* b, int count) {
    return simd::RunLoop([=] {
        const auto product = [a = simd::AsUnaligned(a), b = simd::AsUnaligned(b)](int i) {
            return a[i].value * b[i].value;
        };
        float sums[16] = {};
        int i = 0;
        for (; i + 16 <= count; i += 16)
            for (int lane = 0; lane < 16; ++lane) sums[lane] += product(i + lane);
        // Here the rest goes into the first two lanes before these are joined: with 19 products,
        // 16 and 18 go to lane 0 and 17 to lane 1. Moving this behind the joining would change the
        // rounding.
        for (; i < count; ++i) sums[i % 2] += product(i);
        for (int lane = 0; lane < 4; ++lane)
            sums[lane] = (sums[lane] + sums[4 + lane]) + (sums[8 + lane] + sums[12 + lane]);
        return (sums[0] + sums[2]) + (sums[1] + sums[3]);
    });
}

VectorStatus NVectorDotProductFloat(float* result, const float* a, const float* b, int count) {
    // Any status but VectorSuccess counts as true, so the result stays untouched on an error.
    if (const VectorStatus wrong = simd::CheckArguments(count, a, b, result)) return wrong;
    *result = VectorLevel == NVectorLevel::SSE2 ? DotProductInEights(a, b, count)
                                                : DotProductInSixteens(a, b, count);
    return VectorSuccess;
}
