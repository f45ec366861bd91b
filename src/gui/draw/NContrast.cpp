#include "gui/draw/NContrast.h"

#include <algorithm>
#include <cmath>

/** The light that a channel of an sRGB colour gives, from 0 to 1. */
static double GetLight(std::uint8_t channel) {
    const double share = channel / 255.0;
    return share <= 0.04045 ? share / 12.92 : std::pow((share + 0.055) / 1.055, 2.4);
}

static double GetLuminance(NColor color) {
    return 0.2126 * GetLight(color.red) + 0.7152 * GetLight(color.green) + 0.0722 * GetLight(color.blue);
}

double NContrast(NColor a, NColor b) {
    constexpr double glare = 0.05;  // that a screen gives back, even where it is black
    const auto [dark, light] = std::minmax({GetLuminance(a), GetLuminance(b)});
    return (light + glare) / (dark + glare);
}
