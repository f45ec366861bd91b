#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>

// The mathematics of ordinary numbers, in blocks that stay close to the processor. Double precision makes
// nearly every result the float nearest to the exact one. Each loop works in numbers of one width: so it
// becomes vectors.
namespace {

constexpr int mathBlockSize = 64;

template <class Number> using NMathBlock = std::array<Number, mathBlockSize>;
using NFloatBlock = NMathBlock<float>;

// A number to which one of these is added becomes whole, and stands in the lowest bits.
constexpr float toWhole = 0x1.8p23f;
constexpr double toWholeDouble = 0x1.8p52;

/** a + b x + c x^2 and so on, in pairs: a chain half as long as Horner's. */
double Polynomial(double, double a) { return a; }
template <class... More> double Polynomial(double x, double a, double b, More... more) {
    if constexpr (sizeof...(more) == 0)
        return a + b * x;
    else
        return (a + b * x) + x * x * Polynomial(x, more...);
}

/** Positive numbers as mantissa * 2^exponent. All others have NaN for an exponent, and so for a result. */
struct NSplitFloats {
    NSplitFloats(const NFloatBlock& numbers, int count);

    /** The logarithm to the base 2, with a relative error below 2^-37. */
    double Log2(int i) const;

    NFloatBlock mantissas;  // from the root of 1/2 to the root of 2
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

/** log(1 + x) = a x + b x^2 + c x^3 and so on, to some base, and log(2). */
struct NRoughLogarithm {
    float a, b, c, d, e, of2;
};

/** With errors up to 0.00006 of a logarithm. */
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

/** 2^x for x from -1/2 to 1/2, with a relative error below 2^-34. */
double Exp2(double x) {
    return Polynomial(x, 0.99999999996168132, 0.69314718072844648, 0.24022651198159663, 0.055504103534477456,
                      0.0096180272534981934, 0.0013333922564295747, 0.00015469291181765043,
                      1.5201921375445405e-5);
}

/** NaN where a base is not positive. */
NFloatBlock Powers(const NFloatBlock& bases, const NFloatBlock& exponents, int count) {
    constexpr double beyondFloats = 200;
    const NSplitFloats split(bases, count);
    NMathBlock<double> exact, scales;
    for (int i = 0; i < count; ++i)
        exact[i] = std::max(std::min(exponents[i] * split.Log2(i), beyondFloats), -beyondFloats);
    for (int i = 0; i < count; ++i)
        scales[i] =
            std::bit_cast<double>((std::bit_cast<std::uint64_t>(exact[i] + toWholeDouble) + 1023) << 52);

    NFloatBlock powers;
    for (int i = 0; i < count; ++i) {
        const double whole = (exact[i] + toWholeDouble) - toWholeDouble;
        powers[i] = static_cast<float>(Exp2(exact[i] - whole) * scales[i]);
    }
    return powers;
}

/** Takes quarters off an angle, and gives sine and cosine of the rest with a relative error below 2^-34. */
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

/** The same within 0.000014. */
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

/** NaN for angles beyond 10000. */
template <class Circle> NSinesAndCosines SinesAndCosines(const NFloatBlock& angles, int count) {
    NFloatBlock quarters;  // of a turn, in the lowest bits
    NMathBlock<typename Circle::Real> rests;
    for (int i = 0; i < count; ++i)
        quarters[i] = std::abs(angles[i]) <= 10000 ? angles[i] * 0.63661975f + toWhole : NAN;
    for (int i = 0; i < count; ++i) rests[i] = Circle::Rest(angles[i], quarters[i] - toWhole);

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
