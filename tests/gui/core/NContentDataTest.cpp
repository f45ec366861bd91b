#include <gtest/gtest.h>

#include "gui/core/NContentData.h"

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
