#pragma once

#include <compare>
#include <vector>

#include "core/NString.h"
#include "streams/NBytes.h"

/** A whole number of any size, zero or above. */
class NBigInteger {
public:
    struct Division;

    NBigInteger(std::uint32_t value = 0);

    /** The lowest byte comes first. ToBytes fills all that it is given, and leaves out what is too high. */
    static NBigInteger FromBytes(NBytes bytes);
    void ToBytes(NWritableBytes bytes) const;

    /** Eight hexadecimal digits for each 32 bits. */
    NString ToHexText() const;

    bool operator==(const NBigInteger& other) const = default;
    std::strong_ordering operator<=>(const NBigInteger& other) const;

    friend NBigInteger operator+(const NBigInteger& a, const NBigInteger& b);
    friend NBigInteger operator-(const NBigInteger& a, const NBigInteger& b);
    friend NBigInteger operator*(const NBigInteger& a, const NBigInteger& b);
    friend NBigInteger operator%(const NBigInteger& a, const NBigInteger& b);
    Division Divide(const NBigInteger& divisor) const;

    static NBigInteger ModExp(const NBigInteger& base, const NBigInteger& exponent,
                              const NBigInteger& modulus);

    /** What gives 1 when it is multiplied with the number, or 0 where nothing does. */
    static NBigInteger ModInverse(const NBigInteger& number, const NBigInteger& modulus);

    /** Each round finds out at least three in four of the numbers that are no primes. */
    bool IsProbablePrime(int rounds = 50) const;

    /** A random prime of so many times 32 bits. The product of two such has exactly twice the bits. */
    static NBigInteger GeneratePrime(std::size_t digits);

private:
    using Digits = std::vector<std::uint32_t>;

    explicit NBigInteger(Digits digits);
    bool IsProbablePrimeTo(const NBigInteger& base) const;
    bool IsBitSet(std::size_t bit) const { return digits_[bit / 32] >> (bit % 32) & 1; }

    Digits digits_;  // the lowest first, the highest is not zero
};

struct NBigInteger::Division {
    NBigInteger quotient, remainder;
};
