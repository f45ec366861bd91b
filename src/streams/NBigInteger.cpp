#include "streams/NBigInteger.h"

#include <algorithm>
#include <bit>
#include <functional>
#include <random>
#include <ranges>
#include <span>

#include "core/NException.h"

namespace {

enum class Sign : std::uint32_t { Plus = 0, Minus = ~0u };

/**
 * Adds a multiple of a number to a sum that has room for it, or subtracts it: a - b is ~(~a + b). Returns
 * the carry.
 */
std::uint32_t AddMultiple(std::span<std::uint32_t> sum, std::span<const std::uint32_t> number,
                          std::uint32_t factor, Sign sign = Sign::Plus) {
    const auto flip = static_cast<std::uint32_t>(sign);
    std::uint64_t carry = 0;
    const auto add = [&](std::uint32_t& digit, std::uint64_t product) {
        carry += product + (digit ^ flip);
        digit = static_cast<std::uint32_t>(carry) ^ flip;
        carry >>= 32;
    };
    for (std::size_t index = 0; index < number.size(); ++index)
        add(sum[index], std::uint64_t{factor} * number[index]);
    for (std::size_t index = number.size(); carry != 0 && index < sum.size(); ++index) add(sum[index], 0);
    return static_cast<std::uint32_t>(carry);
}

/** One step of a long division: leaves the remainder and returns the next digit of the quotient. */
std::uint32_t DivideStep(std::span<std::uint32_t> rest, std::span<const std::uint32_t> divisor) {
    const std::uint64_t top = std::uint64_t{rest[divisor.size()]} << 32 | rest[divisor.size() - 1];
    std::uint64_t times = std::min<std::uint64_t>(top / divisor.back(), 0xFFFFFFFF);  // at most two too large
    bool isBelowZero = AddMultiple(rest, divisor, static_cast<std::uint32_t>(times), Sign::Minus) != 0;
    for (; isBelowZero; --times) isBelowZero = AddMultiple(rest, divisor, 1) == 0;
    return static_cast<std::uint32_t>(times);
}

}  // namespace

NBigInteger::NBigInteger(std::uint32_t value) : NBigInteger(Digits{value}) {}

NBigInteger::NBigInteger(Digits digits) : digits_(std::move(digits)) {
    while (!digits_.empty() && digits_.back() == 0) digits_.pop_back();
}

NBigInteger NBigInteger::FromBytes(NBytes bytes) {
    Digits digits((bytes.size() + 3) / 4);
    std::ranges::copy(bytes, reinterpret_cast<std::uint8_t*>(digits.data()));
    return NBigInteger(std::move(digits));
}

void NBigInteger::ToBytes(NWritableBytes bytes) const {
    const NBytes own(reinterpret_cast<const std::uint8_t*>(digits_.data()), 4 * digits_.size());
    const std::size_t count = std::min(own.size(), bytes.size());
    std::ranges::copy(own.first(count), bytes.begin());
    std::ranges::fill(bytes.subspan(count), 0);
}

NString NBigInteger::ToHexText() const {
    if (digits_.empty()) return "00000000";
    NString text;
    for (const std::uint32_t digit : digits_ | std::views::reverse)
        text += NString::FromUnsigned(digit, 16, 8, '0');
    return text;
}

std::strong_ordering NBigInteger::operator<=>(const NBigInteger& other) const {
    if (digits_.size() != other.digits_.size()) return digits_.size() <=> other.digits_.size();
    return std::lexicographical_compare_three_way(digits_.rbegin(), digits_.rend(), other.digits_.rbegin(),
                                                  other.digits_.rend());
}

NBigInteger operator+(const NBigInteger& a, const NBigInteger& b) {
    NBigInteger::Digits sum = a.digits_;
    sum.resize(std::max(a.digits_.size(), b.digits_.size()) + 1);
    AddMultiple(sum, b.digits_, 1);
    return NBigInteger(std::move(sum));
}

NBigInteger operator-(const NBigInteger& a, const NBigInteger& b) {
    if (a < b) throw NException("A big integer cannot be below zero.");
    NBigInteger::Digits difference = a.digits_;
    AddMultiple(difference, b.digits_, 1, Sign::Minus);
    return NBigInteger(std::move(difference));
}

NBigInteger operator*(const NBigInteger& a, const NBigInteger& b) {
    NBigInteger::Digits product(a.digits_.size() + b.digits_.size());
    for (std::size_t place = 0; place < a.digits_.size(); ++place)
        AddMultiple(std::span(product).subspan(place), b.digits_, a.digits_[place]);
    return NBigInteger(std::move(product));
}

NBigInteger operator%(const NBigInteger& a, const NBigInteger& b) { return a.Divide(b).remainder; }

NBigInteger::Division NBigInteger::Divide(const NBigInteger& divisor) const {
    if (divisor == 0) throw NException("A big integer cannot be divided by zero.");
    if (*this < divisor) return {0, *this};

    // With the top bit of the divisor set, its top digit gives a good estimate of each digit of the quotient.
    const int shift = std::countl_zero(divisor.digits_.back());
    Digits by(divisor.digits_.size()), rest(digits_.size() + 1), quotient(rest.size() - by.size());
    AddMultiple(by, divisor.digits_, 1u << shift);
    AddMultiple(rest, digits_, 1u << shift);

    for (std::size_t place = quotient.size(); place-- > 0;)
        quotient[place] = DivideStep(std::span(rest).subspan(place, by.size() + 1), by);
    for (std::size_t place = 0; place < by.size(); ++place) {
        const std::uint64_t pair = std::uint64_t{rest[place + 1]} << 32 | rest[place];
        rest[place] = static_cast<std::uint32_t>(pair >> shift);
    }
    return {NBigInteger(std::move(quotient)), NBigInteger(std::move(rest))};
}

NBigInteger NBigInteger::ModExp(const NBigInteger& base, const NBigInteger& exponent,
                                const NBigInteger& modulus) {
    NBigInteger power = NBigInteger(1) % modulus;
    for (std::size_t bit = 32 * exponent.digits_.size(); bit-- > 0;) {
        power = power * power % modulus;
        if (exponent.IsBitSet(bit)) power = power * base % modulus;
    }
    return power;
}

NBigInteger NBigInteger::ModInverse(const NBigInteger& number, const NBigInteger& modulus) {
    // The extended Euclidean algorithm. Each remainder is factor * number mod modulus; signs alternate.
    NBigInteger remainder = modulus, factor = 0;
    NBigInteger nextRemainder = number % modulus, nextFactor = 1;
    bool isFactorNegative = true;
    while (nextRemainder != 0) {
        Division division = remainder.Divide(nextRemainder);
        remainder = std::exchange(nextRemainder, std::move(division.remainder));
        factor = std::exchange(nextFactor, factor + division.quotient * nextFactor);
        isFactorNegative = !isFactorNegative;
    }
    if (remainder != 1) return 0;
    return isFactorNegative ? modulus - factor : factor;
}

bool NBigInteger::IsProbablePrime(int rounds) const {
    if (*this == 1) return false;
    for (const int prime : {2,  3,  5,  7,  11, 13, 17, 19, 23, 29, 31, 37,  41,  43,
                            47, 53, 59, 61, 67, 71, 73, 79, 83, 89, 97, 101, 103, 107})
        if (*this % prime == 0) return *this == prime;

    std::random_device source;
    for (; rounds > 0; --rounds)
        if (!IsProbablePrimeTo(NBigInteger(source()) % (*this - 3) + 2)) return false;
    return true;
}

bool NBigInteger::IsProbablePrimeTo(const NBigInteger& base) const {
    const NBigInteger last = *this - 1;
    NBigInteger exponent = last;
    int squarings = -1;
    for (; !exponent.IsBitSet(0); ++squarings) exponent = exponent.Divide(2).quotient;

    NBigInteger power = ModExp(base, exponent, *this);
    if (power == 1) return true;
    for (; power != last && squarings > 0; --squarings) power = power * power % *this;
    return power == last;
}

NBigInteger NBigInteger::GeneratePrime(std::size_t digits) {
    if (digits == 0) throw NException("The big integer has not been initialized.");
    std::random_device source;
    Digits candidate(digits);
    while (true) {
        std::ranges::generate(candidate, std::ref(source));
        candidate.front() |= 1;
        candidate.back() |= 0xC0000000;
        if (NBigInteger prime(candidate); prime.IsProbablePrime()) return prime;
    }
}
