#include "gui/core/NClipboard.h"
#include "tests/Texts.h"
#include "tests/gui/GuiTest.h"
#include "xml/NXMLItem.h"

using NClipboardTest = GuiTest;

TEST_F(NClipboardTest, GivesBackWhatWasCopied) {
    NWindow window(nullptr, "window", "");
    EXPECT_EQ(MessageOf([] { NClipboard::GetText(); }), "The clipboard is empty.");
    NClipboard::SetText(u"Schwelle \u2212 18 dB");
    EXPECT_EQ(NClipboard::GetText(), u"Schwelle \u2212 18 dB");
    screen.SetClipboard("STRING", "\xB1 3 dB");  // from old programs
    EXPECT_EQ(NClipboard::GetText(), u"\u00B1 3 dB");

    NXMLItem settings("settings");
    settings.SetAttribute("gain", 3);
    NClipboard::SetDocument("TestSettings", settings);
    EXPECT_EQ(NClipboard::GetDocument("TestSettings"), settings);
    EXPECT_EQ(MessageOf([] { NClipboard::GetText(); }), "The clipboard is empty.");
}
