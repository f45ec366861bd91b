#include "gui/core/NPanel.h"
#include "gui/core/NValueLoader.h"
#include "gui/definitions/NXmlLoader.h"
#include "tests/Texts.h"
#include "tests/gui/Definition.h"
#include "tests/gui/GuiTest.h"
#include "values/NValue.h"

using NXmlLoaderTest = GuiTest;

TEST_F(NXmlLoaderTest, MakesAWindowFromItsDefinition) {
    NWindow window(nullptr, "window", "");
    window.LoadFromXML(ParseDefinition(R"(
        <window id="settings" caption="Settings" closeonescape="0" savewindowsize="0">
            <Panel id="tone" caption="Tone" captiontype="small" help="Colours the sound." font="bold">
                <control id="bass" tabstop="2" posx="-20" posy="12px" enabled="0"/>
            </Panel>
            <hologram><control id="lost"/></hologram>
            <top>
                <control id="first"/>
                <left><control id="second"/></left>
                <control id="third"/>
            </top>
        </window>)"));

    EXPECT_EQ(window.GetName(), "settings");
    EXPECT_EQ(window.GetCaption(), "Settings");
    EXPECT_FALSE(window.closesOnEscape);
    EXPECT_FALSE(window.savesWindowSize);
    ASSERT_EQ(window.GetChildren().Count(), 4);

    const NControl& tone = *window.GetChildren()[0];
    EXPECT_NE(dynamic_cast<const NPanel*>(&tone), nullptr);
    EXPECT_EQ(tone.GetCaptionType(), NCaptionType::Small);
    EXPECT_EQ(tone.GetHelp(), "Colours the sound.");
    EXPECT_EQ(tone.GetStdFont(), NStdFont::Bold);
    const NControl& bass = *tone.GetChildren()[0];
    EXPECT_TRUE(bass.isTabStop);
    EXPECT_EQ(bass.GetPosition(), (NPoint{-20, 12}));
    EXPECT_FALSE(bass.IsEnabledRecursive());

    // A control joins the layout that was made last.
    ASSERT_EQ(window.GetLayouts().Count(), 2);
    EXPECT_EQ(window.GetLayouts()[0]->GetControls().Count(), 1);
    EXPECT_EQ(window.GetLayouts()[1]->GetControls()[1]->GetName(), "third");
}

TEST_F(NXmlLoaderTest, ReportsWhatCannotBeMeant) {
    const std::pair<const char*, const char*> cases[] = {
        {R"(<control layoutplacement="middle"/>)", "Invalid NAlignment identifier to parse (middle)."},
        {R"(<control><corner><control target="centre"/></corner></control>)",
         "Invalid target for corner layout."},
        {R"(<control><corner><control/></corner></control>)",
         "Could not find the required attribute "
         "(target)."},
        {R"(<control><occupyborder><control/></occupyborder></control>)",
         "Service \"add control to occupy-space layout\" is not implemented."},
    };
    for (const auto& [definition, message] : cases) {
        NWindow window(nullptr, "window", "");
        EXPECT_EQ(MessageOf([&] { window.LoadFromXML(ParseDefinition(definition)); }),
                  NString::Copy(message));
    }
}

TEST_F(NXmlLoaderTest, MakesValuesByTheirType) {
    const auto value = NLoadValue(ParseDefinition(R"(<value type="Percents" id="mix" value="0.5"/>)"));
    EXPECT_EQ(value->id, "mix");
    EXPECT_EQ(value->GetText(), "50.0%");
    EXPECT_EQ(NLoadValue(ParseDefinition(R"(<value type="colour"/>)")), nullptr);
}
