#include <complex>
#include <gtest/gtest.h>

#include "vector/NIIRFilter.h"

using Exact = std::complex<long double>;

template <class T> static T Number(double re, double im) {
    if constexpr (requires { T::re; })
        return static_cast<T>(NComplex<double>{re, im});
    else
        return static_cast<T>(re);
}

template <class T> static Exact ToExact(T value) {
    if constexpr (requires { value.re; })
        return {static_cast<long double>(value.re), static_cast<long double>(value.im)};
    else
        return static_cast<long double>(value);
}

/** Filters with taps of every order, and compares with the sum that defines each output. */
template <class Tap, class Sample> static void ExpectConvolution(double tolerance) {
    for (const std::size_t order : {0, 1, 2, 5}) {
        std::vector<Tap> taps(2 * order + 2);
        Tap *b = taps.data(), *a = b + order + 1;
        for (std::size_t k = 0; k <= order; ++k) {
            b[k] = Number<Tap>(0.5 - 0.1 * k, 0.1 * k);
            a[k] = k == 0 ? Number<Tap>(2, 0.5) : Number<Tap>(0.4 / k, -0.3 / k);
        }
        NIIRFilter<Tap> filter;
        ASSERT_TRUE(filter.SetTaps(taps));

        std::vector<Exact> inputs, outputs;
        for (int i = 0; i < 50; ++i) {
            Sample sample = Number<Sample>(i * 7919 % 20011 - 10000, i * 6421 % 20011 - 10000);
            inputs.push_back(ToExact(sample));
            filter.Process(&sample, &sample, 1);

            Exact sum = ToExact(b[0]) * inputs[i];
            for (std::size_t k = 1; k <= std::min<std::size_t>(order, i); ++k)
                sum += ToExact(b[k]) * inputs[i - k] - ToExact(a[k]) * outputs[i - k];
            outputs.push_back(sum / ToExact(a[0]));
            ASSERT_LE(std::abs(ToExact(sample) - outputs[i]), tolerance)
                << "order " << order << ", output " << i;
        }
    }
}

TEST(NIIRFilter, ConvolvesSamplesOfEveryType) {
    constexpr double rounding = 0.501, roundingOfBothParts = 0.71;
    ExpectConvolution<float, float>(0.01);
    ExpectConvolution<float, std::int16_t>(rounding);
    ExpectConvolution<double, double>(1e-10);
    ExpectConvolution<double, float>(0.001);
    ExpectConvolution<double, std::int16_t>(rounding);
    ExpectConvolution<double, std::int32_t>(rounding);
    ExpectConvolution<NComplex<float>, NComplex<float>>(0.01);
    ExpectConvolution<NComplex<float>, NComplex<std::int16_t>>(roundingOfBothParts);
    ExpectConvolution<NComplex<double>, NComplex<double>>(1e-10);
    ExpectConvolution<NComplex<double>, NComplex<float>>(0.001);
    ExpectConvolution<NComplex<double>, NComplex<std::int16_t>>(roundingOfBothParts);
    ExpectConvolution<NComplex<double>, NComplex<std::int32_t>>(roundingOfBothParts);
}

TEST(NIIRFilter, RoundsToIntegersWithinTheirRange) {
    const struct {
        double output;
        int scale;
        int int16, int32;
    } cases[] = {
        {2.5, 0, 2, 2},
        {-2.5, 0, -2, -2},
        {3.5, 0, 4, 4},
        {7, 1, 4, 4},
        {7, -1, 14, 14},
        {32767.5, 0, 32767, 32768},
        {3e9, 0, 32767, 2147483647},
        {-3e9, 0, -32768, -2147483647 - 1},
        {std::numeric_limits<double>::quiet_NaN(), 0, 32767, 2147483647},
    };
    NIIRFilter<double> filter;
    ASSERT_TRUE(filter.SetTaps(std::vector<double>{1, 1}));
    for (const auto& [output, scale, int16, int32] : cases) {
        std::int16_t narrow;
        std::int32_t wide;
        filter.Process(&narrow, &output, 1, scale);
        filter.Process(&wide, &output, 1, scale);
        EXPECT_EQ(narrow, int16) << output;
        EXPECT_EQ(wide, int32) << output;
    }
}

TEST(NIIRFilter, SurvivesBadTapsAndSamples) {
    NIIRFilter<double> filter;
    ASSERT_TRUE(filter.SetTaps(std::vector<double>{1, 0.5, 1, 0.5}));
    EXPECT_FALSE(filter.SetTaps(std::vector<double>{1, 1, 0, 1}));
    EXPECT_FALSE(filter.SetTaps({}));
    double sample = std::numeric_limits<double>::infinity();
    filter.Process(&sample, &sample, 1);
    sample = 1;
    filter.Process(&sample, &sample, 1);
    EXPECT_EQ(sample, 1);
}
