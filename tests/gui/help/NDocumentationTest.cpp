#include <set>

#include "gui/content/NSTML.h"
#include "gui/content/NSTMLToHTML.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NKnob.h"
#include "gui/controls/NSwitcher.h"
#include "gui/help/NDocumentation.h"
#include "gui/help/NHelpPage.h"
#include "gui/help/NHelpWindow.h"
#include "streams/NEncoding.h"
#include "tests/gui/controls/ControlTest.h"
#include "values/NValueNumber.h"

class NDocumentationTest : public ControlTest {
protected:
    NValueNumber<double> gain{0, 10, 1};
    NKnob& knob = window.Add<NKnob>("gain", &gain);
};

/** The pictures that a page shows. */
static std::set<std::string> FindImages(const std::string& page) {
    std::set<std::string> images;
    const std::string tag = "src=\"";
    for (std::size_t start = 0; (start = page.find(tag, start)) != std::string::npos;) {
        start += tag.size();
        images.insert(page.substr(start, page.find('"', start) - start));
    }
    return images;
}

static int Count(const std::string& page, const std::string& text) {
    int count = 0;
    for (std::size_t start = 0; (start = page.find(text, start)) != std::string::npos; ++start) ++count;
    return count;
}

TEST_F(NDocumentationTest, WritesAPageWithPictures) {
    knob.SetHelp(u"<name>Größe</name> makes it <value>louder</value>.");
    auto& second = window.Add<NKnob>("second", &gain);
    second.SetHelp("<name><img icon=left> knob</name> The <img icon=left> does the same.");
    Show();
    std::filesystem::create_directory(folder / "images");
    folder.Write("images/holiday.png", "a file of the user");

    const NString path = folder.Path("manual.htm");
    NDocumentation(window, path).Write();
    const std::string page = folder.Read("manual.htm");
    NDocumentation(window, path).Write();
    EXPECT_EQ(folder.Read("manual.htm"), page);
    EXPECT_EQ(Count(page, "xhtml"), 0) << "may open in a text editor";

    const std::set<std::string> images = FindImages(page);
    EXPECT_EQ(images.size(), 4);  // the window, both knobs, and one for their kind
    for (const std::string& image : images) EXPECT_TRUE(std::filesystem::exists(folder / image)) << image;
    EXPECT_EQ(folder.Read("images/holiday.png"), "a file of the user");

    EXPECT_EQ(Count(page, "<span class=\"value\">louder</span>"), 1);
    EXPECT_EQ(Count(page, "Größe</h3>"), 1);
    EXPECT_EQ(Count(page, "The the does the same."), 1);
    EXPECT_EQ(Count(page, "<h2>Knob</h2>"), 1);
}

TEST_F(NDocumentationTest, TellsOnceWhatNeighboursShare) {
    window.Add<NKnob>("second", &gain).SetHelp("<name>Gain</name>");
    knob.SetHelp("<name>Gain</name>");
    Show();
    EXPECT_EQ(window.CollectHelpTexts().Count(), 1);
    NDocumentation(window, folder.Path("manual.htm")).Write();
    EXPECT_EQ(Count(folder.Read("manual.htm"), "Gain</h3>"), 1);
}

TEST_F(NDocumentationTest, LeavesOutWhatNobodyReads) {
    knob.SetHelp("<name>Gain</name>");
    knob.isDocumented = false;
    Show();
    NDocumentation(window, folder.Path("manual.htm")).Write();
    EXPECT_EQ(FindImages(folder.Read("manual.htm")), std::set<std::string>{"images/window.png"});
    NDocumentation(knob, folder.Path("manual.htm")).Write();
    EXPECT_EQ(Count(folder.Read("manual.htm"), "Gain</h3>"), 1) << "somebody has asked for it";
}

TEST_F(NDocumentationTest, DescribesAControlOfADialog) {
    NWindow dialog(&window, "dialog", "Dialog");
    auto& size = dialog.Add<NKnob>("size", &gain);
    const auto countKnobs = [&](NControl& control) {
        NDocumentation(control, folder.Path("manual.htm")).Write();
        return Count(folder.Read("manual.htm"), "<h2>Knob</h2>");
    };
    Show();
    dialog.Show();
    Pump();
    EXPECT_EQ(countKnobs(size), 1);
    EXPECT_EQ(countKnobs(dialog), 0);  // the editor's page tells of all kinds
}

TEST_F(NDocumentationTest, HelpsWithAControlOrWithTheOneAroundIt) {
    auto& switcher = window.Add<NSwitcher>("mode", &gain);
    EXPECT_EQ(NHelpPage(knob).GetTitle(), "Knob");
    ASSERT_FALSE(switcher.GetChildren().IsEmpty());
    const NHelpPage arrow(*switcher.GetChildren()[0]);
    EXPECT_EQ(&arrow.GetControl(), &switcher);
    EXPECT_EQ(arrow.GetTitle(), "Switcher");
    EXPECT_TRUE(NHelpPage(window.Add<NContainer>("empty")).IsEmpty());
}

TEST_F(NDocumentationTest, AnswersF1WithAWindow) {
    NHelpWindow::Install(windows);
    Show();
    MoveMouse(knob, {5, 5});
    TypeKey(NKey::F1);
    ASSERT_EQ(windows.GetWindows().Count(), 2);
    const NWindow& help = *windows.GetWindows()[1];
    EXPECT_TRUE(help.IsWindowVisible());
    EXPECT_EQ(help.GetCaption(), "Knob");
    TypeKey(NKey::Escape);
    EXPECT_EQ(windows.GetWindows().Count(), 1);
}

TEST_F(NDocumentationTest, HelpsInSpiteOfAMistakeInOneText) {
    NDrawer drawer = window.GetMeasuringDrawer();
    const auto measure = [&] {
        const NContentData page = {.customItem = NHelpPage(knob).MakeText()};
        return page.CalcSizeAtWidth(drawer, 440).height;
    };
    knob.SetHelp("Louder");
    const int height = measure();
    knob.SetHelp("Louder < softer");
    EXPECT_EQ(measure(), height);
}

TEST(NSTMLToHTML, KeepsWhatBrowsersKnow) {
    const struct {
        NString markup;
        NString html;
    } cases[] = {
        {"<NAME>Gain</name> <b>up</b>", "<span class=\"name\">Gain</span> <b>up</b>"},
        {"<shortcutnop>F1</shortcutnop>", "<span class=\"shortcutnop\">F1</span>"},
        {"<l1>a</l1><l2>b</l2><p>c</p><p/>", "<h2>a</h2><h1>b</h1><br />c<p/>"},
        {"<p singleline=1>a & b", "<p singleline=1>a & b"},
    };
    for (const auto& [markup, html] : cases) EXPECT_EQ(NSTMLToHTML(markup), html);
}
