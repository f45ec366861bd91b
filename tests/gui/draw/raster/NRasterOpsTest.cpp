#include <cmath>
#include <gtest/gtest.h>
#include <random>
#include <vector>

#include "gui/draw/raster/NRasterOps.h"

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
    const NRasterOps& ops = *NRasterOps::Find(NColorOp::Alphablend);
    for (int count = 0; count < 70; ++count) {
        std::vector<NColor> pixels(count + 1);
        std::vector<std::uint8_t> weights(count);
        for (NColor& pixel : pixels) pixel = {byte(), byte(), byte(), byte()};
        for (std::uint8_t& weight : weights) weight = count % 2 ? byte() : byte() & 1;
        const NColor ink = {byte(), byte(), byte(), byte()};
        const auto mix = [&](NColor old, int weight) {
            const int alpha = (ink.alpha + 1) * weight / 256;
            return NColor::Mix(old, ink, alpha).WithAlpha(old.alpha);
        };
        std::vector<NColor> filled = pixels;
        std::vector<NColor> masked = pixels;
        for (int i = 0; i < count; ++i) {
            filled[i] = mix(pixels[i], 200);
            if (weights[i] != 0) masked[i] = mix(pixels[i], weights[i]);
        }
        std::vector<NColor> result = pixels;
        ops.Fill(result.data(), count, ink, 200);
        EXPECT_EQ(result, filled);
        result = pixels;
        ops.Mask(result.data(), count, ink, weights.data());
        EXPECT_EQ(result, masked);
    }
}

TEST(NRasterOps, ImagesLieOnEachOtherWithoutLoss) {
    const NRasterOps& ops = *NRasterOps::Find(NColorOp::Alphablend);
    for (const int alpha : {0, 1, 100, 200, 254, 255}) {
        for (int old = 0; old < 256; ++old) {
            std::vector<NColor> image(256);
            for (int i = 0; i < 256; ++i) image[i].red = static_cast<std::uint8_t>(i);
            for (NColor& pixel : image) pixel.alpha = static_cast<std::uint8_t>(alpha);
            std::vector<NColor> pixels(256, NColor::FromRGB(static_cast<std::uint8_t>(old), 0, 0));
            ops.Blit(pixels.data(), 256, image.data(), 255);
            for (int i = 0; i < 256; ++i) {
                const bool isWhole = alpha == 0 || alpha == 255 || i == old;
                ASSERT_NEAR(pixels[i].red, (i * alpha + old * (255 - alpha)) / 255.0, isWhole ? 0 : 1);
                ASSERT_EQ(pixels[i].alpha, 255);
            }
        }
    }
}
