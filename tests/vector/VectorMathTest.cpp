#include <bit>
#include <cfenv>
#include <cmath>
#include <cstdint>
#include <gtest/gtest.h>
#include <mpfr.h>
#include <numbers>
#include <random>

#include "tests/vector/FramedArray.h"
#include "tests/vector/HostFloatEnvironments.h"
#include "tests/vector/VectorLevels.h"
#include "vector/VectorMath.h"

template <class Number> struct MathOperation {
    const char* name;
    VectorStatus (*run)(Number* destination, const Number* source, int count);
    int (*exact)(mpfr_t result, const mpfr_t number, mpfr_rnd_t rounding);
    Number lowest, highest;  // where it is tried against the exact values
    double error;            // in units in the last place
    bool takesNegative = false;
};

template <bool IsFast> static VectorStatus Sines(float* sines, const float* angles, int count) {
    std::vector<float> cosines(count + 1);
    return (IsFast ? NVectorSinCosFloatFast : NVectorSinCosFloat)(sines, cosines.data(), angles, count);
}
template <bool IsFast> static VectorStatus Cosines(float* cosines, const float* angles, int count) {
    std::vector<float> sines(count + 1);
    return (IsFast ? NVectorSinCosFloatFast : NVectorSinCosFloat)(sines.data(), cosines, angles, count);
}
static VectorStatus PowersOfTen(float* powers, const float* exponents, int count) {
    return NVectorPowFloat(powers, std::vector<float>(count + 1, 10).data(), exponents, count);
}
template <int Exponent> static VectorStatus Powers(float* powers, const float* numbers, int count) {
    return NVectorPowConstantFloat(powers, numbers, count, Exponent);
}
template <int Exponent> static int ExactPower(mpfr_t power, const mpfr_t number, mpfr_rnd_t rounding) {
    return mpfr_pow_ui(power, number, Exponent, rounding);
}

static const MathOperation<float> floatOperations[] = {
    {"square root", NVectorSqrtFloat, mpfr_sqrt, 1e-45f, 3.4e38f, 0.5},
    {"natural logarithm", NVectorLnFloat, mpfr_log, 1e-45f, 3.4e38f, 0.501},
    {"base-10 logarithm", NVectorLog10Float, mpfr_log10, 1e-45f, 3.4e38f, 0.501},
    {"sine", Sines<false>, mpfr_sin, 1e-45f, 3.4e38f, 0.501, true},
    {"cosine", Cosines<false>, mpfr_cos, 1e-45f, 3.4e38f, 0.501, true},
    {"exponential", NVectorExpFloat, mpfr_exp, 1e-9f, 88, 0.501, true},
    {"power of ten", PowersOfTen, mpfr_exp10, 1e-9f, 38, 0.501, true},
    {"seventh power", Powers<7>, ExactPower<7>, 3e-7f, 3e5f, 0.501, true},
    {"steep power", Powers<40000>, ExactPower<40000>, 0.9979f, 1.0021f, 0.51},
};
static const MathOperation<double> doubleOperations[] = {
    {"natural logarithm of doubles", NVectorLnDouble, mpfr_log, 5e-324, 1.7e308, 1},
    {"natural logarithm of doubles near 1", NVectorLnDouble, mpfr_log, 0.7, 1.42, 1},
};

template <class Number> using Bits = std::conditional_t<sizeof(Number) == 4, std::uint32_t, std::uint64_t>;
template <class Number> static Bits<Number> BitsOf(Number number) {
    return std::bit_cast<Bits<Number>>(number);
}

template <class Number> static std::vector<Bits<Number>> BitsOf(const std::vector<Number>& numbers) {
    std::vector<Bits<Number>> bits;
    for (const Number number : numbers) bits.push_back(BitsOf(number));
    return bits;
}

/** The distance of a result from the exact one, in units in its last place. */
template <class Number>
static double ErrorOf(Number result, Number number, const MathOperation<Number>& operation) {
    constexpr std::numeric_limits<Number> format;
    mpfr_t exact, error;
    mpfr_inits2(200, exact, error, nullptr);
    mpfr_set_d(exact, number, MPFR_RNDN);
    operation.exact(exact, exact, MPFR_RNDN);
    mpfr_d_sub(error, result, exact, MPFR_RNDN);
    const long lastPlace = std::max<long>(mpfr_get_exp(exact), format.min_exponent) - format.digits;
    mpfr_mul_2si(error, error, -lastPlace, MPFR_RNDN);
    const double units = mpfr_get_d(error, MPFR_RNDN);
    mpfr_clears(exact, error, nullptr);
    return std::abs(units);
}

template <class Number> static void ExpectExactness(const MathOperation<Number>& operation) {
    std::mt19937_64 random;
    std::uniform_int_distribution<Bits<Number>> bits(BitsOf(operation.lowest), BitsOf(operation.highest));
    std::vector<Number> numbers(20000), results(numbers.size());
    for (Number& number : numbers) {
        number = std::bit_cast<Number>(bits(random));
        if (operation.takesNegative && random() % 2) number = -number;
    }
    ASSERT_EQ(operation.run(results.data(), numbers.data(), numbers.size()), VectorSuccess);
    for (std::size_t i = 0; i < numbers.size(); ++i)
        ASSERT_LE(ErrorOf(results[i], numbers[i], operation), operation.error)
            << operation.name << " of " << numbers[i];
}

TEST(VectorMath, StaysCloseToTheExactValues) {
    for (const auto& operation : floatOperations) ExpectExactness(operation);
    for (const auto& operation : doubleOperations) ExpectExactness(operation);
}

template <class Number> static std::vector<Number> VariedNumbers() {
    constexpr double special[] = {0, -1, 1e-40, HUGE_VAL, 20000};
    std::vector<Number> numbers;
    for (int i = 0; i < 150; ++i)
        numbers.push_back(static_cast<Number>(i % 30 == 7 ? special[i / 30] : (i * 37 % 151 + 1) / 8.0));
    return numbers;
}

/** At any place, processor level and host, a number has the result that it has alone, to the last bit. */
template <class Number> static void ExpectSameEverywhere(const MathOperation<Number>& operation) {
    const std::vector<Number> numbers = VariedNumbers<Number>();
    std::vector<Number> alone;
    for (const Number number : numbers) operation.run(&alone.emplace_back(), &number, 1);

    std::vector<unsigned> hosts(std::begin(hostFloatEnvironments), std::end(hostFloatEnvironments));
    hosts.push_back(0);
    for (const NVectorLevel level : VectorLevels())
        for (const unsigned hostBits : hosts)
            for (const int count : {1, 7, 64, 71, 150}) {
                const std::vector<Number> first(numbers.begin(), numbers.begin() + count);
                FramedArray<Number> source(count % 16, first), destination(hostBits % 11, first);
                {
                    const ScopedVectorLevel scope(level);
                    const ScopedHostFloats host(hostBits);
                    operation.run(destination.Data(), source.Data(), count);
                    operation.run(source.Data(), source.Data(), count);
                    ASSERT_EQ(_mm_getcsr() & 0xFFC0, hostBits | 0x1F80);
                }
                const std::vector<Number> expected(alone.begin(), alone.begin() + count);
                ASSERT_EQ(BitsOf(destination.Values()), BitsOf(expected)) << operation.name;
                ASSERT_EQ(BitsOf(source.Values()), BitsOf(expected)) << operation.name << " in place";
                ASSERT_TRUE(source.IsFrameWhole() && destination.IsFrameWhole());
            }
}

TEST(VectorMath, DependsOnNothingButTheNumber) {
    for (const auto& operation : floatOperations) ExpectSameEverywhere(operation);
    for (const auto& operation : doubleOperations) ExpectSameEverywhere(operation);
}

constexpr float endless = std::numeric_limits<float>::infinity();

constexpr float notANumber = std::numeric_limits<float>::quiet_NaN();

struct KnownValue {
    VectorStatus (*run)(float* destination, const float* source, int count);
    float number;
    std::uint32_t result;
    VectorStatus status = VectorSuccess;
};

/** Alone and in the middle of ordinary numbers. */
static void Expect(const KnownValue& known) {
    for (const int count : {1, 17}) {
        std::vector<float> numbers(count, 1.5f), results(count);
        numbers[count / 2] = known.number;
        EXPECT_EQ(known.run(results.data(), numbers.data(), count), known.status) << known.number;
        EXPECT_EQ(BitsOf(results[count / 2]), known.result) << results[count / 2] << " for " << known.number;
    }
}

TEST(VectorMath, KnownValues) {
    static const KnownValue values[] = {
        {NVectorSqrtFloat, 4, 0x40000000},
        {NVectorSqrtFloat, -0.0f, 0x80000000},
        {NVectorSqrtFloat, endless, 0x7F800000},
        {NVectorSqrtFloat, notANumber, 0x7FC00000},
        {NVectorSqrtFloat, -1, 0xFFC00000, VectorOutsideDomain},
        {NVectorSqrtFloat, -endless, 0xFFC00000, VectorOutsideDomain},

        {NVectorLnFloat, 1, 0},
        {NVectorLnFloat, 2, 0x3F317218},
        {NVectorLnFloat, 10, 0x40135D8E},
        {NVectorLnFloat, 1e-40f, 0xC2B834F2},
        {NVectorLnFloat, std::bit_cast<float>(0x3F7D0D1B), 0xBC3DD1A9},
        {NVectorLnFloat, std::bit_cast<float>(0x3F7FFF86), 0xB6F4003A},
        {NVectorLnFloat, -0.0f, 0xFF800000, VectorSingularity},
        {NVectorLnFloat, -1e-40f, 0x7FFC0000, VectorOutsideDomain},
        {NVectorLnFloat, endless, 0x7F800000},
        {NVectorLnFloat, -notANumber, 0xFFC00000},

        {NVectorLog10Float, 1, 0},
        {NVectorLog10Float, 0.1f, BitsOf(-1.0f)},
        {NVectorLog10Float, 1000, BitsOf(3.0f)},
        {NVectorLog10Float, 1e10f, BitsOf(10.0f)},
        {NVectorLog10Float, notANumber, 0x7FC00000},
        {NVectorLog10Float, 0, 0xFF800000, VectorSingularity},
        {NVectorLog10Float, -endless, 0xFFC00000, VectorOutsideDomain},

        {Sines<false>, -0.0f, 0x80000000},
        {Sines<false>, 1e-45f, 1},
        {Sines<false>, 1.5707964f, BitsOf(1.0f)},
        {Cosines<false>, 1.5707964f, BitsOf(-4.371139e-08f)},
        {Sines<false>, 10000, BitsOf(-0.30561438f)},
        {Cosines<false>, 3.40282347e38f, BitsOf(0.853021026f)},
        {Sines<false>, notANumber, 0x7FC00000},
        {Sines<false>, endless, 0xFFC00000, VectorOutsideDomain},
        {Cosines<false>, -endless, 0xFFC00000, VectorOutsideDomain},
    };
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        for (const KnownValue& value : values) Expect(value);
    }
}

TEST(VectorMath, KnownLogarithmsOfDoubles) {
    const struct {
        double number, logarithm;
        VectorStatus status = VectorSuccess;
    } values[] = {
        {1, 0},
        {2, 0.6931471805599453},
        {std::numbers::e, 1},
        {std::numeric_limits<double>::max(), 709.782712893384},
        {std::numeric_limits<double>::denorm_min(), -744.4400719213812},
        {-0.0, -HUGE_VAL, VectorSingularity},
        {-1, -std::numeric_limits<double>::quiet_NaN(), VectorOutsideDomain},
        {-HUGE_VAL, -std::numeric_limits<double>::quiet_NaN(), VectorOutsideDomain},
        {HUGE_VAL, HUGE_VAL},
        {notANumber, notANumber},
    };
    for (const auto& [number, logarithm, status] : values) {
        double result;
        std::feclearexcept(FE_ALL_EXCEPT);
        EXPECT_EQ(NVectorLnDouble(&result, &number, 1), status) << number;
        const int flag = status == VectorSingularity ? FE_DIVBYZERO : FE_INVALID;
        EXPECT_TRUE(!status || std::fetestexcept(flag)) << number;
        EXPECT_EQ(BitsOf(result), BitsOf(logarithm)) << result << " for " << number;
    }
}

/** The standard library has other last bits on processors that can multiply and add in one step. */
TEST(VectorMath, LogarithmsOfDoublesHaveTheSameBitsOnEveryMachine) {
    std::mt19937_64 random;
    std::uint64_t sum = 0;
    for (int i = 0; i < 100000; ++i) {
        const double number = std::bit_cast<double>(random() >> 1);
        double logarithm;
        NVectorLnDouble(&logarithm, &number, 1);
        if (std::isfinite(logarithm)) sum = 31 * sum + BitsOf(logarithm);
    }
    EXPECT_EQ(sum, 15228274119628522357u);
}

TEST(VectorMath, KnownRoughValues) {
    static const KnownValue values[] = {
        {NVectorLnFloatFast, 10, 0x40135D9E},
        {NVectorLog10FloatFast, 10, BitsOf(1.0000017f)},
        {NVectorLog10FloatFast, 100, BitsOf(1.9999945f)},
        {Sines<true>, 1, BitsOf(0.8414685f)},
        {Cosines<true>, 1, BitsOf(0.540302f)},
    };
    for (const NVectorLevel level : VectorLevels()) {
        if (level == NVectorLevel::SSE2) continue;  // there the fast ones are exact
        const ScopedVectorLevel scope(level);
        for (const KnownValue& value : values) Expect(value);
    }
}

TEST(VectorMath, PowersOfSpecialNumbers) {
    const float nan = notANumber;
    const struct {
        float base, exponent, power;
        VectorStatus status = VectorSuccess;
    } cases[] = {
        {nan, 0, 1},
        {1, nan, 1},
        {1, endless, 1},
        {-1, -endless, 1},
        {nan, 1, nan},
        {2, nan, nan},
        {0, -endless, endless, VectorOutsideDomain},
        {2, endless, endless},
        {2, -endless, 0},
        {0.5f, endless, 0},
        {0.5f, -endless, endless},
        {-endless, 3, -endless},
        {-endless, -3, -0.0f},
        {endless, -1, 0},
        {-0.0f, 3, -0.0f},
        {-0.0f, -1, -endless, VectorOutsideDomain},
        {0, -2, endless, VectorOutsideDomain},
        {-8, 1 / 3.0f, -nan, VectorOutsideDomain},
        {-2, 3, -8},
        {-2, 0x1p24f, endless},
        {10, 10, 1e10f},
        {10, 39, endless},
        {2, 126, 0x1p126f},
        {2, -149, 0x1p-149f},
        {2, -150, 0},
        {0x1p-140f, 1, 0x1p-140f},
    };
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        for (const auto& [base, exponent, power, status] : cases) {
            float result, withConstant;
            std::feclearexcept(FE_ALL_EXCEPT);
            EXPECT_EQ(NVectorPowFloat(&result, &base, &exponent, 1), status) << base << " ^ " << exponent;
            EXPECT_TRUE(!status || std::fetestexcept(FE_INVALID)) << base << " ^ " << exponent;
            EXPECT_EQ(BitsOf(result), BitsOf(power)) << base << " ^ " << exponent;
            EXPECT_EQ(NVectorPowConstantFloat(&withConstant, &base, 1, exponent), status);
            EXPECT_EQ(BitsOf(withConstant), BitsOf(power)) << base << " ^ " << exponent;
        }
    }
}

TEST(VectorMath, FastOnesAreRoughButOnTheOldestProcessors) {
    const struct {
        VectorStatus (*run)(float* destination, const float* source, int count);
        VectorStatus (*exact)(float* destination, const float* source, int count);
        double absoluteError, relativeError;
    } cases[] = {
        {NVectorLnFloatFast, NVectorLnFloat, 0, 6e-5},
        {NVectorLog10FloatFast, NVectorLog10Float, 1.3e-5, 0},
        {Sines<true>, Sines<false>, 1.4e-5, 0},
        {Cosines<true>, Cosines<false>, 1.4e-5, 0},
    };
    std::vector<float> numbers, exact(5000), rough(5000);
    for (int i = 0; i < 5000; ++i) numbers.push_back((i + 1) / 64.0f);
    for (const NVectorLevel level : VectorLevels())
        for (const auto& fast : cases) {
            const ScopedVectorLevel scope(level);
            fast.exact(exact.data(), numbers.data(), 5000);
            fast.run(rough.data(), numbers.data(), 5000);
            EXPECT_EQ(rough == exact, level == NVectorLevel::SSE2);
            for (int i = 0; i < 5000; ++i)
                ASSERT_NEAR(rough[i], exact[i], fast.absoluteError + fast.relativeError * std::abs(exact[i]));
        }
}

TEST(VectorMath, ReportsTheLastNumberWithoutResult) {
    const float zeroFirst[] = {0, -1, 2}, negativeFirst[] = {-1, 0, 2};
    float results[3];
    EXPECT_EQ(NVectorLnFloat(results, zeroFirst, 3), VectorOutsideDomain);
    EXPECT_EQ(NVectorLnFloat(results, negativeFirst, 3), VectorSingularity);
}

template <class Number> static void ExpectRefusals(const MathOperation<Number>& operation) {
    Number number = 1, result = 7;
    EXPECT_EQ(operation.run(&result, &number, 0), VectorBadLength) << operation.name;
    EXPECT_EQ(operation.run(nullptr, &number, 0), VectorNullPointer) << operation.name;
    EXPECT_EQ(result, 7);
}

TEST(VectorMath, RefusesWithoutWriting) {
    for (const auto& operation : floatOperations) ExpectRefusals(operation);
    for (const auto& operation : doubleOperations) ExpectRefusals(operation);
}
