#include <gmock/gmock.h>

#include "tests/vector/ElementwiseOperation.h"
#include "vector/FloatRoutines.h"
#include "vector/PolynomialRamps.h"

using testing::ElementsAre;

template <auto Routine, class... Arguments> static VectorStatus Run(Arguments... arguments) {
    Routine(arguments...);
    return VectorSuccess;
}

static const ElementwiseOperation<float> operations[] = {
    {"*= 2", -14, [](auto data, auto, auto, int n) { return Run<NScaleFloats>(data, n, 2); }},
    {"between -4 and 6", -4, [](auto data, auto, auto, int n) { return Run<NClampFloats>(data, n, -4, 6); }},
    {"a * 2", -6, [](auto to, auto a, auto, int n) { return Run<NCopyScaledFloats>(to, a, n, 2); }},
    {"+= a * 2", -13, [](auto data, auto a, auto, int n) { return Run<NAddScaledFloats>(data, a, n, 2); }},
    {"a * b", -15, [](auto to, auto a, auto b, int n) { return Run<NMultiplyFloats>(to, a, b, n); }},
    {"a * b * 2", -30,
     [](auto to, auto a, auto b, int n) { return Run<NMultiplyScaledFloats>(to, a, b, n, 2); }},
    {"+= a * b * 2", -37,
     [](auto to, auto a, auto b, int n) { return Run<NAddScaledProductFloats>(to, a, b, n, 2); }},
    {"a * 2 + b * 4", 14, [](auto to, auto a, auto b, int n) { return Run<NMixFloats>(to, a, b, n, 2, 4); }},
};

TEST(FloatRoutines, TreatEachElementAlone) {
    for (const auto& operation : operations) {
        SCOPED_TRACE(operation.name);
        EXPECT_EQ(RunAlone<float>(operation, -3, 5, -7), operation.result);
        ExpectSameEverywhere(operation);
    }
}

TEST(FloatRoutines, SumsAndPeaks) {
    for (int count = 0; count < 40; ++count) {
        const std::vector<float> ones(count, 1);
        EXPECT_EQ(NSumFloats(ones.data(), count), count);
    }
    const float samples[] = {1, -5, 3};
    EXPECT_EQ(NMaxAbsFloats(samples, 3), 5);
    EXPECT_EQ(NMaxAbsFloats(samples, 0), 0);
    const float spoilt[] = {NAN, -5, 3};
    EXPECT_EQ(NMaxAbsFloats(spoilt, 3), 5);
}

TEST(FloatRoutines, BalanceMovesChannelsInPlace) {
    const struct {
        float balance, a, b;
    } cases[] = {{0, 20, 40}, {-1, 60, 0}, {-0.25, 30, 30}, {0.5, 10, 50}};
    for (const auto& [balance, expectedA, expectedB] : cases) {
        std::vector<float> a(11, 10), b(11, 20), halves(11, 0.5);
        NBalanceStereoFloats(a.data(), b.data(), a.data(), b.data(), 11, 2, balance);
        EXPECT_EQ(a, std::vector<float>(11, expectedA));
        EXPECT_EQ(b, std::vector<float>(11, expectedB));

        float x = 10, y = 20;
        NBalanceStereoFloatsWithGains(&x, &y, &x, &y, halves.data(), 1, 2, balance);
        EXPECT_EQ(x, expectedA / 2);
        EXPECT_EQ(y, expectedB / 2);
    }
}

TEST(FloatRoutines, GainRampAndNormalizing) {
    std::vector<float> data(4, 2);
    NApplyGainRampFloats(data.data(), data.data(), 4, 1, 0.5);
    EXPECT_THAT(data, ElementsAre(2, 3, 4, 5));
    data[0] = 1;
    NNormalizeFloats(data.data(), data.data(), 4);
    EXPECT_THAT(data, ElementsAre(0, 0.5, 0.75, 1));

    const std::vector<float> equal(4, 3);
    NNormalizeFloats(data.data(), equal.data(), 4);
    EXPECT_THAT(data, ElementsAre(0, 0.5, 0.75, 1));
}

TEST(FloatRoutines, LinearResampling) {
    const float source[] = {1, 3, 9};
    std::vector<float> result(5);
    NResampleLinearFloats(result.data(), 5, source, 3);
    EXPECT_THAT(result, ElementsAre(1, 2, 3, 6, 9));
    NResampleLinearFloats(result.data(), 3, source, 3);
    EXPECT_THAT(result, ElementsAre(1, 3, 9, 6, 9));
    NResampleLinearFloats(result.data(), 5, source, 1);
    EXPECT_THAT(result, ElementsAre(1, 1, 1, 1, 1));

    const float infinite[] = {1, INFINITY, 3};
    NResampleLinearFloats(result.data(), 3, infinite, 3);
    EXPECT_THAT(result, ElementsAre(1, INFINITY, 3, 1, 1));
}

TEST(FloatRoutines, CubicResamplingFollowsACurve) {
    std::vector<float> squares;
    std::vector<std::int16_t> ramp;
    for (int i = -1; i < 10; ++i) {
        squares.push_back(i * i);
        ramp.push_back(i * 1000);
    }
    float result[3];
    NResampleCubicFloats(result, 3, &squares[1], 7, 2.5, 2.25);  // exact for polynomials of the second degree
    EXPECT_THAT(result, ElementsAre(6.25, 4.75 * 4.75, 49));
    NResampleCubicInt16(result, 3, &ramp[1], 7, 3, 1);
    constexpr float unit = 1 / 32768.0f;
    EXPECT_THAT(result, ElementsAre(3000 * unit, 4000 * unit, 5000 * unit));
}

TEST(PolynomialRamps, FollowTheirPolynomials) {
    const double c[] = {2, 3, 5, 7, 11}, root[] = {1, 4, 3, 0.5};
    double doubles[2];
    float floats[2];
    NQuadraticRamp(doubles, 2, 1, 2, c);
    EXPECT_THAT(doubles, ElementsAre(10, 32));
    NCubicRamp(floats, 2, 1, 2, c);
    EXPECT_THAT(floats, ElementsAre(17, 103));
    NQuarticRamp(doubles, 2, 1, 2, c);
    EXPECT_THAT(doubles, ElementsAre(28, 320));
    NSqrtQuadraticRamp(floats, 2, 4, -8, c, root);
    EXPECT_THAT(floats, ElementsAre(32, 10));
}
