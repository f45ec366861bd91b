#pragma once

#include "vector/AlignedFloats.h"
#include "vector/NFFTPasses.h"
#include "vector/VectorKernels.h"

/** The Fourier transform of 2^order complex points in place, each a real part before its imaginary part. */
class NComplexTransform {
public:
    explicit NComplexTransform(int order);

    /** Multiplies the bins by `scale`. */
    void Forward(float* points, float scale = 1) { Transform(kernels_->transformForward, points, scale); }
    void Inverse(float* bins, float scale = 1) { Transform(kernels_->transformInverse, bins, scale); }

private:
    void Transform(NVectorKernels::Transform* kernel, float* points, float scale);
    void TransformShort(NVectorKernels::Transform* kernel, float* points, float scale);

    const NVectorKernels* kernels_;
    int copies_;
    NFFTPasses passes_;
    NAlignedFloats factors_;
    NAlignedFloats work_;
};
