#include <cmath>
#include <gtest/gtest.h>

#include "gui/draw/NDrawer.h"
#include "gui/draw/NFont.h"
#include "gui/draw/NTextLayout.h"
#include "tests/Texts.h"
#include "tests/gui/GuiTest.h"

static NFont OpenFont(double height) {
    NFont font;
    font.OpenSystemFont("DejaVu Sans Book", false, false);
    font.SetSize(height);
    return font;
}

/** The rectangle that a text covers. */
static NRect GetInk(const NFont& font, const NRect& rectangle, const NString& text, int alignment) {
    NBitmap bitmap({200, 100});
    NDrawer(bitmap).AlignedTextOut(font, rectangle, text, alignment, NColor::FromRGB(0, 0, 0),
                                   NColorOp::Overlay);
    NRect ink;
    for (int y = 0; y < bitmap.GetHeight(); ++y)
        for (int x = 0; x < bitmap.GetWidth(); ++x)
            if (bitmap.GetRow(y)[x].alpha != 0) ink = ink | NRect{x, y, x, y};
    return ink;
}

TEST(NFont, DrawsTextsWhereTheyBelong) {
    const NFont font = OpenFont(20);
    EXPECT_GE(font.GetLineHeight(), font.GetAscent() + font.GetDescent());

    const NRect rectangle = {10, 10, 189, 89};
    const NRect start = GetInk(font, rectangle, "HH", 0);
    EXPECT_GE(start.left, 10);
    EXPECT_LE(start.left, 13);
    EXPECT_EQ(start.bottom, 10 + font.GetAscent() - 1) << "H stands on the base line";
    EXPECT_GE(start.Height(), 13);

    using enum NTextAlignment::Flags;
    const int spareWidth = rectangle.Width() - font.GetTextWidth("HH");
    const int spareHeight = rectangle.Height() - font.GetLineHeight();
    EXPECT_EQ(GetInk(font, rectangle, "HH", Right | Bottom), start.MovedBy({spareWidth, spareHeight}));
    EXPECT_EQ(GetInk(font, rectangle, "HH", Center | Middle),
              start.MovedBy({(spareWidth + 1) / 2, spareHeight / 2}));
}

TEST(NFont, LettersStandAsFarApartAsTheyWereDesigned) {
    const struct {
        NString font;
        double height;
        NString text;
        double width;  // by the font's own advances
    } cases[] = {
        {"Roboto", 12, "Threshold", 53.5},
        {"Roboto", 9.6, "Loudness analyzer settings", 116.4},
        {"Roboto Condensed", 11, "Output gain", 50.3},
        {"Roboto Condensed", 8.8, "Output gain", 40.2},
    };
    for (const auto& [name, height, text, width] : cases) {
        NFont font;
        font.OpenSystemFont(name, false, false);
        font.SetSize(height);
        EXPECT_NEAR(font.GetTextWidth(text), width, 1) << testing::PrintToString(text);
        EXPECT_NEAR(GetInk(font, {0, 0, 199, 99}, text, 0).right + 1, width, 1)
            << testing::PrintToString(text);
    }
}

TEST(NFont, WrappedTextsAreAsHighAsTheyAreMeasured) {
    const NFont font = OpenFont(12);
    const NString text = "The compressor turns down what is louder than the threshold";
    EXPECT_EQ(NMeasureText(font, text), (NSize{font.GetTextWidth(text), font.GetLineHeight()}));

    const int lines = 4;
    const int width = NTextWidthForHeight(font, text, lines * font.GetLineHeight(), 0);
    EXPECT_GE(width, NTextMinimalWidth(font, text, 0));
    const NRect ink = GetInk(font, {0, 0, width - 1, 99}, text, 0);
    EXPECT_LE(ink.right, width);
    EXPECT_GT(ink.bottom, (lines - 1) * font.GetLineHeight());
    EXPECT_LT(ink.bottom, lines * font.GetLineHeight());
}

TEST(NFont, FitsTextsIntoLines) {
    const NFont font = OpenFont(12);
    const int width = font.GetTextWidth("ab");
    EXPECT_EQ(font.FitLine("abc", width), 2);
    EXPECT_EQ(font.FitLine("abc", width - 1), 1);
    EXPECT_EQ(font.FitLine("a\nb", width), 1);
    EXPECT_EQ(font.FitLine("\1abc", width), 3);
}

TEST(NFont, TakesLettersThatItLacksFromOtherFonts) {
    NFont font;
    font.OpenSystemFont("Roboto", false, false);
    font.SetSize(20);
    const auto getInk = [&](const NString& text) { return GetInk(font, {10, 10, 189, 89}, text, 0); };
    const NRect box = getInk(u"\uE123");  // for what no font has
    EXPECT_FALSE(box.IsEmpty());
    for (const char16_t* const text : {u"☂", u"♯", u"😀"}) {
        SCOPED_TRACE(testing::PrintToString(NString(text)));
        const NRect ink = getInk(text);
        EXPECT_NE(ink, box);
        EXPECT_GT(ink.Height(), 8);
        EXPECT_NEAR(font.GetTextWidth(text), ink.Width(), 6) << "a character of two units is one";
    }
}

TEST(NFont, FindsInstalledFontsByNameAndStyle) {
    NFont font;
    font.OpenSystemFont("dejavu sans", true, false);
    EXPECT_EQ(MessageOf([&] { font.OpenSystemFont("No Such Font", false, false); }),
              "The font No Such Font was not found on the system.");
    EXPECT_EQ(MessageOf([&] { font.OpenSystemFont("DejaVu Sans Book", true, false); }),
              "The font DejaVu Sans Book was not found on the system in the right style.");
    font.OpenSystemFont("DejaVu Sans Book", true, true, true);
    font.SetSize(12);
    EXPECT_GT(font.GetTextWidth("Threshold"), OpenFont(12).GetTextWidth("Threshold")) << "widened";
}

TEST(NFont, RefusesWhatItCannotUse) {
    NFont font;
    EXPECT_EQ(font.GetTextWidth("abc"), 0);
    const auto load = [&](std::vector<std::uint8_t> file) {
        font.LoadFromMemory(NMemoryBlock(std::move(file)));
    };
    EXPECT_EQ(MessageOf([&] { load(std::vector<std::uint8_t>(1000, 7)); }),
              "Invalid file contents. Unknown font file format.");
    EXPECT_NE(MessageOf([&] { load({}); }), "(nothing was thrown)");

    font = OpenFont(12);
    for (const double size : {1e9, std::nan("")})
        EXPECT_EQ(MessageOf([&] { font.SetSize(size, size); }), "The font does not have the required size.")
            << size;
}

class TextShadowTest : public GuiTest {
protected:
    struct ShadowStyle : TestStyle {
        std::uint8_t GetTextShadowAlpha(const NControl&) const override { return 100; }
    };

    static NBitmap MakeGrey() {
        NBitmap bitmap({60, 30});
        std::ranges::fill(bitmap.GetPixels(), NColor::FromRGB(128, 128, 128));
        return bitmap;
    }

    ShadowStyle shadowStyle;
    NWindow window{nullptr, "main", "Main"};
    NColor white = NColor::FromRGB(255, 255, 255);
    NRect rectangle = {5, 5, 54, 24};
};

TEST_F(TextShadowTest, TextsOfControlsHaveAShadowUnlessTheyAreSmall) {
    for (const double height : {7.0, 14.0}) {
        const NFont font = OpenFont(height);
        NBitmap shadowed = MakeGrey();
        NDrawer(shadowed, shadowStyle, {.textShadow = 100}).AlignedTextOut(font, rectangle, "HiH", 0, white);

        NBitmap expected = MakeGrey();
        NDrawer drawer(expected);
        if (font.GetLineHeight() > 10)
            drawer.AlignedTextOut(font, rectangle.MovedBy({1, 1}), "HiH", 0, NColor::FromRGB(0, 0, 0, 100));
        drawer.AlignedTextOut(font, rectangle, "HiH", 0, white);
        EXPECT_TRUE(std::ranges::equal(shadowed.GetPixels(), expected.GetPixels())) << height;
    }
}
