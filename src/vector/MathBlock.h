#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <numbers>

// Mathematical functions of a block of numbers that stays in the processor's cache. Floats are computed in
// double precision, which makes nearly every result the float nearest to the exact one. Each loop works in
// numbers of one width, so that the compiler vectorises it. What has no ordinary result comes out as NaN.
namespace {

constexpr int mathBlockSize = 64;

template <class Number> using NMathBlock = std::array<Number, mathBlockSize>;
using NFloatBlock = NMathBlock<float>;

// Adding one of these rounds a number to an integer, which the lowest bits of the sum then hold.
constexpr float roundingOffset = 0x1.8p23f;
constexpr double roundingOffsetDouble = 0x1.8p52;

/** a + b x + c x^2 ... in pairs of terms, which depend on each other half as often as in Horner's scheme. */
double Polynomial(double, double a) { return a; }
template <class... More> double Polynomial(double x, double a, double b, More... more) {
    if constexpr (sizeof...(more) == 0)
        return a + b * x;
    else
        return (a + b * x) + x * x * Polynomial(x, more...);
}

/** Numbers as mantissa * 2^exponent. The exponent is NaN unless they are positive and finite. */
struct NSplitFloats {
    NSplitFloats(const NFloatBlock& numbers, int count);

    /** The logarithm to the base 2, with a relative error below 2^-37. */
    double Log2(int i) const;

    NFloatBlock mantissas;  // from sqrt(1/2) to sqrt(2)
    NFloatBlock exponents;
};

NSplitFloats::NSplitFloats(const NFloatBlock& numbers, int count) {
    constexpr std::uint32_t rootOfHalf = 0x3F3504F3, exponentOne = 1 << 23;
    constexpr std::int32_t smallestNormal = 0x00800000, infinity = 0x7F800000;
    for (int i = 0; i < count; ++i) {
        // The bits of a subnormal number count units of 2^-149.
        const auto given = std::bit_cast<std::int32_t>(numbers[i]);
        const auto subnormal = std::bit_cast<std::uint32_t>(static_cast<float>(given)) - 149 * exponentOne;
        const std::uint32_t bits = given < smallestNormal ? subnormal : given;
        const std::int32_t exponent = static_cast<std::int32_t>(bits - rootOfHalf) >> 23;
        mantissas[i] = std::bit_cast<float>(bits - exponent * exponentOne);
        exponents[i] = given > 0 && given < infinity ? static_cast<float>(exponent) : NAN;
    }
}

double NSplitFloats::Log2(int i) const {
    const double mantissa = mantissas[i], t = (mantissa - 1) / (mantissa + 1);
    return exponents[i] + t * Polynomial(t * t, 2.8853900817900802, 0.96179667334996847, 0.57708358328752482,
                                         0.41167282578797154, 0.34072802932368042);
}

NFloatBlock Logarithms(const NFloatBlock& numbers, int count, double logarithmOf2) {
    const NSplitFloats split(numbers, count);
    NFloatBlock logarithms;
    for (int i = 0; i < count; ++i) logarithms[i] = static_cast<float>(split.Log2(i) * logarithmOf2);
    return logarithms;
}

/** The logarithm to some base: log(1 + x) = a x + b x^2 + c x^3 + d x^4 + e x^5, and log(2). */
struct NRoughLogarithm {
    float a, b, c, d, e, of2;
};

/** Has errors up to 0.00006 of a logarithm. */
NFloatBlock Logarithms(const NFloatBlock& numbers, int count, const NRoughLogarithm& base) {
    const NSplitFloats split(numbers, count);
    NFloatBlock logarithms;
    for (int i = 0; i < count; ++i) {
        const float x = split.mantissas[i] - 1;
        const float ofMantissa = ((((base.e * x + base.d) * x + base.c) * x + base.b) * x + base.a) * x;
        logarithms[i] = ofMantissa + split.exponents[i] * base.of2;
    }
    return logarithms;
}

/** Natural logarithms with errors below one unit in the last place. */
NMathBlock<double> Logarithms(const NMathBlock<double>& numbers, int count) {
    constexpr std::uint64_t rootOfHalf = 0x3FE6A09E667F3BCD, bias = 1024, integerBits = 0x4330000000000000;
    NMathBlock<double> excesses, exponents;  // number = (1 + excess) * 2^exponent
    for (int i = 0; i < count; ++i) {
        const bool isSubnormal = numbers[i] < 0x1p-1022;
        const auto bits = std::bit_cast<std::uint64_t>(isSubnormal ? numbers[i] * 0x1p54 : numbers[i]);
        const std::uint64_t biasedExponent = (bits - rootOfHalf + (bias << 52)) >> 52;
        excesses[i] = std::bit_cast<double>(bits + ((bias - biasedExponent) << 52)) - 1;
        const double exponent = std::bit_cast<double>(biasedExponent | integerBits) - (0x1p52 + bias);
        const bool isOrdinary = numbers[i] > 0 && numbers[i] < HUGE_VAL;
        exponents[i] = isOrdinary ? exponent - (isSubnormal ? 54 : 0) : NAN;
    }

    constexpr double ln2High = 0x1.62e42feep-1, ln2Low = 0x1.a39ef35793c76p-33;
    NMathBlock<double> logarithms;
    for (int i = 0; i < count; ++i) {
        // log(1 + x) = x - x^2 / 2 + t * (x^2 / 2 + rest), and only the small terms are rounded
        const double x = excesses[i], t = x / (2 + x), tt = t * t, half = 0.5 * x * x;
        const double rest = tt * Polynomial(tt, 0.666666666666667, 0.39999999999899444, 0.2857142862600327,
                                            0.22222211130259878, 0.18182889455674947, 0.15331710618210773,
                                            0.1461658542488862);
        const double small = half - (t * (half + rest) + exponents[i] * ln2Low);
        logarithms[i] = exponents[i] * ln2High - (small - x);
    }
    return logarithms;
}

/** 2^x for x from -1/2 to 1/2, with a relative error below 2^-34. */
double Exp2(double x) {
    return Polynomial(x, 0.99999999996168132, 0.69314718072844648, 0.24022651198159663, 0.055504103534477456,
                      0.0096180272534981934, 0.0013333922564295747, 0.00015469291181765043,
                      1.5201921375445405e-5);
}

NFloatBlock PowersOfTwo(NMathBlock<double>& exponents, int count) {
    constexpr double beyondFloats = 200;
    NMathBlock<double> scales;
    for (int i = 0; i < count; ++i)
        exponents[i] = std::max(std::min(exponents[i], beyondFloats), -beyondFloats);
    for (int i = 0; i < count; ++i)
        scales[i] = std::bit_cast<double>(
            (std::bit_cast<std::uint64_t>(exponents[i] + roundingOffsetDouble) + 1023) << 52);

    NFloatBlock powers;
    for (int i = 0; i < count; ++i) {
        const double whole = (exponents[i] + roundingOffsetDouble) - roundingOffsetDouble;
        powers[i] = static_cast<float>(Exp2(exponents[i] - whole) * scales[i]);
    }
    return powers;
}

NFloatBlock Exponentials(const NFloatBlock& exponents, int count) {
    NMathBlock<double> ofTwo;
    for (int i = 0; i < count; ++i) ofTwo[i] = exponents[i] * std::numbers::log2e;
    return PowersOfTwo(ofTwo, count);
}

/** NaN where a base is not positive. */
NFloatBlock Powers(const NFloatBlock& bases, const NFloatBlock& exponents, int count) {
    const NSplitFloats split(bases, count);
    NMathBlock<double> ofTwo;
    for (int i = 0; i < count; ++i) ofTwo[i] = exponents[i] * split.Log2(i);
    return PowersOfTwo(ofTwo, count);
}

/**
 * Sine and cosine within an eighth of a turn, with a relative error below 2^-34. `Rest` brings angles there
 * by taking off quarters of a turn.
 */
struct NExactCircle {
    using Real = double;

    static double Rest(double angle, double quarters) {
        return (angle - quarters * 1.5707963267923333) - quarters * 2.563344151594519e-12;
    }
    static double Sine(double x) {
        return x * Polynomial(x * x, 0.99999999999539161, -0.16666666630073465, 0.0083333286544363697,
                              -0.00019839167666613595, 2.7170546382641647e-6);
    }
    static double Cosine(double x) {
        return Polynomial(x * x, 0.99999999994319497, -0.49999999567056072, 0.041666612815266074,
                          -0.001388651690703683, 2.4371573922105876e-5);
    }
};

/** Sine and cosine within an eighth of a turn, with errors up to 0.000014. */
struct NRoughCircle {
    using Real = float;

    static float Rest(float angle, float quarters) {
        return ((angle - quarters * 1.5703125f) - quarters * 0.0004837513f) - quarters * 7.54979e-08f;
    }
    static float Sine(float x) {
        const float xx = x * x;
        return ((0.008163282f * xx - 0.1666339f) * xx + 1) * x;
    }
    static float Cosine(float x) {
        const float xx = x * x;
        return (0.040458452f * xx - 0.49976057f) * xx + 1;
    }
};

struct NSinesAndCosines {
    NFloatBlock sines, cosines;
};

/** Gives NaN for angles beyond 10000. */
template <class Circle> NSinesAndCosines SinesAndCosines(const NFloatBlock& angles, int count) {
    NFloatBlock quarters;  // of a turn, in the lowest bits
    NMathBlock<typename Circle::Real> rests;
    for (int i = 0; i < count; ++i)
        quarters[i] = std::abs(angles[i]) <= 10000 ? angles[i] * 0.63661975f + roundingOffset : NAN;
    for (int i = 0; i < count; ++i) rests[i] = Circle::Rest(angles[i], quarters[i] - roundingOffset);

    NSinesAndCosines results;
    for (int i = 0; i < count; ++i) {
        results.sines[i] = static_cast<float>(Circle::Sine(rests[i]));
        results.cosines[i] = static_cast<float>(Circle::Cosine(rests[i]));
    }
    for (int i = 0; i < count; ++i) {
        const auto quarter = std::bit_cast<std::uint32_t>(quarters[i]);
        const auto sine = std::bit_cast<std::uint32_t>(results.sines[i]);
        const auto cosine = std::bit_cast<std::uint32_t>(results.cosines[i]);
        const bool isOdd = quarter & 1;
        results.sines[i] = std::bit_cast<float>((isOdd ? cosine : sine) ^ (quarter & 2) << 30);
        results.cosines[i] = std::bit_cast<float>((isOdd ? sine : cosine) ^ ((quarter + 1) & 2) << 30);
    }
    return results;
}

}  // namespace
