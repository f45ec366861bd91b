#include <gtest/gtest.h>

#include "gui/draw/NColor.h"
#include "tests/Texts.h"

TEST(NColor, TurnsAroundTheCircleOfHues) {
    const struct {
        int hue;
        NColor color;
    } cases[] = {{0, NColor::FromRGB(255, 0, 0)},
                 {85, NColor::FromRGB(1, 255, 0)},
                 {170, NColor::FromRGB(0, 3, 255)},
                 {255, NColor::FromRGB(255, 0, 5)}};
    for (const auto& [hue, color] : cases)
        EXPECT_EQ(NColor::FromHSV({static_cast<std::uint8_t>(hue), 255, 255}), color) << hue;
    EXPECT_EQ(NColor::FromHSV({99, 0, 70}, 8), NColor::FromRGB(70, 70, 70, 8));

    const NHSV olive = NColor::FromRGB(100, 200, 50).ToHSV();
    EXPECT_EQ(olive.hue, (50 - 100) * 255 / (6 * 150) + 85);
    EXPECT_EQ(olive.saturation, 150 * 255 / 200);
    EXPECT_EQ(olive.value, 200);
}

TEST(NColor, IsReadFromAndWrittenToTexts) {
    const struct {
        NString text;
        NColor color;
    } cases[] = {
        {"FF8000", NColor::FromRGB(255, 128, 0)},      {"ff800040", NColor::FromRGB(255, 128, 0, 64)},
        {"-1", NColor::FromRGB(255, 255, 255)},        {"", NColor::FromRGB(0, 0, 0)},
        {"#FF8000", NColor::FromRGB(0, 0, 0)},         {"12 is it", {0, 0, 0, 0x12}},
        {"1234567", NColor::FromRGB(0x23, 0x45, 0x67)}};
    for (const auto& [text, color] : cases)
        EXPECT_EQ(NColor::FromString(text), color) << testing::PrintToString(text);
    EXPECT_EQ(NColor::FromRGB(255, 128, 0, 10).ToString(), "FF80000A");
}
