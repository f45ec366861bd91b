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

    /** Bytes are little-endian. ToBytes fills the whole span and drops the high bytes that do not fit. */
    static NBigInteger FromBytes(NBytes bytes);
    void ToBytes(NWritableBytes bytes) const;

    /** Upper-case hexadecimal, padded to a multiple of eight digits. */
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

    /** The multiplicative inverse, or 0 where the number has none. */
    static NBigInteger ModInverse(const NBigInteger& number, const NBigInteger& modulus);

    /** The Miller-Rabin test. A composite number passes a round with a chance of one in four at most. */
    bool IsProbablePrime(int rounds = 50) const;

    /** A random prime of `digits` times 32 bits. The product of two has exactly twice the bits. */
    static NBigInteger GeneratePrime(std::size_t digits);

private:
    using Digits = std::vector<std::uint32_t>;

    explicit NBigInteger(Digits digits);
    bool IsProbablePrimeTo(const NBigInteger& base) const;
    bool IsBitSet(std::size_t bit) const { return digits_[bit / 32] >> (bit % 32) & 1; }

    Digits digits_;  // base 2^32, little-endian, without leading zeros
};

struct NBigInteger::Division {
    NBigInteger quotient, remainder;
};
