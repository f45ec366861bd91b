#include <cmath>
#include <gtest/gtest.h>
#include <random>
#include <vector>

#include "gui/raster/NRasterOps.h"

static void PrintTo(NColor color, std::ostream* out) {
    *out << int{color.blue} << ' ' << int{color.green} << ' ' << int{color.red} << ", alpha "
         << int{color.alpha};
}

TEST(NRasterOps, MixesColoursAsTheModeSays) {
    using enum NColorOp;
    const struct {
        NColorOp mode;
        NColor pixel;
        NColor color;
        NColor result;
    } cases[] = {
        {Modulate, {255, 100, 0, 7}, {255, 255, 255, 255}, {254, 99, 0, 7}},
        {Modulate, {255, 100, 0, 7}, {0, 0, 0, 255}, {0, 0, 0, 7}},
        {Copy, {1, 2, 3, 4}, {10, 20, 30, 200}, {10, 20, 30, 200}},
        {Overlay, {1, 2, 3, 0}, {10, 20, 30, 100}, {10, 20, 30, 100}},
        {Overlay, {0, 0, 0, 200}, {255, 255, 255, 100}, {99, 99, 99, 255}},
        {Color, {100, 100, 100, 7}, {0, 0, 255, 255}, {99, 99, 99, 7}},
        {Color, {0, 100, 0, 7}, {0, 0, 255, 255}, {0, 0, 99, 7}},
        {Invert, {0, 255, 100, 7}, {1, 2, 3, 255}, {254, 0, 154, 7}},
        {Add, {200, 100, 0, 7}, {99, 255, 50, 255}, {255, 255, 50, 7}},
        {Subtract, {50, 200, 0, 7}, {80, 100, 1, 255}, {0, 100, 0, 7}},
        {Lighten, {0, 0, 0, 7}, {100, 20, 0, 255}, {100, 100, 100, 7}},
        {Lighten, {100, 50, 0, 7}, {50, 0, 0, 255}, {150, 75, 0, 7}},
        {Darken, {100, 50, 0, 7}, {205, 0, 0, 255}, {50, 25, 0, 7}},
        {Darken, {0, 0, 0, 7}, {205, 0, 0, 255}, {0, 0, 0, 7}},
        {Difference, {0, 100, 200, 7}, {255, 150, 100, 255}, {254, 49, 0, 7}},
        {IncContrast, {100, 130, 124, 7}, {255, 0, 0, 255}, {99, 177, 75, 7}},
        {DecContrast, {200, 0, 100, 7}, {0, 0, 255, 255}, {126, 126, 99, 7}},
        {LightenByContrast, {3, 100, 200, 7}, {255, 127, 127, 255}, {255, 199, 255, 7}},
        {DarkenByContrast, {200, 200, 100, 7}, {0, 127, 127, 255}, {0, 144, 0, 7}},
        {AddAndOverflow, {200, 1, 2, 7}, {100, 0, 0, 0}, {44, 1, 2, 7}},
    };
    for (const auto& [mode, pixel, color, result] : cases) {
        SCOPED_TRACE(NEnumNames<NColorOp>[static_cast<int>(mode)]);
        const NRasterOps& ops = *NRasterOps::Find(mode);
        std::vector<NColor> filled(2, pixel), masked(2, pixel), drawn(2, pixel);
        ops.Fill(filled.data(), 1, color, 255);
        ops.Mask(masked.data(), 2, color, std::vector<std::uint8_t>{255, 0}.data());
        ops.Blit(drawn.data(), 1, &color, 255);
        EXPECT_EQ(filled, (std::vector{result, pixel}));
        EXPECT_EQ(masked, (std::vector{result, pixel}));
        EXPECT_EQ(drawn, (std::vector{result, pixel}));
    }
    EXPECT_EQ(NRasterOps::Find(None), nullptr);
    EXPECT_EQ(NRasterOps::Find(NColorOp{17}), nullptr);
    EXPECT_EQ(NRasterOps::Find(NColorOp{-1}), nullptr);
}

TEST(NRasterOps, AlphablendIsTheSameForOnePixelAndForMany) {
    std::minstd_rand random;
    const auto byte = [&] { return static_cast<std::uint8_t>(random() >> 8); };
    const auto color = [&] { return NColor{byte(), byte(), byte(), byte()}; };
    const NRasterOps& ops = *NRasterOps::Find(NColorOp::Alphablend);
    for (int count = 0; count < 70; ++count) {
        std::vector<NColor> pixels(count + 1), source(count);
        std::vector<std::uint8_t> weights(count);
        std::ranges::generate(pixels, color);
        std::ranges::generate(source, color);
        std::ranges::generate(weights,
                              [&] { return count % 2 ? byte() : static_cast<std::uint8_t>(byte() & 1); });
        const NColor ink = color();
        const std::uint8_t strength = count % 3 ? 255 : byte();

        const auto mix = [](int old, int drawn, int alpha) {
            return static_cast<std::uint8_t>((old * (255 - alpha) + drawn * alpha) / 256);
        };
        const auto mixColor = [&](NColor old, int weight) {
            const int alpha = (ink.alpha + 1) * weight / 256;
            return NColor{mix(old.blue, ink.blue, alpha), mix(old.green, ink.green, alpha),
                          mix(old.red, ink.red, alpha), old.alpha};
        };
        const auto mixExactly = [](int old, int drawn, int alpha) {
            return static_cast<std::uint8_t>(std::lround((old * (255 - alpha) + drawn * alpha) / 255.0));
        };
        std::vector<NColor> filled = pixels, masked = pixels, drawn = pixels;
        for (int i = 0; i < count; ++i) {
            const int alpha = static_cast<int>(std::lround(source[i].alpha * strength / 255.0));
            filled[i] = mixColor(pixels[i], strength);
            if (weights[i] != 0) masked[i] = mixColor(pixels[i], weights[i]);
            drawn[i] = {mixExactly(pixels[i].blue, source[i].blue, alpha),
                        mixExactly(pixels[i].green, source[i].green, alpha),
                        mixExactly(pixels[i].red, source[i].red, alpha),
                        mixExactly(pixels[i].alpha, 255, alpha)};
        }

        std::vector<NColor> result = pixels;
        ops.Fill(result.data(), count, ink, strength);
        EXPECT_EQ(result, filled);
        result = pixels;
        ops.Mask(result.data(), count, ink, weights.data());
        EXPECT_EQ(result, masked);
        result = pixels;
        ops.Blit(result.data(), count, source.data(), strength);
        EXPECT_EQ(result, drawn);
    }
}
