#pragma once

#include <cstdint>

class NString;

/** Hue, saturation and brightness. Hues go round a circle of 256 steps from red over green and blue. */
struct NHSV {
    std::uint8_t hue = 0;
    std::uint8_t saturation = 0;
    std::uint8_t value = 0;
};

/** A colour and how much it covers, as pixels hold it. Alpha does not darken the channels. */
struct alignas(4) NColor {
    std::uint8_t blue = 0;
    std::uint8_t green = 0;
    std::uint8_t red = 0;
    std::uint8_t alpha = 0;

    static constexpr NColor FromRGB(std::uint8_t red, std::uint8_t green, std::uint8_t blue,
                                    std::uint8_t alpha = 255) {
        return {blue, green, red, alpha};
    }
    static NColor FromHSV(NHSV hsv, std::uint8_t alpha = 255);
    NHSV ToHSV() const;

    /** Reads hexadecimal digits: two each for red, green, blue and, if there are eight, alpha. */
    static NColor FromString(const NString& text);
    /** Eight hexadecimal digits: red, green, blue and alpha. */
    NString ToString() const;

    /** A colour between two, alpha included. The share is out of 255. */
    static constexpr NColor Mix(NColor a, NColor b, int shareOfB) {
        const auto mix = [shareOfB](int from, int to) {
            return static_cast<std::uint8_t>((from * (255 - shareOfB) + to * shareOfB) >> 8);
        };
        return {mix(a.blue, b.blue), mix(a.green, b.green), mix(a.red, b.red), mix(a.alpha, b.alpha)};
    }

    constexpr bool operator==(const NColor&) const = default;

    constexpr NColor WithAlpha(std::uint8_t newAlpha) const { return {blue, green, red, newAlpha}; }
    /** Covers less: an opacity of 255 leaves it as it is. */
    constexpr NColor Faded(int opacity) const {
        return WithAlpha(static_cast<std::uint8_t>((alpha + 1) * opacity >> 8));
    }
    constexpr NColor Inverted() const { return FromRGB(255 - red, 255 - green, 255 - blue, alpha); }
};
static_assert(sizeof(NColor) == 4);
