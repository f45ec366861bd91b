#include <gtest/gtest.h>

#include "gui/draw/NTextLayout.h"

/** Characters that are five pixels wide, in lines of ten. */
static std::vector<NTextElement> Measure(std::u16string_view text) {
    std::vector<NTextElement> elements;
    for (const char16_t character : text)
        elements.push_back({character, character == u'\n' || character == 7 ? 0.0 : 5.0, 10, 8});
    return elements;
}

/** Each drawn character with its place: "a0,0 b5,0". */
static std::string Place(std::u16string_view text, const NRect& rectangle, int alignment) {
    const std::vector<NTextElement> elements = Measure(text);
    std::string places;
    NTextLayout(elements, rectangle.Width(), alignment)
        .PlaceIn(rectangle, [&](int i, NPointF pen, const auto&) {
            if (elements[i].IsBreak()) return;
            if (!places.empty()) places += ' ';
            places += static_cast<char>(text[i]) + std::to_string(static_cast<int>(pen.x)) + "," +
                      std::to_string(static_cast<int>(pen.y));
        });
    return places;
}

TEST(NTextLayout, BreaksAndAlignsLines) {
    using enum NTextAlignment::Flags;
    const struct {
        std::u16string_view text;
        NRect rectangle;
        int alignment;
        std::string places;
    } cases[] = {
        {u"ab cd ef", {0, 0, 33, 99}, 0, "a0,0 b5,0 c15,0 d20,0 e0,10 f5,10"},
        {u"ab cd ef", {0, 0, 33, 99}, Justified, "a0,0 b6,0 c22,0 d28,0 e0,10 f5,10"},
        {u"ab cd ef", {0, 0, 33, 99}, Justified | SingleLine, "a0,0 b5,0 c15,0 d20,0 e30,0 f35,0"},
        {u"ab\nc", {0, 0, 9, 39}, Right | Middle, "a0,10 b5,10 c5,20"},
        {u"ab\nc", {0, 0, 10, 39}, Center | Bottom, "a1,20 b6,20 c3,30"},
        {u"abc", {10, 5, 14, 9}, Center | SingleLine, "a5,5 b10,5 c15,5"},
        {u"ab\ncd", {0, 0, 99, 99}, SingleLine, "a0,0 b5,0"},
        {u"abcde", {0, 0, 12, 99}, 0, "a0,0 b5,0 c0,10 d5,10 e0,20"},
        {u"a/b/cde", {0, 0, 22, 99}, 0, "a0,0 /5,0 b10,0 /15,0 c0,10 d5,10 e10,10"},
        {u"a\n\nb", {0, 0, 99, 99}, 0, "a0,0 b0,20"},
        {u"a\7b", {0, 0, 99, 99}, 0, "a0,0 b5,0"},
        {u"a b c d", {0, 10, 4, 25}, Middle, "a0,10 b0,20"},
        {u"abc", {0, 0, 3, 99}, 0, ""},
        {u"", {0, 0, 99, 99}, Middle, ""},
    };
    for (const auto& [text, rectangle, alignment, places] : cases)
        EXPECT_EQ(Place(text, rectangle, alignment), places);
}

TEST(NTextLayout, MeasuresTexts) {
    const auto size = [](std::u16string_view text, int width) {
        return NTextLayout(Measure(text), width, 0).GetSize();
    };
    EXPECT_EQ(size(u"ab cd ef", 34), (NSize{25, 20}));
    EXPECT_EQ(size(u"ab cd ef", 40), (NSize{40, 10}));
    EXPECT_EQ(size(u"abc\n", 99), (NSize{15, 10}));
    EXPECT_EQ(size(u"abc\n\n", 99), (NSize{15, 20}));
    EXPECT_EQ(size(u"", 99), NSize());
    EXPECT_EQ(NTextLayout::GetWidestWord(Measure(u"ab cde\nf")), 15);
}
