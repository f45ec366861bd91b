/*
 * Runs the passes of ComplexFFT over the caller's points, with the register width and factors
 * chosen once on construction. All calls share one work buffer, so an object can run only one
 * transform at a time.
 */
#include "vector/fft/NComplexTransform.h"

#include <algorithm>

#include "vector/fft/ComplexFFT.h"
#include "vector/fft/TwiddleFactors.h"

// A pass of radix 8 steps through points / 8 indices, a register at a time: with 8 lanes, 2^5 / 8
// = 4 would overrun the data, while 2^6 / 8 = 8 just fits.
static constexpr int shortestOrder = 4, shortestOrderWith8Lanes = 6;

NComplexTransform::NComplexTransform(int order)
    : lanes_(order < shortestOrderWith8Lanes ? 4 : simd::RegisterLanes()),
      copies_(1 << std::max(shortestOrder - order, 0)),
      passes_(std::max(order, shortestOrder)),
      twiddleFactors_(simd::MakeTwiddleFactors(passes_, lanes_)),
      work_(2 * passes_.points) {}

void NComplexTransform::Forward(float* points, float scale) {
    Transform<NFFTDirection::Forward>(points, scale);
}
void NComplexTransform::Inverse(float* bins, float scale) { Transform<NFFTDirection::Inverse>(bins, scale); }

/** Points that are too few are repeated n times: then every nth bin is one of theirs, n times as high. */
template <NFFTDirection Direction> void NComplexTransform::Transform(float* points, float scale) {
    if (copies_ == 1) return RunPasses<Direction>(points, scale);

    constexpr int count = 2 << shortestOrder;
    float repeated[count];
    for (int i = 0; i < count; ++i) repeated[i] = points[i % (count / copies_)];
    RunPasses<Direction>(repeated, scale / copies_);
    // With 4 points there are 4 copies, so bins 0, 4, 8 and 12 of the 16 are kept, each two
    // floats.
    for (int i = 0; i < count / copies_; i += 2) std::copy_n(repeated + i * copies_, 2, points + i);
}

template <NFFTDirection Direction> void NComplexTransform::RunPasses(float* points, float scale) {
    simd::RunWithLanes(lanes_, [&]<int Lanes> {
        simd::ComplexFFT<Lanes, Direction>(passes_, twiddleFactors_.data())
            .Transform(simd::InterleavedComplex<Lanes>{points, scale}, {work_.data()}, {points});
    });
}
