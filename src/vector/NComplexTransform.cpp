#include "vector/NComplexTransform.h"

#include <algorithm>

#include "vector/FFTFactors.h"

static constexpr int shortestOrder = 4, shortestOrderOfWideKernels = 6;

NComplexTransform::NComplexTransform(int order)
    : kernels_(order < shortestOrderOfWideKernels ? &SSE2Kernels : &VectorKernels()),
      copies_(1 << std::max(shortestOrder - order, 0)),
      passes_(std::max(order, shortestOrder)),
      factors_(FFTFactors(passes_, kernels_->lanes)),
      work_(2 * passes_.points) {}

void NComplexTransform::Transform(NVectorKernels::Transform* kernel, float* points, float scale) {
    if (copies_ > 1) return TransformShort(kernel, points, scale);
    kernel(passes_, factors_.data(), points, work_.data(), scale);
}

/** Too few points for the kernels are repeated: their bins come out further apart and as many times higher.
 */
void NComplexTransform::TransformShort(NVectorKernels::Transform* kernel, float* points, float scale) {
    constexpr int count = 2 << shortestOrder;
    float repeated[count];
    for (int i = 0; i < count; ++i) repeated[i] = points[i % (count / copies_)];
    kernel(passes_, factors_.data(), repeated, work_.data(), scale / copies_);
    for (int i = 0; i < count / copies_; i += 2) std::copy_n(repeated + i * copies_, 2, points + i);
}
