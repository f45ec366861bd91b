#include <gtest/gtest.h>

#include "core/NHex.h"
#include "streams/NBigInteger.h"
#include "tests/Texts.h"

static NBigInteger Number(std::string_view hexadecimal) {
    NBigInteger number;
    for (const char digit : hexadecimal) number = number * 16 + NHexDigitValue(digit);
    return number;
}

TEST(NBigInteger, GivesThePowersOfPython) {
    const struct {
        std::string_view base, exponent, modulus, power;
    } cases[] = {
        {"12BD4ACEFAECBD389BE4BCFC49B64A0872E6CC3ABABCED2057EE05CDE00902C7",
         "EEEACBE226E875555790F82EC1D3FCFF2A3AF4D46B0A18E8830E07BC1E398F10",
         "8EDE0D7AC3BAEA9E13DEEF86AB1031D0F646E1F40A097C976BF46C697D2CAF82",
         "84A9AD83C07A96ACF01B4D762A08B465A3BC5C7BD05F70A7CDDB8DB91DC334E1"},
        {"7F298289FCD59A54A7BB1FEE08F571242425051C1CCD17F9ACAE01F5057CA02135E92B1D3F2", "CC011CDD9474031B",
         "2C9C565795E8229451ABD81F1D69ED617F5E837D70820FE119A72D174C9DF6A",
         "27D781D3E712E3B507E1AC232F28F8E5EB0B98D3852E852A813470FE960D006"},
        {"5", "0", "7", "1"},
        {"12", "1", "5", "3"},
    };
    for (const auto& [base, exponent, modulus, power] : cases)
        EXPECT_EQ(NBigInteger::ModExp(Number(base), Number(exponent), Number(modulus)), Number(power))
            << base;
}

TEST(NBigInteger, DividesWhereQuotientDigitsAreHardToGuess) {
    const std::uint32_t digits[] = {0, 1, 0x7FFFFFFF, 0x80000000, 0xFFFFFFFF};
    std::vector<NBigInteger> numbers = {0};
    for (int place = 0; place < 3; ++place) {
        std::vector<NBigInteger> longer;
        for (const NBigInteger& number : numbers)
            for (const std::uint32_t digit : digits) longer.push_back(number * 0xFFFFFFFF + number + digit);
        numbers = longer;
    }
    for (const NBigInteger& dividend : numbers)
        for (const NBigInteger& divisor : numbers) {
            if (divisor == 0) continue;
            const auto [quotient, remainder] = dividend.Divide(divisor);
            ASSERT_LT(remainder, divisor);
            ASSERT_EQ(quotient * divisor + remainder, dividend);
        }
}

TEST(NBigInteger, FindsInverses) {
    const struct {
        std::string_view number, modulus, inverse;
    } cases[] = {
        {"3", "B", "4"},
        {"6", "9", "0"},
        {"2A96FB1A14A0F9E77F1B103CDF1582B0EAB477D2", "FC3947249FC2D0A17B8F2AB53451D013",
         "8D442A148BC59DC6C0DF8FD8A93F2B5A"},
    };
    for (const auto& [number, modulus, inverse] : cases)
        EXPECT_EQ(NBigInteger::ModInverse(Number(number), Number(modulus)), Number(inverse)) << number;
}

TEST(NBigInteger, TellsPrimes) {
    for (const auto prime :
         {"2", "6B", "6D", "10001", "1FFFFFFFFFFFFFFF", "7FFFFFFFFFFFFFFFFFFFFFFFFFFFFFFF"})
        EXPECT_TRUE(Number(prime).IsProbablePrime()) << prime;
    for (const auto other : {"0", "1", "4", "2CB9", "BFA17CC7", "100000001", "FFFFFFFE00000001"})
        EXPECT_FALSE(Number(other).IsProbablePrime()) << other;
}

TEST(NBigInteger, RefusesWhatIsNoWholeNumber) {
    EXPECT_EQ(MessageOf([] { NBigInteger(5).Divide(0); }), "A big integer cannot be divided by zero.");
    EXPECT_EQ(MessageOf([] { NBigInteger(5) - 6; }), "A big integer cannot be below zero.");
}
