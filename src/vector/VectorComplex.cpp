#include "vector/VectorComplex.h"

#include <limits>
#include <xmmintrin.h>

#include "vector/ComplexFloats.h"

static const NComplex<float>* AsComplex(const float* pairs) {
    return reinterpret_cast<const NComplex<float>*>(pairs);
}
static NComplex<float>* AsComplex(float* pairs) { return reinterpret_cast<NComplex<float>*>(pairs); }

VectorStatus NVectorMultiplyComplex(float* destination, const float* a, const float* b, int count) {
    return simd::ComputeEach(
        AsComplex(destination), count, [](NComplex<float> x, NComplex<float> y) { return x * y; },
        AsComplex(a), AsComplex(b));
}

/** Tells how many it wrote: as many as fill whole registers. */
template <int Lanes> static int WriteMagnitudes(float* destination, const float* source, int count) {
    int i = 0;
    for (; i + Lanes <= count; i += Lanes) {
        const auto [re, im] = simd::ReadInterleaved<Lanes>(source + 2 * i);
        simd::Write(destination + i, simd::SquareRoots(re * re + im * im));
    }
    return i;
}

VectorStatus NVectorMagnitudeComplex(float* destination, const float* source, int count) {
    if (VectorLevel == NVectorLevel::SSE2)
        return NVectorMagnitude<double>(destination, AsComplex(source), count);
    if (const VectorStatus wrong = simd::CheckArguments(count, source, destination)) return wrong;
    const int done = simd::RunWithLanes(
        simd::RegisterLanes(), [=]<int Lanes> { return WriteMagnitudes<Lanes>(destination, source, count); });
    NVectorMagnitude<float>(destination + done, AsComplex(source) + done, count - done);
    return VectorSuccess;
}

/** Within 4e-7 of the true angle. */
static float Phase(float re, float im) {
    constexpr float pi = 3.14159274f, infinity = std::numeric_limits<float>::infinity();
    const float width = std::abs(re), height = std::abs(im);
    const bool isSteep = height > width;
    const float shorter = isSteep ? width : height, longer = isSteep ? height : width;
    const float ratio = shorter / longer;
    const float x = ratio == ratio ? ratio : 1;  // both parts are infinite

    const float xx = x * x;
    const float p = ((0.00856118929f * xx + 0.280504555f) * xx + 1.12023401f) * xx + 1;
    const float q = ((0.0490175895f * xx + 0.565030992f) * xx + 1.45356715f) * xx + 1;
    float angle = x * p / q;
    angle = std::abs((isSteep ? pi / 2 : 0) - angle);
    angle = std::abs((re < 0 ? pi : 0) - angle);
    angle = std::copysign(angle, im);

    const bool isZero = longer == 0, isInfinitelyFarRight = re == infinity && height < infinity;
    angle = isZero || isInfinitelyFarRight ? 0 : angle;
    angle = std::isnan(im) ? height : angle;
    return std::isnan(re) ? width : angle;
}

static float Phase(NComplex<float> z) { return Phase(z.re, z.im); }

static float ExactPhase(double re, double im) { return static_cast<float>(std::atan2(im, re)); }
static float ExactPhase(NComplex<float> z) { return ExactPhase(z.re, z.im); }

template <class... Parts>
static VectorStatus ComputePhases(float* destination, int count, const Parts*... parts) {
    if (VectorLevel == NVectorLevel::SSE2)
        return simd::ComputeEach(
            destination, count, [](Parts... z) { return ExactPhase(z...); }, parts...);
    const VectorStatus status = simd::ComputeEach(
        destination, count, [](Parts... z) { return Phase(z...); }, parts...);
    _MM_SET_EXCEPTION_STATE(_MM_GET_EXCEPTION_STATE() & ~(_MM_EXCEPT_INVALID | _MM_EXCEPT_UNDERFLOW));
    return status;
}

VectorStatus NVectorPhaseComplex(float* destination, const float* source, int count) {
    return ComputePhases(destination, count, AsComplex(source));
}

VectorStatus NVectorPhaseSplitFloat(float* destination, const float* re, const float* im, int count) {
    return ComputePhases(destination, count, re, im);
}
