#pragma once

#include <cmath>

/** To the nearest whole number. Halves go up, below zero too. */
inline double NRound(double value) {
    const double below = std::floor(value);
    return value - below >= 0.5 ? below + 1 : below;
}
