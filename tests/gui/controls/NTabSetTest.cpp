#include "gui/controls/NTabSet.h"
#include "gui/core/NLayoutSwitch.h"
#include "gui/core/NPanel.h"
#include "gui/lists/NMenu.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

class NTabSetTest : public ControlTest {
protected:
    NTabSetTest() { tabs.OnNotify.Connect<&Counter::Add>(&changes); }

    /** Three tabs with a page each. */
    void AddPages() {
        pages.SetPosition({0, 40});
        pages.SetSize({200, 100});
        auto& layout = pages.AddLayout<NLayoutSwitch>();
        for (const char* const name : {"General", "Channels", "Colours"}) {
            auto& page = pages.Add<NControl>(NString::Borrow(name));
            layout.AddControl(page);
            tabs.AddItem(name, &page);
        }
    }
    void ClickTab(int index) {
        const NRect tab = tabs.GetTabRectangle(index);
        Click(tabs, {(tab.left + tab.right) / 2, tab.top + 5});
    }
    std::vector<int> GetVisiblePages() const {
        std::vector<int> visible;
        for (int i = 0; i < pages.GetChildren().Count(); ++i)
            if (pages.GetChildren()[i]->IsVisible()) visible.push_back(i);
        return visible;
    }

    NTabSet& tabs = window.Add<NTabSet>("tabs");
    NPanel& pages = window.Add<NPanel>("pages");
    Counter changes;
};

TEST_F(NTabSetTest, ShowsThePageOfTheSelectedTab) {
    tabs.SetSize({600, 22});
    AddPages();
    Show();
    EXPECT_EQ(GetVisiblePages(), std::vector{0});
    ClickTab(2);
    EXPECT_EQ(GetVisiblePages(), std::vector{2});
    TypeKey(NKey::Right);
    EXPECT_EQ(changes.count, 1);
    TypeKey(NKey::Left);
    EXPECT_EQ(GetVisiblePages(), std::vector{1});
    EXPECT_EQ(changes.count, 2);

    NXMLItem state;
    state.SetAttribute("selected", 77);
    tabs.LoadState(state);
    EXPECT_EQ(GetVisiblePages(), std::vector{2});
    EXPECT_EQ(changes.count, 2);
}

TEST_F(NTabSetTest, ScrollsTabsThatHaveNoRoom) {
    tabs.SetSize({200, 22});
    AddPages();
    Show();
    const auto isInView = [&](int index) {
        const NRect tab = tabs.GetTabRectangle(index);
        return (tab & tabs.GetClientRectangle()) == tab;
    };
    const NControl& back = *tabs.GetChildren()[0];
    const NControl& on = *tabs.GetChildren()[1];
    EXPECT_TRUE(isInView(0));
    EXPECT_FALSE(isInView(2));
    EXPECT_FALSE(back.IsEnabledRecursive());
    Click(on);
    Click(on);
    EXPECT_TRUE(isInView(2));
    EXPECT_FALSE(on.IsEnabledRecursive());
    EXPECT_EQ(tabs.GetSelected(), 0);
    tabs.SetSelected(2);
    tabs.SetSize({600, 22});
    EXPECT_TRUE(isInView(0));
}

TEST_F(NTabSetTest, SharesTheWidthAmongAll) {
    tabs.SetSize({301, 22});
    AddPages();
    tabs.SetFitAllButtons(true);
    Show();
    const NRect area = tabs.GetClientRectangle();
    EXPECT_EQ(area.Width(), 301);
    EXPECT_EQ(tabs.GetTabRectangle(0).left, area.left);
    EXPECT_EQ(tabs.GetTabRectangle(2).right, area.right);
}

TEST_F(NTabSetTest, ListsItsTabsInAMenu) {
    tabs.SetSize({200, 22});
    AddPages();
    Show();
    Click(tabs, {40, 5}, NMouseButton::Right);
    TypeKey(NKey::Down);
    TypeKey(NKey::Down);
    TypeKey(NKey::Enter);
    Pump();
    EXPECT_EQ(tabs.GetSelected(), 2);
    EXPECT_EQ(changes.count, 1);
}

TEST_F(NTabSetTest, SwitchesTheIconOfATab) {
    bool isOn = false;
    Counter checks;
    tabs.OnItemCheck.Connect<&Counter::Add>(&checks);
    tabs.SetSize({400, 22});
    tabs.AddItem("General");
    tabs.AddItem({.content = "Channels", .width = 100, .isChecked = &isOn});
    Show();
    const NRect tab = tabs.GetTabRectangle(1);
    Click(tabs, {tab.right - 10, tab.top + 5});
    EXPECT_TRUE(isOn);
    EXPECT_EQ(checks.count, 1);
    EXPECT_EQ(tabs.GetSelected(), 0);
}

TEST_F(NTabSetTest, ComesFromADefinition) {
    tabs.LoadFromXML(ParseDefinition(
        R"(<tabset fitallbuttons="1"><items><item text="One"/><item text="Two" size="70"/></items></tabset>)"));
    Show();
    tabs.SetSelected(5);
    EXPECT_EQ(tabs.GetSelected(), 1);
}
