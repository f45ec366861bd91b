#include "vector/VectorConversions.h"

VectorStatus NVectorConvertInt16ToFloat(float* destination, const std::int16_t* source, int count) {
    return simd::ComputeEach(
        destination, count, [](std::int16_t x) { return static_cast<float>(x); }, source);
}

VectorStatus NVectorConvertInt32ToFloat(float* destination, const std::int32_t* source, int count) {
    return simd::ComputeEach(
        destination, count, [](std::int32_t x) { return static_cast<float>(x); }, source);
}
