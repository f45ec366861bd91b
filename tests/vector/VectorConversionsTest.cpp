#include <gtest/gtest.h>
#include <vector>

#include "tests/vector/FramedArray.h"
#include "tests/vector/VectorLevels.h"
#include "vector/VectorConversions.h"

template <class T> static void ExpectExactFloats(VectorStatus (*convert)(float*, const T*, int)) {
    for (const NVectorLevel level : VectorLevels())
        for (int offset = 0; offset < 16; ++offset)
            for (int count = 1; count <= 70; ++count) {
                const ScopedVectorLevel scope(level);
                std::vector<T> integers;
                for (int i = 0; i < count; ++i) integers.push_back(i * 5003 - 32768);
                FramedArray<T> source(15 - offset, integers);
                FramedArray<float> floats(offset, std::vector<float>(count));
                ASSERT_EQ(convert(floats.Data(), source.Data(), count), VectorSuccess);
                ASSERT_EQ(floats.Values(), std::vector<float>(integers.begin(), integers.end()));
                ASSERT_TRUE(floats.IsFrameWhole());
            }
    T integer = 1;
    float untouched = 7;
    EXPECT_EQ(convert(&untouched, nullptr, 0), VectorNullPointer);
    EXPECT_EQ(convert(&untouched, &integer, 0), VectorBadLength);
    EXPECT_EQ(untouched, 7);
}

TEST(VectorConversions, IntegersBecomeFloatsAtAnyAddress) {
    ExpectExactFloats(NVectorConvertInt16ToFloat);
    ExpectExactFloats(NVectorConvertInt32ToFloat);
}

TEST(VectorConversions, LargeIntegersBecomeTheNearestFloatInPlace) {
    std::int32_t data[] = {16777217, 16777219, 2147483647, INT32_MIN};
    NVectorConvertInt32ToFloat(reinterpret_cast<float*>(data), data, 4);
    EXPECT_EQ(std::bit_cast<float>(data[0]), 16777216);
    EXPECT_EQ(std::bit_cast<float>(data[1]), 16777220);
    EXPECT_EQ(std::bit_cast<float>(data[2]), 2147483648);
    EXPECT_EQ(std::bit_cast<float>(data[3]), -2147483648);
}

template <class To, class From>
static To Convert(From x, NRounding rounding = NRounding::ToNearest, int scale = 0) {
    To result;
    EXPECT_EQ(NVectorConvert(&result, &x, 1, rounding, scale), VectorSuccess);
    return result;
}

TEST(VectorConversions, NumbersBecomeIntegersWithinTheirRange) {
    constexpr auto truncate = NRounding::TowardZero, round = NRounding::ToNearest;
    EXPECT_EQ(Convert<std::int32_t>(2.5f), 2);
    EXPECT_EQ(Convert<std::int32_t>(3.5f), 4);
    EXPECT_EQ(Convert<std::int32_t>(-2.9f, truncate), -2);
    EXPECT_EQ(Convert<std::int8_t>(127.6f), 127);
    EXPECT_EQ(Convert<std::uint8_t>(-0.6f), 0);
    EXPECT_EQ(Convert<std::uint16_t>(3e9f), 65535);
    EXPECT_EQ(Convert<std::int32_t>(3e9f), INT32_MAX);
    EXPECT_EQ(Convert<std::int32_t>(-2147483648.7, truncate), INT32_MIN);
    EXPECT_EQ(Convert<std::int32_t>(NAN), 0);
    EXPECT_EQ(Convert<std::int32_t>(3.0f, round, 1), 2);
    EXPECT_EQ(Convert<std::int32_t>(3.0f, round, -2), 12);
}

static std::uint16_t HalfBits(float x, NRounding rounding = NRounding::ToNearest) {
    return std::bit_cast<std::uint16_t>(Convert<NHalf>(x, rounding));
}

TEST(VectorConversions, HalvesAreRoundedOrCut) {
    constexpr auto truncate = NRounding::TowardZero;
    EXPECT_EQ(HalfBits(65520), 0x7C00);
    EXPECT_EQ(HalfBits(65520, truncate), 0x7BFF);
    EXPECT_EQ(HalfBits(1.00146484375f), 0x3C02);
    EXPECT_EQ(HalfBits(1.00146484375f, truncate), 0x3C01);
    EXPECT_EQ(HalfBits(-5.96e-8f), 0x8001);
    EXPECT_EQ(HalfBits(-5.96e-8f, truncate), 0x8000);
    EXPECT_EQ(HalfBits(INFINITY, truncate), 0x7C00);
    EXPECT_EQ(HalfBits(-NAN), 0xFFFF);
    EXPECT_EQ(HalfBits(NAN, truncate), 0x7E00);
    EXPECT_EQ(Convert<std::int16_t>(std::bit_cast<NHalf>(std::uint16_t{0x7C00}), truncate, 2000), 32767);
}

TEST(VectorConversions, HalvesSurviveTheWayThroughFloats) {
    for (int bits = 0; bits < 0x10000; ++bits) {
        const auto half = std::bit_cast<NHalf>(static_cast<std::uint16_t>(bits));
        const float value = Convert<float>(half);
        if (std::isnan(value)) continue;
        ASSERT_EQ(HalfBits(value), bits);
        ASSERT_EQ(HalfBits(value, NRounding::TowardZero), bits);
    }
}
