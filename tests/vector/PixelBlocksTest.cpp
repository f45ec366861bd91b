#include <cstdint>
#include <gtest/gtest.h>
#include <vector>

#include "vector/PixelBlocks.h"

constexpr int width = 15, height = 3, bitmapWidth = 20, bitmapHeight = 7;

/** A bitmap of one colour with a block of another from (2, top) on. */
static std::vector<std::uint32_t> BitmapWithBlock(int top) {
    std::vector<std::uint32_t> bitmap(bitmapWidth * bitmapHeight, 0x11223344);
    for (int y = top; y < top + height; ++y)
        for (int x = 2; x < 2 + width; ++x) bitmap[y * bitmapWidth + x] = 0xAABBCCDD;
    return bitmap;
}

TEST(PixelBlocks, ChangeTheirOwnPixelsOnly) {
    constexpr int step = 4 * bitmapWidth;
    const std::uint32_t colour = 0xAABBCCDD;
    const std::vector<std::uint32_t> colours(width * height, colour);
    for (const int direction : {1, -1}) {
        std::vector<std::uint32_t> filled(bitmapWidth * bitmapHeight, 0x11223344), copied = filled;
        const int start = 3 * bitmapWidth + 2;
        EXPECT_EQ(NVectorSetPixelBlock(&filled[start], direction * step, {width, height}, &colour),
                  VectorSuccess);
        EXPECT_EQ(NVectorCopyPixelBlock(&copied[start], direction * step, colours.data(), 4 * width,
                                        {width, height}),
                  VectorSuccess);
        EXPECT_EQ(filled, BitmapWithBlock(direction == 1 ? 3 : 1));
        EXPECT_EQ(copied, filled);
    }
}

TEST(PixelBlocks, RefuseWithoutWriting) {
    std::uint32_t pixel = 1, colour = 2;
    EXPECT_EQ(NVectorSetPixelBlock(&pixel, 4, {0, 0}, nullptr), VectorNullPointer);
    EXPECT_EQ(NVectorCopyPixelBlock(nullptr, 4, &colour, 4, {0, 0}), VectorNullPointer);
    EXPECT_EQ(NVectorSetPixelBlock(&pixel, 4, {0, 1}, &colour), VectorBadLength);
    EXPECT_EQ(NVectorCopyPixelBlock(&pixel, 4, &colour, 4, {1, 0}), VectorBadLength);
    EXPECT_EQ(pixel, 1);
}

TEST(PixelRows, ChangeSelectedPixelsOnly) {
    using Pixel = std::array<std::uint8_t, 3>;
    const Pixel old = {1, 2, 3}, value = {7, 8, 9};
    const std::vector<std::uint8_t> mask = {0, 1, 255, 0, 0, 4, 0};
    const std::vector<Pixel> values(7, value), expected = {old, value, value, old, old, value, old};
    std::vector<Pixel> filled(7, old), copied(7, old);
    NVectorSetRowMasked(filled.data(), mask.data(), 7, value);
    NVectorCopyRowMasked(copied.data(), values.data(), mask.data(), 7);
    EXPECT_EQ(filled, expected);
    EXPECT_EQ(copied, expected);
}

TEST(PixelRows, CopyChannels) {
    using Pixel = std::array<std::uint8_t, 4>;
    std::vector<Pixel> row(2, Pixel{1, 2, 3, 4});
    const std::vector<Pixel> colours(2, Pixel{5, 6, 7, 8});
    NVectorCopyRowFirstThree(row.data(), colours.data(), 2);
    EXPECT_EQ(row, (std::vector<Pixel>(2, {5, 6, 7, 4})));

    std::uint8_t alpha[] = {20, 30};
    NVectorInsertChannelRow(&row[0][3], alpha, 2);
    EXPECT_EQ(row, (std::vector<Pixel>{{5, 6, 7, 20}, {5, 6, 7, 30}}));
    NVectorExtractChannelRow(alpha, &row[0][1], 2);
    EXPECT_EQ(alpha[0] + alpha[1], 12);
}
