#include "vector/VectorMath.h"

#include <cfenv>
#include <cmath>
#include <cstring>
#include <limits>
#include <numbers>

#include "vector/FloatEnvironment.h"
#include "vector/Floats.h"
#include "vector/MathBlock.h"
#include "vector/VectorLoop.h"

template <class Number> static NMathBlock<Number> Load(const Number* source, int count) {
    NMathBlock<Number> block;
    std::memcpy(block.data(), source, count * sizeof(Number));
    return block;
}

template <class Number> static void Store(Number* destination, const NMathBlock<Number>& block, int count) {
    std::memcpy(destination, block.data(), count * sizeof(Number));
}

/** Runs work(start, size) on one block after the other. Its last warning counts. */
template <class Work> static VectorStatus InBlocks(int count, Work work) {
    const NFloatEnvironment environment;
    VectorStatus status = VectorSuccess;
    for (int start = 0, size; start < count; start += size) {
        size = std::min(mathBlockSize, count - start);
        if (const VectorStatus warning = work(start, size)) status = warning;
    }
    return status;
}

/** Calls replace(i, status) wherever the formulas gave NaN. */
template <class Number, class Replace>
static VectorStatus ReplaceNaNs(const NMathBlock<Number>& results, int count, Replace replace) {
    VectorStatus status = VectorSuccess;
    int missing = 0;
    for (int i = 0; i < count; ++i) missing += std::isnan(results[i]);
    for (int i = 0; missing > 0; ++i) {
        if (!std::isnan(results[i])) continue;
        replace(i, status);
        --missing;
    }
    return status;
}

/** Answers whether a number was negative. */
template <int Lanes> static bool WriteSquareRoots(float* destination, const float* source, int count) {
    decltype(simd::Floats<Lanes>() < 0) areNegative = {};
    const auto writeRoots = [&](const float* from, float* to) {
        const auto numbers = simd::Read<Lanes>(from);
        areNegative |= numbers < 0;
        simd::Write(to, simd::SquareRoots(numbers));
    };

    int i = 0;
    for (; i + Lanes <= count; i += Lanes) writeRoots(source + i, destination + i);
    if (i < count) {
        float rest[Lanes] = {};
        std::memcpy(rest, source + i, (count - i) * sizeof(float));
        writeRoots(rest, rest);
        std::memcpy(destination + i, rest, (count - i) * sizeof(float));
    }

    bool isNegative = false;
    for (int lane = 0; lane < Lanes; ++lane) isNegative |= areNegative[lane] != 0;
    return isNegative;
}

VectorStatus NVectorSqrtFloat(float* destination, const float* source, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, destination, source)) return wrong;
    const NFloatEnvironment environment;
    const bool isNegative = simd::RunWithLanes(simd::RegisterLanes(), [=]<int Lanes> {
        return WriteSquareRoots<Lanes>(destination, source, count);
    });
    return isNegative ? VectorOutsideDomain : VectorSuccess;
}

/** The logarithm of zero, negative numbers, infinity and NaN. Doubles raise the processor's flags. */
template <class Number>
static Number SpecialLogarithm(Number number, Number ofNegative, VectorStatus& status) {
    constexpr bool raisesFlags = std::same_as<Number, double>;
    if (number == 0) {
        if (raisesFlags) std::feraiseexcept(FE_DIVBYZERO);
        status = VectorSingularity;
        return -std::numeric_limits<Number>::infinity();
    }
    if (number < 0) {
        if (raisesFlags) std::feraiseexcept(FE_INVALID);
        status = VectorOutsideDomain;
        return ofNegative;
    }
    return number;
}

static constexpr float negativeNaN = -std::numeric_limits<float>::quiet_NaN();

template <class Number, class... Base>
static VectorStatus WriteLogarithms(Number* destination, const Number* source, int count, Number ofNegative,
                                    const Base&... base) {
    if (const VectorStatus wrong = simd::CheckArguments(count, destination, source)) return wrong;
    return InBlocks(count, [&](int start, int size) {
        const NMathBlock<Number> numbers = Load(source + start, size);
        NMathBlock<Number> logarithms = simd::RunLoop([&] { return Logarithms(numbers, size, base...); });
        const VectorStatus status = ReplaceNaNs(logarithms, size, [&](int i, VectorStatus& warning) {
            logarithms[i] = SpecialLogarithm(numbers[i], ofNegative, warning);
        });
        Store(destination + start, logarithms, size);
        return status;
    });
}

VectorStatus NVectorLnFloat(float* destination, const float* source, int count) {
    return WriteLogarithms(destination, source, count, std::bit_cast<float>(0x7FFC0000), std::numbers::ln2);
}

VectorStatus NVectorLog10Float(float* destination, const float* source, int count) {
    return WriteLogarithms(destination, source, count, negativeNaN, std::numbers::ln2 / std::numbers::ln10);
}

VectorStatus NVectorLnFloatFast(float* destination, const float* source, int count) {
    constexpr NRoughLogarithm natural = {0.999962032f,  -0.499366522f, 0.336541474f,
                                         -0.272591919f, 0.17787075f,   0.693147182f};
    if (VectorLevel == NVectorLevel::SSE2) return NVectorLnFloat(destination, source, count);
    return WriteLogarithms(destination, source, count, negativeNaN, natural);
}

VectorStatus NVectorLog10FloatFast(float* destination, const float* source, int count) {
    constexpr NRoughLogarithm decimal = {0.434277982f,  -0.216872126f, 0.146158114f,
                                         -0.118385173f, 0.0772482902f, 0.30103001f};
    if (VectorLevel == NVectorLevel::SSE2) return NVectorLog10Float(destination, source, count);
    return WriteLogarithms(destination, source, count, negativeNaN, decimal);
}

VectorStatus NVectorLnDouble(double* destination, const double* source, int count) {
    return WriteLogarithms<double>(destination, source, count, negativeNaN);
}

VectorStatus NVectorExpFloat(float* destination, const float* exponents, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, destination, exponents)) return wrong;
    return InBlocks(count, [=](int start, int size) {
        const NFloatBlock block = Load(exponents + start, size);
        Store(destination + start, simd::RunLoop([&] { return Exponentials(block, size); }), size);
        return VectorSuccess;
    });
}

/** The power of zero, negative numbers, infinity and NaN. */
static float SpecialPower(float base, float exponent, VectorStatus& status) {
    const double power = std::pow(static_cast<double>(base), static_cast<double>(exponent));
    const bool isUndefined = std::isnan(power) && !std::isnan(base) && !std::isnan(exponent);
    if (isUndefined || (base == 0 && exponent < 0)) {
        std::feraiseexcept(FE_INVALID);
        status = VectorOutsideDomain;
    }
    return static_cast<float>(power);
}

static VectorStatus WritePowers(float* destination, const NFloatBlock& bases, const NFloatBlock& exponents,
                                int count) {
    NFloatBlock powers = simd::RunLoop([&] { return Powers(bases, exponents, count); });
    const VectorStatus status = ReplaceNaNs(powers, count, [&](int i, VectorStatus& warning) {
        powers[i] = SpecialPower(bases[i], exponents[i], warning);
    });
    Store(destination, powers, count);
    return status;
}

VectorStatus NVectorPowFloat(float* destination, const float* bases, const float* exponents, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, destination, exponents, bases)) return wrong;
    return InBlocks(count, [=](int start, int size) {
        return WritePowers(destination + start, Load(bases + start, size), Load(exponents + start, size),
                           size);
    });
}

VectorStatus NVectorPowConstantFloat(float* destination, const float* bases, int count, float exponent) {
    if (const VectorStatus wrong = simd::CheckArguments(count, destination, bases)) return wrong;
    NFloatBlock exponents;
    exponents.fill(exponent);
    return InBlocks(count, [&](int start, int size) {
        return WritePowers(destination + start, Load(bases + start, size), exponents, size);
    });
}

template <class Circle>
static VectorStatus WriteSinesAndCosines(float* sines, float* cosines, const float* source, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, cosines, sines, source)) return wrong;
    return InBlocks(count, [=](int start, int size) {
        const NFloatBlock angles = Load(source + start, size);
        NSinesAndCosines results = simd::RunLoop([&] { return SinesAndCosines<Circle>(angles, size); });
        const VectorStatus status = ReplaceNaNs(results.sines, size, [&](int i, VectorStatus& warning) {
            const double angle = angles[i];
            results.sines[i] = static_cast<float>(std::sin(angle));
            results.cosines[i] = static_cast<float>(std::cos(angle));
            if (std::isinf(angle)) warning = VectorOutsideDomain;
        });
        Store(sines + start, results.sines, size);
        Store(cosines + start, results.cosines, size);
        return status;
    });
}

VectorStatus NVectorSinCosFloat(float* sines, float* cosines, const float* angles, int count) {
    return WriteSinesAndCosines<NExactCircle>(sines, cosines, angles, count);
}

VectorStatus NVectorSinCosFloatFast(float* sines, float* cosines, const float* angles, int count) {
    if (VectorLevel == NVectorLevel::SSE2) return NVectorSinCosFloat(sines, cosines, angles, count);
    return WriteSinesAndCosines<NRoughCircle>(sines, cosines, angles, count);
}
