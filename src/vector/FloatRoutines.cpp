/*
 * Implements the small routines on sample arrays. Most hand a formula for one sample to
 * simd::ComputeEach or simd::Accumulate; the balance and ramp routines write out their loops
 * inside simd::RunLoop, since they have two outputs or need the index. The resampling routines are
 * plain loops in double precision, because they read the source at computed positions. Nothing is
 * kept between calls.
 */
#include "vector/FloatRoutines.h"

#include <algorithm>
#include <cmath>

#include "vector/VectorArrays.h"
#include "vector/VectorReductions.h"

void NScaleFloats(float* data, int count, float factor) { NCopyScaledFloats(data, data, count, factor); }

void NClampFloats(float* data, int count, float low, float high) {
    // The order of the arguments matters: comparisons with NaN are false, so max returns low and a
    // NaN becomes low.
    simd::ComputeEach(
        data, count, [=](float x) { return std::min(high, std::max(low, x)); }, data);
}

float NSumFloats(const float* data, int count) { return simd::Accumulate(data, count, 0.0f, std::plus()); }

float NMaxAbsFloats(const float* data, int count) {
    // With peak as the first argument, max keeps it when x is NaN.
    return simd::Accumulate(data, count, 0.0f,
                            [](float x, float peak) { return std::max(peak, std::abs(x)); });
}

void NCopyScaledFloats(float* destination, const float* source, int count, float factor) {
    simd::ComputeEach(
        destination, count, [=](float x) { return x * factor; }, source);
}

void NCopyScaledFloatsDual(float* destination1, float* destination2, const float* source, int count,
                           float factor) {
    // The product is computed once and then copied. The source has been read by then, so
    // destination2 may be the source as well.
    NCopyScaledFloats(destination1, source, count, factor);
    NVectorCopyFloat(destination2, destination1, count);
}

void NAddScaledFloats(float* destination, const float* source, int count, float factor) {
    // The destination is also passed as a source, since its old values are part of the sum.
    simd::ComputeEach(
        destination, count, [=](float sum, float x) { return sum + x * factor; }, destination, source);
}

void NConvertScaledInt32ToFloats(float* destination, const std::int32_t* source, int count, float factor) {
    // Converts before it multiplies, so a factor below 1 keeps its fraction. With a factor of
    // 2^-31, 2^30 becomes 0.5. Integers beyond 2^24 may be rounded to the nearest float.
    simd::ComputeEach(
        destination, count, [=](std::int32_t x) { return static_cast<float>(x) * factor; }, source);
}

void NMultiplyFloats(float* destination, const float* a, const float* b, int count) {
    simd::ComputeEach(destination, count, std::multiplies(), a, b);
}

void NMultiplyScaledFloats(float* destination, const float* a, const float* b, int count, float factor) {
    simd::ComputeEach(
        destination, count, [=](float x, float y) { return x * y * factor; }, a, b);
}

void NMultiplyScaledFloatsDual(float* destination1, float* destination2, const float* a, const float* b,
                               int count, float factor) {
    NMultiplyScaledFloats(destination1, a, b, count, factor);
    NVectorCopyFloat(destination2, destination1, count);
}

void NAddScaledProductFloats(float* destination, const float* a, const float* b, int count, float factor) {
    simd::ComputeEach(
        destination, count, [=](float sum, float x, float y) { return sum + x * y * factor; }, destination, a,
        b);
}

void NMixFloats(float* destination, const float* a, const float* b, int count, float gainA, float gainB) {
    simd::ComputeEach(
        destination, count, [=](float x, float y) { return x * gainA + y * gainB; }, a, b);
}

// Does the work of both balance routines; sampleGain gives the gain at an index. The balance is
// meant to lie between -1 and 1, as beyond that one weight turns negative.
template <class Gain>
static void Balance(float* outA, float* outB, const float* a, const float* b, int count, float gain,
                    float balance, Gain sampleGain) {
    // The weights of each input add up to gain. With gain 1 and balance -0.25, outA is a + 0.25 b
    // and outB is 0.75 b; with balance 0 both channels pass straight through.
    const float aToA = balance < 0 ? gain : (1 - balance) * gain, aToB = balance < 0 ? 0 : gain * balance;
    const float bToA = balance < 0 ? -gain * balance : 0, bToB = balance < 0 ? (balance + 1) * gain : gain;
    simd::RunLoop([=] {
#pragma GCC ivdep
        for (int i = 0; i < count; ++i) {
            // Both inputs are read before either output is written, which is what allows working
            // in place.
            const float x = simd::AsUnaligned(a)[i].value * sampleGain(i),
                        y = simd::AsUnaligned(b)[i].value * sampleGain(i);
            simd::AsUnaligned(outA)[i].value = x * aToA + y * bToA;
            simd::AsUnaligned(outB)[i].value = x * aToB + y * bToB;
        }
    });
}

void NBalanceStereoFloats(float* outA, float* outB, const float* a, const float* b, int count, float gain,
                          float balance) {
    Balance(outA, outB, a, b, count, gain, balance, [](int) { return 1.0f; });
}

void NBalanceStereoFloatsWithGains(float* outA, float* outB, const float* a, const float* b,
                                   const float* gains, int count, float gain, float balance) {
    Balance(outA, outB, a, b, count, gain, balance, [=](int i) { return simd::AsUnaligned(gains)[i].value; });
}

void NApplyGainRampFloats(float* destination, const float* source, int count, float start, float step) {
    simd::RunLoop([=] {
#pragma GCC ivdep
        // Each gain is computed from the index, so rounding errors do not pile up. The ramp stops
        // one step short of start + count * step, which is where a following block has to start to
        // continue it.
        for (int i = 0; i < count; ++i)
            simd::AsUnaligned(destination)[i].value =
                simd::AsUnaligned(source)[i].value * (start + static_cast<float>(i) * step);
    });
}

// A smaller range counts as none. This keeps 1 / range below about 1e20, far from overflowing a
// float.
constexpr float leastDifference = 1e-20f;

void NNormalizeFloats(float* destination, const float* source, int count) {
    float minimum = 0, maximum = 0;
    NVectorMinMaxFloat(&minimum, &maximum, source, count);
    const float range = maximum - minimum;
    if (std::abs(range) < leastDifference) return;
    // For 2, 4, 6 the minimum is 2 and the range 4: this step gives 0, 2, 4, and the scaling 0,
    // 0.5, 1.
    NVectorAddConstantFloat(destination, source, count, -minimum);
    NScaleFloats(destination, count, 1 / range);
}

void NResampleLinearFloats(float* destination, int destinationCount, const float* source, int sourceCount) {
    if (destinationCount < 1 || sourceCount < 1) return;
    // One output would divide by zero below, and one input has no neighbour to interpolate with.
    // Both cases repeat the first sample.
    if (destinationCount == 1 || sourceCount == 1) {
        NVectorSetFloat(destination, destinationCount, source[0]);
        return;
    }
    // Three samples stretched to five are read at 0, 0.5, 1 and 1.5. The last output is set after
    // the loop, since its position has no sample behind it.
    for (int i = 0; i < destinationCount - 1; ++i) {
        const double position = i * (sourceCount - 1.0) / (destinationCount - 1.0);
        const int before = static_cast<int>(position);
        const double share = position - before;
        const double sample = (1 - share) * source[before] + share * source[before + 1];
        destination[i] = share == 0 ? source[before] : static_cast<float>(sample);  // 0 * infinity is NaN
    }
    destination[destinationCount - 1] = source[sourceCount - 1];
}

template <class Sample>
static void ResampleCubic(float* destination, int count, const Sample* source, int lastIndex, double x,
                          double step, float scale) {
    for (int i = 0; i < count; ++i, x += step) {
        // The limit is applied before the conversion, so a large x cannot overflow the int. Past
        // lastIndex the index stays and t goes on growing, so reads end at lastIndex + 2.
        const int index = static_cast<int>(std::min<double>(x, lastIndex));
        const double t = x - index;
        const double before = source[index - 1], here = source[index], next = source[index + 1],
                     afterNext = source[index + 2];
        // The polynomial equals here at t = 0 and next at t = 1, and its slope at t = 0 is half
        // the distance from before to next. For the samples 0, 0, 1, 0 and t = 0.5, slope is 0.5,
        // fall -1, cubic -1.5 and square -2, which gives 0.5625.
        const double slope = (next - before) / 2, fall = here - next;
        const double cubic = (afterNext - here) / 2 + (slope + fall) + fall;
        const double square = cubic + (slope + fall);
        destination[i] = static_cast<float>((((cubic * t - square) * t + slope) * t + here) * scale);
    }
}

void NResampleCubicFloats(float* destination, int count, const float* source, int lastIndex, double start,
                          double step) {
    ResampleCubic(destination, count, source, lastIndex, start, step, 1);
}

void NResampleCubicInt16(float* destination, int count, const std::int16_t* source, int lastIndex,
                         double start, double step) {
    // The scale maps a sample of -32768 to -1 and one of 16384 to 0.5. It is applied after
    // interpolating.
    ResampleCubic(destination, count, source, lastIndex, start, step, 1 / 32768.0f);
}
