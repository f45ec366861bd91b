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
        EXPECT_EQ(NVectorSetPixelBlock(&colour, &filled[start], direction * step, {width, height}),
                  VectorSuccess);
        EXPECT_EQ(NVectorCopyPixelBlock(colours.data(), 4 * width, &copied[start], direction * step,
                                        {width, height}),
                  VectorSuccess);
        EXPECT_EQ(filled, BitmapWithBlock(direction == 1 ? 3 : 1));
        EXPECT_EQ(copied, filled);
    }
}

TEST(PixelBlocks, RefuseWithoutWriting) {
    std::uint32_t pixel = 1, colour = 2;
    EXPECT_EQ(NVectorSetPixelBlock(nullptr, &pixel, 4, {0, 0}), VectorNullPointer);
    EXPECT_EQ(NVectorCopyPixelBlock(&colour, 4, nullptr, 4, {0, 0}), VectorNullPointer);
    EXPECT_EQ(NVectorSetPixelBlock(&colour, &pixel, 4, {0, 1}), VectorBadLength);
    EXPECT_EQ(NVectorCopyPixelBlock(&colour, 4, &pixel, 4, {1, 0}), VectorBadLength);
    EXPECT_EQ(pixel, 1);
}
