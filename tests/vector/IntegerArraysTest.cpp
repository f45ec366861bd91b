#include <cstdint>
#include <gtest/gtest.h>

#include "tests/vector/HostFloatEnvironments.h"
#include "vector/IntegerArrays.h"

template <class T> static int Square(T x, int scale) {
    T result;
    EXPECT_EQ(NVectorSquareScaled<T>(&result, &x, 1, scale), VectorSuccess);
    return result;
}

TEST(IntegerArrays, SquaresAreRoundedAndStayInRange) {
    EXPECT_EQ(Square<std::uint8_t>(11, 4), 8);
    EXPECT_EQ(Square<std::uint8_t>(221, 15), 1);
    EXPECT_EQ(Square<std::uint8_t>(222, 15), 2);
    EXPECT_EQ(Square<std::uint8_t>(1, -8), 255);
    EXPECT_EQ(Square<std::int16_t>(-32768, 15), 32767);
    EXPECT_EQ(Square<std::int16_t>(3, 1), 4);
    EXPECT_EQ(Square<std::uint16_t>(46340, 32), 0);
    EXPECT_EQ(Square<std::uint16_t>(46341, 32), 1);

    using Complex = NComplex<std::int16_t>;
    Complex values[] = {{3, 1}, {-32768, -32768}, {0, 1}};
    NVectorSquareScaled<std::int16_t>(values, values, 1, 3);
    NVectorSquareScaled<std::int16_t>(values + 1, values + 1, 1, 0);
    NVectorSquareScaled<std::int16_t>(values + 2, values + 2, 1, -17);
    EXPECT_EQ(values[0], (Complex{1, 1}));
    EXPECT_EQ(values[1], (Complex{0, 32767}));
    EXPECT_EQ(values[2], (Complex{-32768, 0}));
}

template <class T> static int Length(T re, T im, int scale) {
    const NComplex<T> z = {re, im};
    T together, apart;
    EXPECT_EQ(NVectorMagnitudeScaled(&together, &z, 1, scale), VectorSuccess);
    EXPECT_EQ(NVectorMagnitudeScaled(&apart, &re, &im, 1, scale), VectorSuccess);
    EXPECT_EQ(together, apart);
    return together;
}

TEST(IntegerArrays, MagnitudesAreRoundedAndStayInRange) {
    const ScopedHostFloats host(0x6000);
    EXPECT_EQ(Length<std::int16_t>(3, 4, 1), 2);
    EXPECT_EQ(Length<std::int16_t>(3, 4, -13), 32767);
    EXPECT_EQ(Length<std::int16_t>(7, 0, 1), 4);
    EXPECT_EQ(Length<std::int16_t>(-32768, -32768, 1), 23170);
    EXPECT_EQ(Length<std::int32_t>(INT32_MIN, 0, 0), INT32_MAX);
    EXPECT_EQ(Length<std::int32_t>(INT32_MAX, INT32_MAX, 1), 1518500249);
}

TEST(IntegerArrays, DotProductsAreRoundedAndStayInRange) {
    const std::int16_t a[] = {3, 4};
    const NComplex<std::int32_t> b[] = {{1, INT32_MAX}, {1, INT32_MAX}};
    NComplex<std::int32_t> result;
    EXPECT_EQ(NVectorDotProductScaled<std::int32_t>(&result, a, b, 2, 0.5), VectorSuccess);
    EXPECT_EQ(result, (NComplex<std::int32_t>{4, INT32_MAX}));
}
