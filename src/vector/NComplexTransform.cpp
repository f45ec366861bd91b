#include "vector/NComplexTransform.h"

#include <algorithm>

#include "vector/ComplexFFT.h"
#include "vector/FFTFactors.h"

static constexpr int shortestOrder = 4, shortestOrderOfWideRegisters = 6;

NComplexTransform::NComplexTransform(int order)
    : lanes_(order < shortestOrderOfWideRegisters ? 4 : RegisterLanes()),
      copies_(1 << std::max(shortestOrder - order, 0)),
      passes_(std::max(order, shortestOrder)),
      factors_(FFTFactors(passes_, lanes_)),
      work_(2 * passes_.points) {}

void NComplexTransform::Forward(float* points, float scale) {
    Transform<NFFTDirection::Forward>(points, scale);
}
void NComplexTransform::Inverse(float* bins, float scale) { Transform<NFFTDirection::Inverse>(bins, scale); }

/** Too few points are repeated: their bins come out further apart and as many times higher. */
template <NFFTDirection Direction> void NComplexTransform::Transform(float* points, float scale) {
    if (copies_ == 1) return RunPasses<Direction>(points, scale);

    constexpr int count = 2 << shortestOrder;
    float repeated[count];
    for (int i = 0; i < count; ++i) repeated[i] = points[i % (count / copies_)];
    RunPasses<Direction>(repeated, scale / copies_);
    for (int i = 0; i < count / copies_; i += 2) std::copy_n(repeated + i * copies_, 2, points + i);
}

template <NFFTDirection Direction> void NComplexTransform::RunPasses(float* points, float scale) {
    RunWithLanes(lanes_, [&]<int Lanes> {
        ComplexFFT<Lanes, Direction>(passes_, factors_.data())
            .Transform(ComplexPairs<Lanes>{points, scale}, {work_.data()}, {points});
    });
}
