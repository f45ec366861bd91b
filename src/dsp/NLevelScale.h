#pragma once

#include <cmath>

/** How a number expresses a level. The logarithms are natural ones. */
enum class NLevelScale { Amplitude, SquareRoot, Power, Logarithm };

inline double NToScale(double amplitude, NLevelScale scale) {
    switch (scale) {
        case NLevelScale::Amplitude:
            break;
        case NLevelScale::SquareRoot:
            return std::sqrt(amplitude);
        case NLevelScale::Power:
            return amplitude * amplitude;
        case NLevelScale::Logarithm:
            return std::log(amplitude);
    }
    return amplitude;
}

inline double NFromScale(double level, NLevelScale scale) {
    switch (scale) {
        case NLevelScale::Amplitude:
            break;
        case NLevelScale::SquareRoot:
            return level * level;
        case NLevelScale::Power:
            return std::sqrt(level);
        case NLevelScale::Logarithm:
            return std::exp(level);
    }
    return level;
}

/** Puts levels from one scale on another. */
void NChangeScale(float* levels, int count, NLevelScale from, NLevelScale to);
