#include "gui/core/NLayoutGrid.h"
#include "tests/gui/Definition.h"
#include "tests/gui/GuiTest.h"

struct PlacedControl {
    const char* name;
    NRect place;
};

/** What a definition makes of an area. Gaps are 4, unless a layout says otherwise. */
struct LayoutCase {
    const char* rule;
    NSize area;
    const char* definition;
    std::vector<PlacedControl> controls;
};

static const LayoutCase layoutCases[] = {
    {"a side is as wide as its widest control, and leaves the rest behind a gap",
     {200, 100},
     R"(<left><control id="a" sizex="40" sizey="20" layoutratiox="0" layoutratioy="0" layoutplacement="left,top"/>
              <control id="b" sizex="60" sizey="30" layoutratiox="0" layoutratioy="0" layoutplacement="left,top"/></left>
        <control id="rest" clientlayout="1"/>)",
     {{"a", {0, 0, 39, 19}}, {"b", {0, 24, 59, 53}}, {"rest", {64, 0, 199, 99}}}},
    {"controls share the free room along the strip by their ratios, and are as wide as the strip",
     {200, 104},
     R"(<right><control id="a" minclientsizex="40"/><control id="b" minclientsizex="60" layoutratioy="300"/></right>
        <control id="rest" clientlayout="1"/>)",
     {{"a", {140, 0, 199, 24}}, {"b", {140, 29, 199, 103}}, {"rest", {0, 0, 135, 103}}}},
    {"the last one gets what the division leaves",
     {10, 401},
     R"(<vertical layoutspace="-4"><control id="a"/><control id="b"/><control id="c" layoutratioy="200"/></vertical>)",
     {{"a", {0, 0, 9, 99}}, {"b", {0, 100, 9, 199}}, {"c", {0, 200, 9, 400}}}},
    {"a progress bar keeps its height",
     {100, 100},
     R"(<vertical><progressbar id="bar"/><control id="rest"/></vertical>)",
     {{"bar", {0, 0, 99, 21}}, {"rest", {0, 26, 99, 99}}}},
    {"borders shrink a control inside its cell, spaces widen the gap behind it",
     {100, 20},
     R"(<horizontal><control id="a" layoutborderx="3" layoutbordery="2" space="6"/><control id="b"/></horizontal>)",
     {{"a", {3, 2, 41, 17}}, {"b", {55, 0, 99, 19}}}},
    {"at the end a control stands one row short, in the middle it is nearer to the start",
     {100, 50},
     R"(<top><control id="a" sizex="10" sizey="31" layoutratiox="0" layoutratioy="0"/>
             <control id="b" sizex="17" sizey="10" layoutratiox="0" layoutratioy="0" layoutplacement="right,bottom"/>
             <control id="c" sizex="20" sizey="10" layoutratiox="0" layoutratioy="0" layoutplacement="left,center"/></top>)",
     {{"a", {0, 0, 9, 30}}, {"b", {13, 20, 29, 29}}, {"c", {35, 10, 54, 19}}}},
    {"the columns of a grid are as wide as their controls, those with a ratio get the rest",
     {200, 100},
     R"(<grid columns="2">
          <control id="a" sizex="30" sizey="20" layoutratiox="0"/><control id="b" minclientsizey="10"/>
          <control id="c" sizex="50" sizey="10" layoutratiox="0"/><control id="d" minclientsizey="30"/>
          <control id="e" hspan="2" minclientsizey="10"/></grid>
        <control id="rest" clientlayout="1"/>)",
     {{"a", {0, 0, 29, 19}},
      {"b", {54, 0, 199, 19}},
      {"d", {54, 24, 199, 53}},
      {"e", {0, 58, 199, 67}},
      {"rest", {0, 72, 199, 99}}}},
    {"what spans more columns than a grid has takes as many cells",
     {100, 100},
     R"(<grid columns="2"><control id="a" hspan="4" minclientsizey="10"/><control id="b" minclientsizey="10"/></grid>)",
     {{"a", {0, 0, 99, 9}}, {"b", {0, 14, 95, 23}}}},
    {"the rows of a grid share its height when it says so",
     {100, 100},
     R"(<grid columns="1" verticalfill="1"><control id="a" sizey="20" layoutratioy="0"/><control id="b"/></grid>)",
     {{"a", {0, 0, 99, 19}}, {"b", {0, 24, 99, 99}}}},
    {"a corner keeps its row and its column free",
     {100, 80},
     R"(<corner><control target="corner0" minclientsizex="30" minclientsizey="20" layoutratiox="0" layoutratioy="0"/>
                <control id="top" target="top" minclientsizey="10"/></corner>
        <control id="rest" clientlayout="1"/>)",
     {{"top", {34, 0, 99, 19}}, {"rest", {34, 24, 99, 79}}}},
    {"of alternatives the visible one is placed",
     {200, 50},
     R"(<overlay><control id="hidden" visible="0" sizex="150"/>
                 <control id="shown" sizex="80" layoutratiox="0"/></overlay>
        <control id="rest" clientlayout="1"/>)",
     {{"shown", {0, 0, 79, 49}}, {"rest", {83, 0, 199, 49}}}},
    {"an empty border has a width at each side",
     {100, 100},
     R"(<occupyborder x1="5" y1="6" x2="7" y2="8"/><control id="rest" clientlayout="1"/>)",
     {{"rest", {5, 6, 92, 91}}}},
};

/** What a definition needs at least. */
struct NeedCase {
    const char* rule;
    const char* definition;
    NSize need;
};

static const NeedCase needCases[] = {
    {"no gap hangs in the air",
     R"(<left><control minclientsizex="60" minclientsizey="20"/></left>)",
     {60, 20}},
    {"a gap stands before what follows",
     R"(<left><control minclientsizex="60"/></left><control clientlayout="1" minclientsizex="10"/>)",
     {74, 0}},
    {"each gets what it needs, in proportion",
     R"(<vertical><control minclientsizey="30"/><control minclientsizey="10"/></vertical>)",
     {4, 64}},
    {"one of several has room for the largest",
     R"(<overlay><control minclientsizex="100" minclientsizey="50"/>
                 <control visible="0" minclientsizex="200" minclientsizey="30"/></overlay>)",
     {200, 50}},
    {"a hidden control needs nothing", R"(<top><control visible="0" minclientsizey="30"/></top>)", {0, 0}},
    {"children without a layout need their place",
     R"(<control posx="10" posy="5" sizex="30" sizey="20"/>)",
     {40, 25}},
};

using LayoutTest = GuiTest;

static const NControl* FindChild(const NControl& parent, const char* name) {
    for (const NControl* child : parent.GetChildren())
        if (child->GetName() == NString::Copy(name)) return child;
    return nullptr;
}

TEST_F(LayoutTest, PlacesControlsAsTheirDefinitionsSay) {
    for (const auto& [rule, area, definition, controls] : layoutCases) {
        NWindow window(nullptr, "layout", "");
        window.autodetectsMinimalSize = false;
        NControl& parent = window.Add<NControl>("area");
        parent.LoadFromXML(ParseDefinition(std::string("<control>") + definition + "</control>"));
        parent.LayoutChildren();
        parent.SetSize(area);
        window.PrepareWindowForShow();
        for (const auto& [name, place] : controls) {
            EXPECT_EQ(FindChild(parent, name)->GetRectangleInParent(), place) << name << ": " << rule;
        }
    }
}

TEST_F(LayoutTest, AGridHasNoEmptyRowsLeftBehind) {
    NWindow window(nullptr, "layout", "");
    auto& grid = window.AddLayout<NLayoutGrid>(2);
    NControl* controls[5];
    for (NControl*& control : controls) {
        control = &window.Add<NControl>();
        control->SetMinimalSize({10, 10});
        grid.AddControl(*control);
    }
    const auto height = [&] {
        NLayoutNeeds needs;
        grid.Measure(needs, NLayout::Minimal);
        return needs.taken.height;
    };
    EXPECT_EQ(height(), 3 * 14);
    delete controls[4];
    EXPECT_EQ(height(), 2 * 14);
    grid.RemoveControl(*controls[0]);
    EXPECT_EQ(height(), 2 * 14);
    grid.AddControl(*controls[0]);
    EXPECT_EQ(height(), 3 * 14);
    grid.SetColumnCount(1);
    EXPECT_EQ(grid.GetControls().Count(), 2);
}

TEST_F(LayoutTest, MeasuresWhatDefinitionsNeed) {
    for (const auto& [rule, definition, need] : needCases) {
        NWindow window(nullptr, "layout", "");
        NControl& parent = window.Add<NControl>("area");
        parent.LoadFromXML(ParseDefinition(std::string("<control>") + definition + "</control>"));
        parent.LayoutChildren();
        EXPECT_EQ(parent.GetMinimalSize(), need) << rule;
    }
}
