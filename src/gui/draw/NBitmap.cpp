#include "gui/draw/NBitmap.h"

#include <algorithm>
#include <cmath>

#include "gui/draw/NDrawer.h"

void NBitmap::Resize(NSize size) {
    if (size == NSize{} || size == GetSize()) return;
    NBitmap resized(size);
    NDrawer(resized).StretchBlt(resized.GetRect(), *this, GetRect());
    for (NColor& pixel : resized.GetPixels()) {  // drawn on nothing, colours are multiplied by their alpha
        const auto divide = [alpha = pixel.alpha](int channel) {
            return static_cast<std::uint8_t>(std::min(channel * 255 / std::max<int>(alpha, 1), 255));
        };
        pixel = {divide(pixel.blue), divide(pixel.green), divide(pixel.red), pixel.alpha};
    }
    *this = std::move(resized);
}

void NBitmap::FlipVertical() {
    for (int y = 0; y < GetHeight() / 2; ++y)
        std::swap_ranges(GetRow(y), GetRow(y) + GetWidth(), GetRow(GetHeight() - 1 - y));
}

void NBitmap::BlurPlus(float strength) {
    const int share = static_cast<int>(strength * 255);
    for (int y = 1; y < GetHeight() - 1; ++y) {
        for (int x = 1; x < GetWidth() - 1; ++x) {
            const NColor neighbours[] = {GetRow(y - 1)[x], GetRow(y + 1)[x], GetRow(y)[x - 1],
                                         GetRow(y)[x + 1]};
            NColor mean;
            for (const NColor color : neighbours) {
                mean.blue += color.blue / 4;
                mean.green += color.green / 4;
                mean.red += color.red / 4;
                mean.alpha += color.alpha / 4;
            }
            NColor& pixel = GetRow(y)[x];
            pixel = NColor::Mix(pixel, mean, share);
        }
    }
}

void NBitmap::ColorizeHue(NColor color) { NDrawer(*this).FillRectangle(GetRect(), color, NColorOp::Color); }

void NBitmap::Colorize(NColor color) {
    NHSV hsv = color.ToHSV();
    for (NColor& pixel : GetPixels()) {
        hsv.value = pixel.ToHSV().value;
        pixel = NColor::Mix(pixel, NColor::FromHSV(hsv), color.alpha).WithAlpha(pixel.alpha);
    }
}

void NBitmap::AdjustContrastBrightness(int contrast, int brightness) {
    constexpr int middle = 127;
    const auto adjust = [=](int channel) {
        const int adjusted = (channel - middle) * contrast / 255 + middle + brightness;
        return static_cast<std::uint8_t>(std::clamp(adjusted, 0, 255));
    };
    for (NColor& pixel : GetPixels())
        pixel = {adjust(pixel.blue), adjust(pixel.green), adjust(pixel.red), pixel.alpha};
}

void NBitmap::AdjustSaturation(float factor, int offset) {
    for (NColor& pixel : GetPixels()) {
        NHSV hsv = pixel.ToHSV();
        const float saturation = std::trunc(static_cast<float>(hsv.saturation) * factor);
        hsv.saturation =
            static_cast<std::uint8_t>(std::clamp(saturation + static_cast<float>(offset), 0.0f, 255.0f));
        pixel = NColor::FromHSV(hsv, pixel.alpha);
    }
}
