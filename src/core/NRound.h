#pragma once

#include <cmath>
#include <concepts>

/** To the nearest whole number. Halves go up, below zero too. */
template <std::floating_point Float> Float NRound(Float value) {
    const Float below = std::floor(value);
    return value - below >= Float(0.5) ? below + 1 : below;
}
