#include <algorithm>
#include <gtest/gtest.h>

#include "gui/draw/NEmbeddedMask.h"

TEST(NEmbeddedMask, HoldsAShapeOfTheRightSize) {
    const struct {
        NEmbeddedMask mask;
        NSize size;
    } cases[] = {
        {NEmbeddedMask::Keyboard, {24, 12}},  {NEmbeddedMask::Enter, {24, 12}},
        {NEmbeddedMask::Backspace, {24, 12}}, {NEmbeddedMask::Shape, {11, 50}},
        {NEmbeddedMask::Harmonics, {11, 50}}, {NEmbeddedMask::Drive, {16, 16}},
    };
    for (const auto& [name, size] : cases) {
        const NAlphaMask& mask = NGetEmbeddedMask(name);
        EXPECT_EQ(mask.GetSize(), size);
        EXPECT_GT(std::ranges::count_if(mask.GetPixels(), [](int covered) { return covered > 127; }), 20);
    }
}
