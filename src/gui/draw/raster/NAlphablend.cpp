#include "gui/draw/raster/NAlphablend.h"

#include <algorithm>

#include "gui/draw/raster/RunPixelLoop.h"

// Each pixel is one number, whose even and odd bytes are worked on as pairs: products of two bytes have room
// there. The compiler makes vectors of these loops for processors with AVX2.

namespace {

using Pixel = std::uint32_t;
using PixelInMemory [[gnu::may_alias]] = Pixel;

constexpr Pixel evenBytes = 0x00FF00FF;
constexpr Pixel alphaByte = 0xFF000000;

PixelInMemory& At(NColor& color) { return reinterpret_cast<PixelInMemory&>(color); }
Pixel Read(const NColor& color) { return reinterpret_cast<const PixelInMemory&>(color); }
Pixel GetAlpha(Pixel pixel) { return pixel >> 24; }

/** Calculates with each byte of the pixels in 16 bits, of which the upper 8 are the result. */
template <class Calculate, class... Pixels> Pixel ForBytes(Calculate calculate, Pixels... pixels) {
    const Pixel even = calculate((pixels & evenBytes)...);
    const Pixel odd = calculate((pixels >> 8 & evenBytes)...);
    return (even >> 8 & evenBytes) | (odd & ~evenBytes);
}

/** What the raster mode makes of a colour. Shifts for divisions by 255 make it fall short by one. */
Pixel MixColor(Pixel old, Pixel color, Pixel alpha) {
    const auto mix = [=](Pixel from, Pixel to) { return from * (255 - alpha) + to * alpha; };
    return (ForBytes(mix, old, color) & ~alphaByte) | (old & alphaByte);
}

// Shares of images are out of 256. So the whole of a pixel stays the whole of it, in however many layers.

constexpr Pixel halves = 0x00800080;  // to round what is cut off

/** What is left of a share behind an alpha. */
Pixel TakeShare(Pixel alpha, Pixel share = 256) { return (alpha * (share * 257) + 0x8000) >> 16; }

Pixel Scale(Pixel pixel, Pixel share) {
    return ForBytes([=](Pixel bytes) { return bytes * share + halves; }, pixel);
}

Pixel Mix(Pixel a, Pixel b, Pixel shareOfA, Pixel shareOfB) {
    return ForBytes([=](Pixel from, Pixel to) { return from * shareOfA + to * shareOfB + halves; }, a, b);
}

template <class Change> [[gnu::always_inline]] inline void Loop(NColor* pixels, int count, Change change) {
#pragma GCC ivdep
    for (int i = 0; i < count; ++i) At(pixels[i]) = change(At(pixels[i]), i);
}

/** Replaces each pixel by what becomes of it. */
template <class Change> void ChangeEach(NColor* pixels, int count, Change change) {
    RunPixelLoop(count, [=] { Loop(pixels, count, change); });
}

}  // namespace

void NAlphablendFill(NColor* pixels, int count, NColor color, std::uint8_t weight) {
    const Pixel alpha = (color.alpha + 1u) * weight >> 8;
    ChangeEach(pixels, count,
               [=, drawn = Read(color)](Pixel old, int) { return MixColor(old, drawn, alpha); });
}

void NAlphablendMask(NColor* pixels, int count, NColor color, const std::uint8_t* weights) {
    const auto mix = [=, drawn = Read(color)](Pixel old, int i) {
        return MixColor(old, drawn, (color.alpha + 1u) * weights[i] >> 8);
    };
    if (count >= pixelsAtOnce)
        return ChangeEach(pixels, count,
                          [=](Pixel old, int i) { return weights[i] == 0 ? old : mix(old, i); });
    for (int i = 0; i < count; ++i)  // most characters are narrow, and most of their pixels empty
        if (weights[i] != 0) At(pixels[i]) = mix(At(pixels[i]), i);
}

void NAlphablendBlit(NColor* pixels, int count, const NColor* source, std::uint8_t alpha) {
    const Pixel whole = TakeShare(alpha);
    const auto draw = [=](int start, int end) {
        Loop(pixels + start, end - start, [=](Pixel old, int i) {
            const Pixel drawn = Read(source[start + i]);
            const Pixel share = TakeShare(GetAlpha(drawn), whole);
            return Mix(old, drawn | alphaByte, 256 - share, share);
        });
    };
    RunPixelLoop(count, [=] {
        constexpr int piece = 32;  // often all of it is transparent, or all opaque
        int start = 0;
        for (; start + piece <= count; start += piece) {
            Pixel anyBits = 0;
            Pixel commonBits = alphaByte;
            for (int i = start; i < start + piece; ++i) {
                anyBits |= Read(source[i]);
                commonBits &= Read(source[i]);
            }
            if (GetAlpha(anyBits) == 0) continue;
            if (GetAlpha(commonBits) == 255 && alpha == 255)
                std::copy_n(source + start, piece, pixels + start);
            else
                draw(start, start + piece);
        }
        draw(start, count);
    });
}

void NMixRows(NColor* mixed, int count, const NColor* upper, const NColor* lower, int shareOfLower,
              std::uint8_t alpha) {
    const Pixel whole = TakeShare(alpha);
    const Pixel ofLower = static_cast<Pixel>(shareOfLower) * whole >> 8;
    ChangeEach(mixed, count, [=](Pixel, int i) {
        const Pixel a = Read(upper[i]);
        const Pixel b = Read(lower[i]);
        return Mix(a | alphaByte, b | alphaByte, TakeShare(GetAlpha(a), whole - ofLower),
                   TakeShare(GetAlpha(b), ofLower));
    });
}

void NAlphablendScaledRow(NColor* pixels, int count, const NColor* mixed, const int* places,
                          const int* sharesOfNext) {
    ChangeEach(pixels, count, [=](Pixel old, int i) {
        const auto share = static_cast<Pixel>(sharesOfNext[i]);
        const int place = places[i];
        const Pixel drawn = Mix(Read(mixed[place]), Read(mixed[place + 1]), 256 - share, share);
        return drawn + Scale(old, 256 - TakeShare(GetAlpha(drawn)));
    });
}
