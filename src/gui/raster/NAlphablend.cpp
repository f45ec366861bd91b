#include "gui/raster/NAlphablend.h"

// Each pixel is one number, whose even and odd bytes are worked on as pairs: products of two bytes have room
// there. The compiler makes vectors of these loops for processors with AVX2.

namespace {

using Pixel = std::uint32_t;
using PixelInMemory [[gnu::may_alias]] = Pixel;

constexpr Pixel evenBytes = 0x00FF00FF;
constexpr Pixel alphaByte = 0xFF000000;

Pixel Read(const NColor& color) { return reinterpret_cast<const PixelInMemory&>(color); }
Pixel GetAlpha(Pixel pixel) { return pixel >> 24; }

/** Calculates with each byte of the pixels in 16 bits, of which the upper 8 are the result. */
template <class Calculate, class... Pixels> Pixel ForBytes(Calculate calculate, Pixels... pixels) {
    const Pixel even = calculate((pixels & evenBytes)...);
    const Pixel odd = calculate((pixels >> 8 & evenBytes)...);
    return (even >> 8 & evenBytes) | (odd & ~evenBytes);
}

/** Divides by 255 what would be divided by 256 else, and rounds. */
Pixel Round(Pixel products) {
    products += 0x00800080;
    return products + (products >> 8 & evenBytes);
}

Pixel Scale(Pixel pixel, Pixel by) {
    return ForBytes([by](Pixel bytes) { return Round(bytes * by); }, pixel);
}

Pixel Mix(Pixel a, Pixel b, Pixel shareOfB) {
    const auto mix = [=](Pixel from, Pixel to) { return Round(from * (255 - shareOfB) + to * shareOfB); };
    return ForBytes(mix, a, b);
}

/** Falls short of the colour by one at full strength, and leaves the alpha. */
Pixel MixColor(Pixel old, Pixel color, Pixel alpha) {
    const auto mix = [=](Pixel from, Pixel to) { return from * (255 - alpha) + to * alpha; };
    return (ForBytes(mix, old, color) & ~alphaByte) | (old & alphaByte);
}

const bool hasAVX2 = __builtin_cpu_supports("avx2");

template <class Change> [[gnu::always_inline]] inline void Loop(NColor* pixels, int count, Change change) {
#pragma GCC ivdep
    for (int i = 0; i < count; ++i) reinterpret_cast<PixelInMemory&>(pixels[i]) = change(Read(pixels[i]), i);
}

template <class Change>
[[gnu::target("avx2"), gnu::flatten, gnu::noinline]] void LoopWide(NColor* pixels, int count, Change change) {
    Loop(pixels, count, change);
}

template <class Change> void ChangeEach(NColor* pixels, int count, Change change) {
    hasAVX2 ? LoopWide(pixels, count, change) : Loop(pixels, count, change);
}

}  // namespace

void NAlphablendFill(NColor* pixels, int count, NColor color, std::uint8_t weight) {
    const Pixel alpha = (color.alpha + 1u) * weight >> 8;
    ChangeEach(pixels, count,
               [=, drawn = Read(color)](Pixel old, int) { return MixColor(old, drawn, alpha); });
}

void NAlphablendMask(NColor* pixels, int count, NColor color, const std::uint8_t* weights) {
    const Pixel full = color.alpha + 1u;
    ChangeEach(pixels, count, [=, drawn = Read(color)](Pixel old, int i) {
        const Pixel mixed = MixColor(old, drawn, full * weights[i] >> 8);
        return weights[i] == 0 ? old : mixed;
    });
}

void NAlphablendBlit(NColor* pixels, int count, const NColor* source, std::uint8_t alpha) {
    const auto blend = [](Pixel old, Pixel drawn, Pixel share) { return Mix(old, drawn | alphaByte, share); };
    if (alpha == 255)
        return ChangeEach(pixels, count, [=](Pixel old, int i) {
            return blend(old, Read(source[i]), GetAlpha(Read(source[i])));
        });
    ChangeEach(pixels, count, [=](Pixel old, int i) {
        return blend(old, Read(source[i]), GetAlpha(Scale(Read(source[i]), alpha)));
    });
}

void NMixImageRows(NColor* mixed, int count, const NColor* upper, const NColor* lower, int shareOfLower,
                   std::uint8_t alpha) {
    const auto multiply = [](Pixel pixel) { return Scale(pixel | alphaByte, GetAlpha(pixel)); };
    ChangeEach(mixed, count, [=, share = static_cast<Pixel>(shareOfLower)](Pixel, int i) {
        return Mix(multiply(Read(upper[i])), multiply(Read(lower[i])), share);
    });
    if (alpha != 255) ChangeEach(mixed, count, [=](Pixel pixel, int) { return Scale(pixel, alpha); });
}

void NAlphablendSamples(NColor* pixels, int count, const NColor* mixed, const NSample* samples) {
    ChangeEach(pixels, count, [=](Pixel old, int i) {
        const int first = samples[i].first;
        const auto share = static_cast<Pixel>(samples[i].shareOfSecond);
        const Pixel drawn = Mix(Read(mixed[first]), Read(mixed[first + 1]), share);
        return drawn + Scale(old, 255 - GetAlpha(drawn));
    });
}
