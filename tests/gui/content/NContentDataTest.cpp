#include <gtest/gtest.h>

#include "gui/content/NContentData.h"
#include "tests/gui/GuiTest.h"

TEST(NContentDataRef, SharesItsContentUntilOneIsChanged) {
    const NContentDataRef caption = "Save";
    NContentDataRef button = caption;
    EXPECT_EQ(&*button, &*caption);

    button.Edit([](NContentData& content) { content.image = NStdIcon{3}; });
    EXPECT_FALSE(caption->HasImage());
    EXPECT_TRUE(button->HasImage());
    EXPECT_EQ(button->GetText(), "Save");
    EXPECT_EQ(button->textAlignment, 24);
}

TEST(NContentDataRef, IsMadeFromWhatCallersHave) {
    const auto shown = [](const NContentDataRef& content) { return content->GetText(); };
    EXPECT_EQ(shown("Save"), "Save");
    EXPECT_EQ(shown(u"µs"), u"µs");
    EXPECT_EQ(shown(NContentData{.text = "Gain"}), "Gain");
    EXPECT_EQ(NContentDataRef({.text = u"µs"})->GetText(), u"µs");
}

TEST(NContentData, TakesItsTextFromTheLastOneToSetIt) {
    struct Gain : NObject {
        NString level = "1 dB";
    };
    const auto gain = std::make_shared<Gain>();
    NContentData content = {.attachment = gain};
    EXPECT_EQ(content.GetText(), "");
    content.text = [](const NContentData& self) { return static_cast<Gain&>(*self.attachment).level; };
    gain->level = "2 dB";
    EXPECT_EQ(content.GetText(), "2 dB");
    content.text = "three";
    EXPECT_EQ(content.GetText(), "three");

    content.alignment = NAlignment{8};
    content.Clear();
    EXPECT_FALSE(content.HasText());
    EXPECT_EQ(content.alignment, NAlignment{8});
}

class NContentDataLookTest : public GuiTest {
protected:
    const NFont& font = windows.GetStyle().GetFont(NStdFont::Normal);
    const int letter = font.GetTextWidth("m");
    const int line = font.GetLineHeight();
    NBitmap picture{{200, 60}};
    NDrawer drawer{picture, windows.GetStyle()};
};

TEST_F(NContentDataLookTest, MeasuresTextAndImage) {
    struct Case {
        NContentData content;
        NSize natural;  // the borders are 2 columns and 1 row
        int minimalWidth;
        NSize atFiveLetters;
    };
    const NContentData::ImagePosition left = NContentData::ImagePosition::Left;
    const NContentData::ImagePosition above = NContentData::ImagePosition::Above;
    const Case cases[] = {
        {{}, {0, 2}, 4, {4, 2}},
        {{.text = ""}, {0, line + 2}, 4, {4, 2}},
        {{.text = "one two"}, {7 * letter + 4, line + 2}, 3 * letter + 4, {3 * letter + 4, 2 * line + 2}},
        {{.image = NStdIcon::Help}, {20, 18}, 20, {20, 18}},
        {{.text = "ab", .image = NStdIcon::Help, .imagePosition = left},
         {2 * letter + 24, std::max(line, 16) + 2},
         2 * letter + 24,
         {2 * letter + 24, std::max(line, 16) + 2}},
        {{.text = "ab",
          .image = NStdIcon::Help,
          .imagePosition = above,
          .spacing = 10,
          .borders = NSize{0, 0}},
         {2 * letter, line + 26},
         2 * letter,
         {2 * letter, line + 26}},
    };
    for (const auto& [content, natural, minimalWidth, atFiveLetters] : cases) {
        EXPECT_EQ(content.CalcSizeWithBorders(drawer), natural);
        EXPECT_EQ(content.CalcMinimalWidth(drawer), minimalWidth);
        EXPECT_EQ(content.CalcSizeAtWidth(drawer, 5 * letter + 4), atFiveLetters);
    }
}

TEST_F(NContentDataLookTest, StandsWhereItsAlignmentSays) {
    const NContentData icon = {.image = NStdIcon::Help, .alignment = NAlignment::BottomRight};
    icon.Draw(drawer, {100, 0, 199, 59});
    EXPECT_EQ(drawer.GetPixel({182, 43}).alpha, 255);
    EXPECT_EQ(drawer.GetPixel({197, 58}).alpha, 255);
    EXPECT_EQ(drawer.GetPixel({181, 58}).alpha, 0);
    EXPECT_EQ(drawer.GetPixel({198, 58}).alpha, 0);
}
