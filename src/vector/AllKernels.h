#pragma once

#include "vector/BiquadKernel.h"
#include "vector/VectorKernels.h"

// Built once for each instruction set. The linker keeps one copy of an inline function or a template for
// everybody, and that one may need AVX: so all kernels stand in anonymous namespaces and use no templates
// from elsewhere.
namespace {

constexpr NVectorKernels AllKernels = {
    .filterFloats = Filter<float>,
    .filterDoubles = Filter<double>,
};

}  // namespace
