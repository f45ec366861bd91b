#pragma once

#include <cstddef>

#include "vector/VectorLevel.h"

struct NBiquadSection;
struct NFFTPasses;

/** The kernels that gain from wider registers. */
struct NVectorKernels {
    int lanes;  // floats in a register

    void (*filterFloats)(NBiquadSection& section, const float* source, float* destination, int count);
    void (*filterDoubles)(NBiquadSection& section, const double* source, double* destination, int count);

    using Transform = void(const NFFTPasses& passes, const float* factors, float* points, float* work,
                           float scale);
    Transform* transformForward;
    Transform* transformInverse;

    using Split = void(float* spectrum, std::size_t points, const float* factors);
    Split* splitForward;
    Split* splitInverse;
};

extern const NVectorKernels SSE2Kernels;
extern const NVectorKernels AVXKernels;

/** The kernels for the level of this process. */
inline const NVectorKernels& VectorKernels() {
    return VectorLevel == NVectorLevel::AVX ? AVXKernels : SSE2Kernels;
}
