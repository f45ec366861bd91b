#include "gui/draw/raster/NRasterOps.h"

#include <algorithm>

#include "gui/draw/raster/NAlphablend.h"
#include "gui/draw/raster/RunPixelLoop.h"

namespace {

// Shifts stand for divisions by 255 throughout, so full strength falls short of a colour by one.

int Scale(int value, int alpha) { return (value + 1) * alpha >> 8; }

int Mix(int value, int old, int alpha) { return (value * alpha + old * (255 - alpha)) >> 8; }

int StretchContrast(int old, int factor) { return std::clamp(127 + factor * (old - 127) / 255, 0, 255); }

/** What becomes of one channel in the modes that treat them all alike. */
template <NColorOp mode> int BlendChannel(int old, int value, int alpha) {
    switch (mode) {
        case NColorOp::Modulate:
            return Mix((old + 1) * value >> 8, old, alpha);
        case NColorOp::Invert:
            return Mix(255 - old, old, alpha);
        case NColorOp::Add:
            return std::min(old + Scale(value, alpha), 255);
        case NColorOp::Subtract:
            return std::max(old - Scale(value, alpha), 0);
        case NColorOp::Difference:
            return Mix(std::max(value - old, 0), old, alpha);
        case NColorOp::IncContrast:
            return Mix(StretchContrast(old, 17 * 255 - 16 * value), old, alpha);
        case NColorOp::DecContrast:
            return Mix(StretchContrast(old, value), old, alpha);
        case NColorOp::LightenByContrast: {
            const int white = 255 - Scale(value, alpha);
            return white == 0 ? 255 : std::min(old * 255 / white, 255);
        }
        case NColorOp::DarkenByContrast: {
            const int black = Scale(255 - value, alpha);
            return black == 255 ? 0 : std::max((old - black) * 255 / (255 - black), 0);
        }
        case NColorOp::AddAndOverflow:
            return (old + value) & 255;
        default:
            return Mix(value, old, alpha);
    }
}

template <class Channel> void ChangeChannels(NColor& pixel, NColor color, Channel channel) {
    pixel.blue = static_cast<std::uint8_t>(channel(pixel.blue, color.blue));
    pixel.green = static_cast<std::uint8_t>(channel(pixel.green, color.green));
    pixel.red = static_cast<std::uint8_t>(channel(pixel.red, color.red));
}

int GetBrightness(NColor color) { return std::max({color.blue, color.green, color.red}); }

/** Makes the brightest channel reach the level and keeps the hue. */
void SetBrightness(NColor& pixel, int level) {
    const int brightness = GetBrightness(pixel);
    ChangeChannels(pixel, pixel,
                   [&](int old, int) { return brightness == 0 ? level : old * level / brightness; });
}

template <NColorOp mode> void BlendPixel(NColor& pixel, NColor color, int alpha) {
    const auto mix = [alpha](int old, int value) { return Mix(value, old, alpha); };
    switch (mode) {
        case NColorOp::Copy:
            pixel = color.WithAlpha(static_cast<std::uint8_t>(alpha));
            return;
        case NColorOp::Overlay: {
            if (pixel.alpha == 0) return BlendPixel<NColorOp::Copy>(pixel, color, alpha);
            ChangeChannels(pixel, color, mix);
            pixel.alpha = static_cast<std::uint8_t>(std::min(pixel.alpha + alpha, 255));
            return;
        }
        case NColorOp::Color: {
            NHSV hsv = pixel.ToHSV();
            hsv.hue = color.ToHSV().hue;
            return ChangeChannels(pixel, NColor::FromHSV(hsv), mix);
        }
        case NColorOp::Lighten:
            return SetBrightness(pixel,
                                 std::min(GetBrightness(pixel) + Scale(GetBrightness(color), alpha), 255));
        case NColorOp::Darken:
            return SetBrightness(
                pixel, std::max(GetBrightness(pixel) - Scale(255 - GetBrightness(color), alpha), 0));
        default:
            return ChangeChannels(
                pixel, color, [alpha](int old, int value) { return BlendChannel<mode>(old, value, alpha); });
    }
}

template <NColorOp mode> void Fill(NColor* pixels, int count, NColor color, std::uint8_t weight) {
    const int alpha = Scale(color.alpha, weight);
    RunPixelLoop(count, [=] {
        for (int i = 0; i < count; ++i) BlendPixel<mode>(pixels[i], color, alpha);
    });
}

template <NColorOp mode> void Mask(NColor* pixels, int count, NColor color, const std::uint8_t* weights) {
    for (int i = 0; i < count; ++i)
        if (weights[i] != 0) BlendPixel<mode>(pixels[i], color, Scale(color.alpha, weights[i]));
}

template <NColorOp mode> void Blit(NColor* pixels, int count, const NColor* source, std::uint8_t alpha) {
    for (int i = 0; i < count; ++i) BlendPixel<mode>(pixels[i], source[i], Scale(source[i].alpha, alpha));
}

template <NColorOp mode> constexpr NRasterOps ops = {Fill<mode>, Mask<mode>, Blit<mode>};

constexpr NRasterOps allOps[] = {
    {NAlphablendFill, NAlphablendMask, NAlphablendBlit},
    ops<NColorOp::Modulate>,
    ops<NColorOp::Copy>,
    ops<NColorOp::Overlay>,
    ops<NColorOp::Color>,
    ops<NColorOp::Invert>,
    ops<NColorOp::Add>,
    ops<NColorOp::Subtract>,
    ops<NColorOp::Lighten>,
    ops<NColorOp::Darken>,
    ops<NColorOp::Difference>,
    ops<NColorOp::IncContrast>,
    ops<NColorOp::DecContrast>,
    ops<NColorOp::LightenByContrast>,
    ops<NColorOp::DarkenByContrast>,
    ops<NColorOp::AddAndOverflow>,
};

}  // namespace

const NRasterOps* NRasterOps::Find(NColorOp mode) {
    const auto index = static_cast<unsigned>(mode) - 1;
    return index < std::size(allOps) ? &allOps[index] : nullptr;
}
