#include "dsp/NLevelMapping.h"

#include <algorithm>
#include <cmath>

/** From 0 at the lowest level to 1 at full scale. */
static double MapDecibels(double magnitude, double lowestLevel) {
    return std::max(1 - 20 * std::log10(magnitude) / lowestLevel, 0.0);
}

double NMapLevel(double sample, NLevelMapping mapping) {
    switch (mapping) {
        case NLevelMapping::Sample:
            return sample;
        case NLevelMapping::Magnitude:
            return std::abs(sample);
        case NLevelMapping::Square:
            return sample * sample;
        case NLevelMapping::Decibels90:
            return MapDecibels(std::abs(sample), -90);
        case NLevelMapping::Decibels120:
            return MapDecibels(std::abs(sample), -120);
    }
    return sample;
}
