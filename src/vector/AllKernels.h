#pragma once

#include "vector/BiquadKernel.h"
#include "vector/ComplexFFT.h"
#include "vector/RealSplit.h"
#include "vector/VectorKernels.h"

// Built once for each instruction set. The linker keeps one copy of an inline function or a template for
// everybody, and that one may need AVX: so all kernels stand in anonymous namespaces and use no templates
// from elsewhere.
namespace {

#ifdef __AVX__
constexpr int lanes = 8;
#else
constexpr int lanes = 4;
#endif

constexpr NVectorKernels AllKernels = {
    .lanes = lanes,
    .filterFloats = Filter<float>,
    .filterDoubles = Filter<double>,
    .transformForward = TransformPoints<lanes, NFFTDirection::Forward>,
    .transformInverse = TransformPoints<lanes, NFFTDirection::Inverse>,
    .splitForward = SplitSpectrum<lanes, NFFTDirection::Forward>,
    .splitInverse = SplitSpectrum<lanes, NFFTDirection::Inverse>,
};

}  // namespace
