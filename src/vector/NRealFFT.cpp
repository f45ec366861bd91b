#include "vector/NRealFFT.h"

#include <algorithm>
#include <cmath>

#include "core/NException.h"
#include "vector/FFTFactors.h"
#include "vector/RealSplit.h"

/** Shorter signals are transformed as complex points; of longer ones, each point holds two samples. */
static constexpr std::size_t shortestOfPairs = 32;

static int Checked(int order) {
    if (order < 0 || order > 27) throw NException("A Fourier transform takes 2^0 to 2^27 samples.");
    return order;
}

static float Scale(std::size_t count, NFFTScaling scaling, NFFTScaling ofDirection) {
    if (scaling == NFFTScaling::Both) return static_cast<float>(1 / std::sqrt(static_cast<double>(count)));
    return scaling == ofDirection ? 1.0f / count : 1;
}

NRealFFT::NRealFFT(int order, NFFTScaling scaling)
    : count_(std::size_t{1} << Checked(order)),
      forwardScale_(Scale(count_, scaling, NFFTScaling::Forward)),
      inverseScale_(Scale(count_, scaling, NFFTScaling::Inverse)),
      points_(count_ < shortestOfPairs ? order : order - 1),
      lanes_(RegisterLanes()),
      forwardFactors_(SplitFactors(count_ / 2, NFFTDirection::Forward, lanes_)),
      inverseFactors_(SplitFactors(count_ / 2, NFFTDirection::Inverse, lanes_)) {}

void NRealFFT::Forward(float* samples) {
    if (count_ < shortestOfPairs) return ForwardShort(samples);
    points_.Forward(samples, forwardScale_);
    RunWithLanes(lanes_, [&]<int Lanes> {
        SplitSpectrum<Lanes, NFFTDirection::Forward>(samples, count_ / 2, forwardFactors_.data());
    });
}

void NRealFFT::Inverse(float* spectrum) {
    if (count_ < shortestOfPairs) return InverseShort(spectrum);
    RunWithLanes(lanes_, [&]<int Lanes> {
        SplitSpectrum<Lanes, NFFTDirection::Inverse>(spectrum, count_ / 2, inverseFactors_.data());
    });
    points_.Inverse(spectrum, inverseScale_);
}

void NRealFFT::ForwardShort(float* samples) {
    if (count_ == 1) return;
    float points[shortestOfPairs] = {};
    for (std::size_t i = 0; i < count_; ++i) points[2 * i] = samples[i];
    points_.Forward(points, forwardScale_);
    std::copy_n(points, count_, samples);
    samples[1] = points[count_];
}

/** The upper half of the spectrum mirrors the lower one. Twice the lower has the same real part as both. */
void NRealFFT::InverseShort(float* spectrum) {
    if (count_ == 1) return;
    float points[shortestOfPairs] = {spectrum[0]};
    points[count_] = spectrum[1];
    for (std::size_t i = 2; i < count_; ++i) points[i] = 2 * spectrum[i];
    points_.Inverse(points, inverseScale_);
    for (std::size_t i = 0; i < count_; ++i) spectrum[i] = points[2 * i];
}
