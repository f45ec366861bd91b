#pragma once

#include <chrono>
#include <cstdlib>
#include <gtest/gtest.h>
#include <random>
#include <string>
#include <vector>

#include "core/NException.h"

/** Damages a text in one place. */
inline void Damage(std::string& text, std::minstd_rand& random) {
    const std::size_t place = random() % (text.size() + 1);
    const std::size_t length = random() % 8;
    switch (random() % 4) {
        case 0:
            text.insert(place, 1, static_cast<char>(random()));
            break;
        case 1:
            text.insert(place, text.substr(random() % (text.size() + 1), length));
            break;
        case 2:
            text.erase(place, length);
            break;
        default:
            if (place < text.size()) text[place] ^= static_cast<char>(1 << random() % 8);
    }
}

/**
 * Hands damaged copies of some inputs to a piece of code, which may refuse them with an NException: the
 * sanitizers tell whether it does worse. Takes a moment, or FUZZ_SECONDS, and is the same each time.
 */
template <class Body> void Fuzz(const std::vector<std::string>& inputs, Body body) {
    using Clock = std::chrono::steady_clock;
    const char* seconds = std::getenv("FUZZ_SECONDS");
    const auto end = Clock::now() + std::chrono::milliseconds(seconds ? 1000 * std::atoi(seconds) : 50);
    std::minstd_rand random;
    while (Clock::now() < end && !testing::Test::HasFailure()) {
        std::string input = inputs[random() % inputs.size()];
        for (auto times = random() % 8; times > 0; --times) Damage(input, random);
        try {
            body(input);
        } catch (const NException&) {
        }
    }
}
