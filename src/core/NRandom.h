#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>

/** The next state of the linear congruential generator behind all random values of the library. */
template <std::unsigned_integral State> constexpr State NNextRandom(State state) {
    return state * 214013 + 2531011;
}

/** Random numbers that all threads may draw. */
class NRandom {
public:
    explicit NRandom(std::uint32_t seed) : state_(seed) {}

    /** 0 to 65535. */
    int Draw();
    /** 0 to 1, with both ends. */
    double DrawFraction() { return (Draw() & 0x7FFF) / 32767.0; }
    /** From just above -1 up to 1. */
    double DrawSigned() { return ((Draw() & 0x7FFF) - 16383) / 16384.0; }

private:
    std::atomic<std::uint32_t> state_;
};

/** The random numbers that all parts of the library share. */
NRandom& NRandomState();

/** A seed for a signal generator, unlike those before it. */
std::uint64_t NNextGeneratorSeed();
