#pragma once

#include "vector/VectorLevel.h"

struct NBiquadSection;

/** The kernels that gain from wider registers. */
struct NVectorKernels {
    void (*filterFloats)(NBiquadSection& section, const float* source, float* destination, int count);
    void (*filterDoubles)(NBiquadSection& section, const double* source, double* destination, int count);
};

extern const NVectorKernels SSE2Kernels;
extern const NVectorKernels AVXKernels;

/** The kernels for the level of this process. */
inline const NVectorKernels& VectorKernels() {
    return VectorLevel == NVectorLevel::AVX ? AVXKernels : SSE2Kernels;
}
