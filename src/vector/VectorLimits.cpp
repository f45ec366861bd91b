#include "vector/VectorLimits.h"

#include "vector/FloatEnvironment.h"

// With SSE2 alone a NaN stays; on newer processors it becomes the level.

template <class T> static VectorStatus Raise(T* data, int count, T level) {
    if (VectorLevel != NVectorLevel::SSE2) return NVectorLimitBelow(data, data, count, level);
    return simd::ComputeEach(
        data, count, [=](T x) { return x < level ? level : x; }, data);
}

template <class T> static VectorStatus Lower(T* data, int count, T level) {
    if (VectorLevel != NVectorLevel::SSE2) return NVectorLimitAbove(data, data, count, level);
    return simd::ComputeEach(
        data, count, [=](T x) { return x > level ? level : x; }, data);
}

VectorStatus NVectorThresholdFloatInPlace(float* data, int count, float level) {
    const NFloatEnvironment environment;
    return Raise(data, count, level);
}

VectorStatus NVectorLimitBelowDoubleInPlace(double* data, int count, double level) {
    return Raise(data, count, level);
}

VectorStatus NVectorLimitAboveDoubleInPlace(double* data, int count, double level) {
    return Lower(data, count, level);
}
