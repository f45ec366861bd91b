#include "gui/controls/NSplitter.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

/** Separators are as thick as all gaps of the style. */
class NSplitterTest : public ControlTest {
protected:
    NSplitterTest() { splitter.SetSize({2 * 200 + TestStyle::gap, 2 * 100 + TestStyle::gap}); }

    void Load(const char* definition) { splitter.LoadFromXML(ParseDefinition(definition)); }
    int GetWidth(int child) const { return splitter.GetChildren()[child]->GetSize().width; }
    int GetHeight(int child) const { return splitter.GetChildren()[child]->GetSize().height; }

    NSplitter& splitter = window.Add<NSplitter>("splitter");
};

static constexpr auto fourCells = R"(<splitter columns="2" rows="2"><control minclientsizex="50"/>
    <control minclientsizex="50"/><control/><control/><control/></splitter>)";

TEST_F(NSplitterTest, ResizesWhatTheSeparatorsLieBetween) {
    Load(fourCells);
    Show();
    EXPECT_EQ(GetWidth(0), 200);
    EXPECT_EQ(GetHeight(0), 100);
    Press(splitter, {201, 101});  // the crossing
    MoveMouse(splitter, {161, 121});
    EXPECT_EQ(GetWidth(0), 160);
    EXPECT_EQ(GetWidth(1), 240);
    EXPECT_EQ(GetHeight(0), 120);
    EXPECT_EQ(GetHeight(3), 80);
    MoveMouse(splitter, {-500, 121});
    EXPECT_GE(GetWidth(0), 50);
    EXPECT_LE(GetWidth(0), 52);
    EXPECT_EQ(GetWidth(0) + GetWidth(1), 400);
    Release();
    MoveMouse(splitter, {300, 121});
    EXPECT_LE(GetWidth(0), 52);
}

TEST_F(NSplitterTest, KeepsProportionsInANarrowWindow) {
    Load(fourCells);
    Show();
    NXMLItem state;
    state.SetAttribute("columns0", 900.0);
    state.SetAttribute("columns1", 300.0);
    state.SetAttribute("row0", "nan");
    splitter.LoadState(state);
    EXPECT_EQ(GetWidth(0), 300);
    EXPECT_EQ(GetWidth(1), 100);
    EXPECT_EQ(GetHeight(0), 100);
    splitter.SaveState(state);
    EXPECT_EQ(state.GetAttribute("columns0"), "300");
}

TEST_F(NSplitterTest, SurvivesWhatHappensToItsCells) {
    Load(fourCells);
    Show();
    delete splitter.GetChildren()[1];
    splitter.SetGridSize(1, 2);
    EXPECT_EQ(GetWidth(0), 404);
    splitter.SetGridSize(0, 0);
    Pump();
    Load(R"(<splitter columns="-1" rows="-3"><control/></splitter>)");
    Pump();
}
