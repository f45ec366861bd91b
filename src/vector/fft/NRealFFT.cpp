/*
 * Transforms real samples by way of a complex transform. From 32 samples on, neighbours form the
 * real and imaginary part of one point, which halves the transform but needs a conversion of the
 * spectrum, after it when going forward and before it when going back. Shorter signals are copied
 * to a local array with imaginary parts of zero.
 */
#include "vector/fft/NRealFFT.h"

#include <algorithm>
#include <cmath>

#include "core/NException.h"
#include "vector/fft/RealSpectrum.h"
#include "vector/fft/TwiddleFactors.h"

/** From here on a complex point holds two samples. Shorter signals take one point for each. */
static constexpr std::size_t shortestInPairs = 32;

// Has to run before the order is used in a shift. Order 27 is the limit because its pairs make a
// complex transform of order 26, the longest that NFFTPasses takes.
static int Checked(int order) {
    if (order < 0 || order > 27) throw NException("A Fourier transform takes 2^0 to 2^27 samples.");
    return order;
}

static float Scale(std::size_t count, NFFTScaling scaling, NFFTScaling ofDirection) {
    if (scaling == NFFTScaling::Both) return static_cast<float>(1 / std::sqrt(static_cast<double>(count)));
    // With 8 samples and Forward scaling, the forward direction gets 1/8 and the inverse 1; with
    // None, both get 1.
    return scaling == ofDirection ? 1.0f / count : 1;
}

NRealFFT::NRealFFT(int order, NFFTScaling scaling)
    : count_(std::size_t{1} << Checked(order)),
      forwardScale_(Scale(count_, scaling, NFFTScaling::Forward)),
      inverseScale_(Scale(count_, scaling, NFFTScaling::Inverse)),
      transform_(count_ < shortestInPairs ? order : order - 1),
      lanes_(simd::RegisterLanes()),
      forwardFactors_(simd::MakeRealSpectrumFactors(count_ / 2, NFFTDirection::Forward, lanes_)),
      inverseFactors_(simd::MakeRealSpectrumFactors(count_ / 2, NFFTDirection::Inverse, lanes_)) {}

void NRealFFT::Forward(float* samples) {
    if (count_ < shortestInPairs) return ForwardShort(samples);
    transform_.Forward(samples, forwardScale_);
    simd::RunWithLanes(lanes_, [&]<int Lanes> {
        simd::ConvertRealSpectrum<Lanes, NFFTDirection::Forward>(samples, count_ / 2, forwardFactors_.data());
    });
}

void NRealFFT::Inverse(float* spectrum) {
    if (count_ < shortestInPairs) return InverseShort(spectrum);
    simd::RunWithLanes(lanes_, [&]<int Lanes> {
        simd::ConvertRealSpectrum<Lanes, NFFTDirection::Inverse>(spectrum, count_ / 2,
                                                                 inverseFactors_.data());
    });
    // The conversion left the bins twice as high as those of the points, so dividing by count_ and
    // not by count_ / 2 restores the samples.
    transform_.Inverse(spectrum, inverseScale_);
}

void NRealFFT::ForwardShort(float* samples) {
    // One sample is its own spectrum, and there is no second element to write to.
    if (count_ == 1) return;
    float points[shortestInPairs] = {};
    for (std::size_t i = 0; i < count_; ++i) points[2 * i] = samples[i];
    transform_.Forward(points, forwardScale_);
    std::copy_n(points, count_, samples);
    // The imaginary part of bin 0 is zero, so its place takes the real bin at half the sample
    // rate. For 8 samples that is bin 4, at points[8].
    samples[1] = points[count_];
}

/**
 * Only real parts count, so the lower half of the spectrum twice does for the upper half, which mirrors it.
 */
void NRealFFT::InverseShort(float* spectrum) {
    if (count_ == 1) return;
    float points[shortestInPairs] = {spectrum[0]};
    points[count_] = spectrum[1];
    // The bins at 0 and at half the rate have no mirror image and were taken over once, undoubled.
    for (std::size_t i = 2; i < count_; ++i) points[i] = 2 * spectrum[i];
    transform_.Inverse(points, inverseScale_);
    for (std::size_t i = 0; i < count_; ++i) spectrum[i] = points[2 * i];
}
