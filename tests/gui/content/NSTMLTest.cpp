#include <gtest/gtest.h>

#include "gui/content/NContentData.h"
#include "gui/content/NSTML.h"
#include "tests/Fuzz.h"
#include "tests/gui/GuiTest.h"

class NSTMLTest : public GuiTest {
protected:
    static NContentData Show(std::string_view markup) {
        return {.customItem = NSTML::Read(NString::Copy(markup)), .borders = NSize{0, 0}};
    }
    void Draw(const NContentData& content) {
        drawer.FillRectangle(picture.GetRect(), ground, NColorOp::Copy);
        content.Draw(drawer, picture.GetRect());
    }

    /** The colour of a letter in the first line by its initial, as a capital for one on a box of its own. */
    char GetInk(int index) const {
        const NColor box = drawer.GetPixel({index * letter, 0});
        const auto distance = [box](NColor color) {
            return std::abs(color.red - box.red) + std::abs(color.green - box.green) +
                   std::abs(color.blue - box.blue);
        };
        NColor ink = box;
        for (int y = 0; y < line; ++y) {
            for (int x = index * letter; x < (index + 1) * letter; ++x)
                ink = std::max(ink, drawer.GetPixel({x, y}),
                               [&](NColor a, NColor b) { return distance(a) < distance(b); });
        }
        if (ink == box) return ' ';
        const auto isBright = [](std::uint8_t channel) { return channel > 128; };
        const char name = "kbg?r??w"[isBright(ink.red) * 4 + isBright(ink.green) * 2 + isBright(ink.blue)];
        return static_cast<char>(box == ground ? name : std::toupper(name));
    }

    static constexpr NColor ground = NColor::FromRGB(60, 60, 60);

    const NFont& font = windows.GetStyle().GetFont(NStdFont::Normal);
    const int letter = font.GetTextWidth("m");
    const int line = font.GetLineHeight();
    NBitmap picture{{300, 100}};
    NDrawer drawer{picture, windows.GetStyle()};
};

TEST_F(NSTMLTest, TakesTheRoomOfItsParts) {
    const int icon = 16;
    const struct {
        const char* markup;
        int letters;  // of the width that there is
        NSize size;
    } cases[] = {
        {"", 9, {0, 0}},
        {"<p>", 9, {0, line}},
        {"ab cd", 5, {5 * letter, line}},
        {"ab cd", 4, {2 * letter, 2 * line}},
        {"<p singleline=1>ab cd", 4, {5 * letter, line}},
        {"a&#10;b", 9, {letter, 2 * line}},
        {"<p>a</p> <p>  b</p> ", 9, {letter, 2 * line}},
        {"<center>a</center>b", 9, {letter, 2 * line}},
        {"a<b>b</b>c", 9, {3 * letter, line}},
        {"</b></ci></p></tr></td></li></x>a<x>b", 9, {2 * letter, line}},
        {"a<img icon=save>", 9, {letter + icon, std::max(line, icon)}},
        {"<img number=3>", 9, {0, line}},

        {"<hline>", 9, {13, 13}},
        {"<HLine Size=3 VSpace=0>a", 9, {13, 3 + line}},
        {"<rectangle>", 9, {1, 1}},
        {"<rectangle width=20 height=30>", 9, {20, 30}},
        {"<rectangle width=checkboxiconsize height=50%>", 9, {20, 1}},

        {"<tr>lost<td>a</td>lost<td>b", 9, {2 * (letter + 4), line + 4}},
        {"<tr><td autosize=1>ab cd<td width=30 padding=0>e</tr>f", 9, {5 * letter + 34, 2 * line + 4}},
        {"<tr padding=3 border=1 cellspaces=5><td padding=0>a<td padding=0>b",
         9,
         {2 * letter + 13, line + 8}},
        {"<tr height=40><td>a", 9, {letter + 4, 40}},
        {"<tr><td><tr><td>a</td></tr>b</td></tr>c", 9, {letter + 8, 3 * line + 8}},
        {"<li>ab cd</li>", 6, {icon + 4 + 2 * letter + 4, 2 * line + 4}},
    };
    for (const auto& [markup, letters, size] : cases)
        EXPECT_EQ(Show(markup).CalcSizeAtWidth(drawer, letters * letter), size) << markup;
}

TEST_F(NSTMLTest, BecomesAsNarrowAsItsHeightAllows) {
    const NContentData words = Show("one two three<p>four");
    EXPECT_EQ(words.CalcSizeWithBorders(drawer), (NSize{13 * letter, 2 * line}));
    EXPECT_EQ(words.CalcMinimalWidth(drawer), 5 * letter);
    EXPECT_EQ(words.CalcWidthAtHeight(drawer, 3 * line), 7 * letter);
    EXPECT_EQ(words.CalcWidthAtHeight(drawer, line), 13 * letter);

    const NContentData table = Show("<tr><td width=25%>one two<td>three");
    const int natural = 4 * (7 * letter + 4);
    EXPECT_EQ(table.CalcSizeWithBorders(drawer), (NSize{natural, line + 4}));
    EXPECT_EQ(table.CalcSizeAtWidth(drawer, natural).height, line + 4);
    EXPECT_EQ(table.CalcSizeAtWidth(drawer, natural - 1).height, 2 * line + 4);
}

TEST_F(NSTMLTest, SharesTheRoomOfARow) {
    const struct {
        std::vector<std::string> cells;
        std::vector<int> widths;
    } cases[] = {
        {{"", ""}, {150, 150}},
        {{"", "", ""}, {99, 99, 102}},
        {{"width=20%", "", ""}, {60, 120, 120}},
        {{"width=100%", ""}, {300}},
        {{"width=30%", "width=30%"}, {90, 90}},
        {{"width=46", "", ""}, {50, 125, 125}},
        {{"width=checkboxiconsize", "width=50%", ""}, {24, 138, 138}},
        {{"autosize=1", ""}, {4, 296}},
    };
    for (const auto& [cells, widths] : cases) {
        std::string markup = "<tr height=9>";
        for (const std::string& cell : cells) {
            const bool isEven = markup.ends_with("FF0000>");
            markup += "<td " + cell + (isEven ? " fill=0000FF>" : " fill=FF0000>");
        }
        Draw(Show(markup));
        std::vector<int> found;
        NColor last = ground;
        for (int x = 0; x < 300; ++x) {
            const NColor color = drawer.GetPixel({x, 0});
            if (color != std::exchange(last, color) && color != ground) found.push_back(0);
            if (color != ground) ++found.back();
        }
        EXPECT_EQ(found, widths) << markup;
    }
}

TEST_F(NSTMLTest, DrawsEachLetterInItsStyle) {
    const struct {
        const char* markup;
        std::string inks;
    } cases[] = {
        {"<cred>m<cgreen>m</cgreen>m</cred>m", "rgrw"},
        {"</cred>m<cred><cgreen>m</cred>m</cgreen>m", "wgrw"},
        {"<tagset name=hot><b><cred></tagset>m<hot>m</hot>m", "wrw"},
        {"<tagset name=x><cred></tagset><tagset name=y><x><cblue></cblue></tagset><Y>m</Y>m", "rw"},
        {"m<ci>m</ci>m</ci><ci>m", "wKwK"},
        {"<p invert=1><cred>m</cred><ci>m</ci>", "KW"},
        {"<alpha value=0>m</alpha>m<alpha value=256>m<alpha>m", " w w"},
    };
    for (const auto& [markup, inks] : cases) {
        Draw(Show(markup));
        std::string found;
        for (int i = 0; i < std::ssize(inks); ++i) found += GetInk(i);
        EXPECT_EQ(found, inks) << markup;
    }
}

TEST_F(NSTMLTest, KeepsWhatStandsBeforeAMistake) {
    const auto repeat = [](int count, std::string_view text) {
        std::string all;
        for (int i = 0; i < count; ++i) all += text;
        return all;
    };
    const std::string markups[] = {
        "<p",
        "<hline vspace=16384>",
        "<tr height=99999999999%>",
        repeat(9, "<tr><td autosize=1>"),
        repeat(9, "<li>"),
        repeat(101, "<tagset name=a></tagset>"),
        "<tagset name=a><a></tagset><a>",
        "<tagset name=a><a><a></tagset><a>",
        "<tagset name=a>" + repeat(5001, "<b>") + "</tagset><a></a>",
    };
    for (const std::string& markup : markups) {
        NSTML text;
        EXPECT_THROW(text.Add(NString::Copy("mm" + markup), {}), NException) << markup.substr(0, 50);
        Draw(Show("mm" + markup));
        EXPECT_EQ(GetInk(1), 'w') << markup.substr(0, 50);
    }
}

TEST_F(NSTMLTest, StandsAnyMarkup) {
    const std::vector<std::string> markups = {
        "<tr height=50% padding=2 border=1><td autosize=1 width=20%>a b<td valign=bottom "
        "fill=10203040>c</tr>",
        "<tagset name=x><b><cred></tagset><x>a</x><li size=1>b<img icon=save></li><ci>c</ci><p invert=1>d",
        "<hline size=2 hspace=1000>a&#10;b<indicator min=-1 max=1e308 value=nan width=100% height=10>",
        "<justify singleline=1>a b c<alpha value=9>d<rectangle width=maxstdiconsizex height=16383 "
        "align=right>",
    };
    Fuzz(markups, [&](const std::string& markup) {
        const NContentData content = Show(markup);
        content.Draw(drawer, picture.GetRect());
        content.CalcMinimalWidth(drawer);
        content.CalcWidthAtHeight(drawer, 50);
        const NSize natural = content.CalcSizeWithBorders(drawer);
        EXPECT_GE(natural.width, 0);
        EXPECT_GE(natural.height, 0);
    });
}

TEST_F(NSTMLTest, ShowsTheImagesOfTheProgramInEveryCopy) {
    NBitmap lamp({10, 10});
    NDrawer(lamp).FillRectangle(lamp.GetRect(), NColor::FromRGB(255, 0, 0), NColorOp::Copy);
    const auto text = NSTML::Read("<img number=3><img id=lamp>");
    text->SetImage(3, &lamp);

    const NContentDataRef caption = NContentData{.customItem = text, .borders = NSize{0, 0}};
    NContentDataRef copy = caption;
    copy.Edit([](NContentData& content) { content.textOpacity = 128; });
    Draw(*copy);
    EXPECT_EQ(drawer.GetPixel({9, 9}), NColor::FromRGB(255, 0, 0));
    EXPECT_EQ(drawer.GetPixel({10, 9}), ground);
}

TEST_F(NSTMLTest, ShowsNamesFromOutsideAsTheyAre) {
    const NString name = "<b>a & b";
    EXPECT_EQ(Show("").CalcNaturalHeight(drawer), 0);
    const NContentData shown = {.customItem = NSTML::Read(NSTML::Escape(name)), .borders = NSize{0, 0}};
    EXPECT_EQ(shown.CalcSizeWithBorders(drawer).width, name.Length() * letter);
}
