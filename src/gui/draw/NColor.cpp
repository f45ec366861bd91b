#include "gui/draw/NColor.h"

#include <algorithm>
#include <array>

#include "core/NHex.h"

NColor NColor::FromHSV(NHSV hsv, std::uint8_t alpha) {
    const auto [hue, saturation, value] = hsv;
    const int sector = hue * 6 >> 8;
    const int rise = (hue * 6) & 255;
    const auto dimmed = [value](int by) { return static_cast<std::uint8_t>((255 - by) * (value + 1) >> 8); };
    if (saturation == 0) return FromRGB(value, value, value, alpha);

    const std::uint8_t low = dimmed(saturation);
    const std::uint8_t falling = dimmed((saturation + 1) * rise >> 8);
    const std::uint8_t rising = dimmed((saturation + 1) * (255 - rise) >> 8);
    switch (sector) {
        case 0:
            return FromRGB(value, rising, low, alpha);
        case 1:
            return FromRGB(falling, value, low, alpha);
        case 2:
            return FromRGB(low, value, rising, alpha);
        case 3:
            return FromRGB(low, falling, value, alpha);
        case 4:
            return FromRGB(rising, low, value, alpha);
        default:
            return FromRGB(value, low, falling, alpha);
    }
}

NHSV NColor::ToHSV() const {
    const std::uint8_t highest = std::max({red, green, blue});
    const int range = highest - std::min({red, green, blue});
    if (range == 0) return {0, 0, highest};

    const auto hue = [&](int difference, int start) { return difference * 255 / (6 * range) + start; };
    const int steps = red == highest     ? hue(green - blue, 0)
                      : green == highest ? hue(blue - red, 85)
                                         : hue(red - green, 170);
    return {static_cast<std::uint8_t>(steps), static_cast<std::uint8_t>(range * 255 / highest), highest};
}

NColor NColor::FromString(const NString& text) {
    const bool hasAlpha = text.Length() == 8;
    const auto number = static_cast<std::uint32_t>(text.ToInteger(16));
    const std::uint32_t digits = hasAlpha ? number : number << 8 | 0xFF;
    const auto take = [digits](int shift) { return static_cast<std::uint8_t>(digits >> shift); };
    return FromRGB(take(24), take(16), take(8), take(0));
}

NString NColor::ToString() const { return NHexText(std::array{red, green, blue, alpha}); }
