#include <random>

#include "gui/lists/NTreeControl.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

// TestStyle's rows are 20 pixels high, its frames 2 wide. Each level steps in by 14.
class NTreeControlTest : public ControlTest {
protected:
    NTreeControlTest() { tree.SetSize({200, 104}); }

    /** Names show the path: 0, 00, 01, ... */
    static std::unique_ptr<NTreeItem> MakeTree(const NString& name, int depth) {
        auto item = std::make_unique<NTreeItem>(name);
        for (int i = 0; depth > 0 && i < 3; ++i)
            item->Add(MakeTree(name + NString::FromInteger(i), depth - 1));
        return item;
    }
    std::vector<std::string> GetRows() const {
        std::vector<std::string> rows;
        for (int i = 0; i < tree.GetItemCount(); ++i) rows.push_back(NToUTF8(tree.GetRow(i).GetText()));
        return rows;
    }
    static void ListDisplayed(NTreeItem& item, std::vector<std::string>& rows) {
        rows.push_back(NToUTF8(item.GetText()));
        if (!item.IsOpen()) return;
        for (const auto& child : item.GetChildren()) ListDisplayed(*child, rows);
    }
    NTreeItem& Find(const char* path) {
        NTreeItem* item = tree.GetRoot();
        for (int length = 2; length <= static_cast<int>(std::string_view(path).size()); ++length)
            item = item->FindChild(NString::Copy(std::string_view(path).substr(0, length)));
        return *item;
    }
    std::string GetSelected() const { return NToUTF8(tree.GetSelectedItem()->GetText()); }
    std::string GetTop() const { return NToUTF8(tree.GetRow(tree.GetFirstVisible()).GetText()); }
    void ClickAt(int row, int x) { Click(tree, {x, 2 + 20 * row + 10}); }

    NTreeControl& tree = window.Add<NTreeControl>("tree");
    Counter changes;
};

TEST_F(NTreeControlTest, OpensClosesAndSelectsWithTheMouse) {
    Counter opened;
    tree.SetRoot(MakeTree("0", 2));
    tree.OnSelectionChange.Connect<&Counter::Add>(&changes);
    tree.OnItemOpen.Connect<&Counter::Add>(&opened);
    Show();
    EXPECT_EQ(GetSelected(), "0");
    ClickAt(1, 4 + 14 + 5);  // the expander of 00
    EXPECT_EQ(GetRows(),
              (std::vector<std::string>{"0", "00", "01", "010", "011", "012", "02", "020", "021", "022"}));
    EXPECT_EQ(GetSelected(), "0");
    ClickAt(3, 100);
    EXPECT_EQ(GetSelected(), "010");
    ClickAt(2, 4 + 14 + 5);
    EXPECT_EQ(GetSelected(), "01");
    EXPECT_EQ(changes.count, 2);
    EXPECT_EQ(opened.count, 2);

    tree.showsRoot = false;
    tree.Actualise();
    EXPECT_EQ(GetRows()[0], "00");
    EXPECT_EQ(GetSelected(), "01");
}

TEST_F(NTreeControlTest, ADoubleClickStaysOnARowThatIsCutOff) {
    tree.SetRoot(MakeTree("0", 2));
    tree.SetSize({200, 114});  // five rows, and half of one
    Show();
    for (int press = 0; press < 2; ++press) {
        screen.Click(tree.GetScreenOrigin() + NPoint{100, 105});
        Pump();
        EXPECT_EQ(GetSelected(), "01");
    }
    EXPECT_FALSE(Find("01").IsOpen());
}

TEST_F(NTreeControlTest, FollowsTheKeys) {
    tree.SetRoot(MakeTree("0", 2));
    tree.SetSize({200, 114});  // five rows, and half of one
    Show();
    struct Case {
        int key;
        const char* selected;
        const char* top;
    };
    static constexpr Case cases[] = {
        {NKey::Down, "00", "0"},        {NKey::Enter, "00", "0"},  {NKey::Down, "01", "0"},
        {NKey::PageDown, "020", "010"}, {NKey::End, "022", "012"}, {NKey::Down, "022", "012"},
        {NKey::Home, "0", "0"},         {NKey::Up, "0", "0"},      {NKey::Space, "0", "0"},
        {NKey::Down, "0", "0"},
    };
    for (const Case& c : cases) {
        TypeKey(c.key);
        EXPECT_EQ(GetSelected(), c.selected) << c.key;
        EXPECT_EQ(GetTop(), c.top) << c.key;
    }
}

TEST_F(NTreeControlTest, ShowsWhatIsLeftWhateverGoes) {
    std::mt19937 random(1);
    Show();
    for (int round = 0; round < 50; ++round) {
        tree.SetRoot(MakeTree("0", 3));
        while (tree.GetItemCount() > 1) {
            const auto pick = [&] {
                return static_cast<int>(random() % static_cast<unsigned>(tree.GetItemCount()));
            };
            tree.SetFocusedItem(pick());
            tree.SetFirstVisible(pick());
            NTreeItem& item = tree.GetItem(pick());
            if (random() % 4) {
                tree.SetItemOpen(item, !item.IsOpen());
            } else {
                tree.DeleteItem(item);
            }
            std::vector<std::string> expected;
            if (tree.GetRoot()) ListDisplayed(*tree.GetRoot(), expected);
            ASSERT_EQ(GetRows(), expected);
            ASSERT_EQ(tree.GetSelectedItem() != nullptr, tree.GetItemCount() > 0);
        }
        Pump();
    }
}

TEST_F(NTreeControlTest, KeepsSelectionAndViewOnTheirItems) {
    tree.SetRoot(MakeTree("0", 3));
    Show();
    tree.SetSelectedItem(Find("0112"));
    tree.SetFirstVisible(tree.GetFocusedIndex());
    tree.SetItemOpen(Find("00"), false);
    EXPECT_EQ(GetSelected(), "0112");
    EXPECT_EQ(GetTop(), "0112");
    tree.SetItemOpen(Find("01"), false);
    EXPECT_EQ(GetSelected(), "01");
    EXPECT_EQ(GetTop(), "01");
    tree.DeleteItem(Find("01"));
    EXPECT_EQ(GetSelected(), "00");
}

TEST_F(NTreeControlTest, RestoresWhatIsStillThere) {
    tree.showsItemChecks = true;
    tree.SetRoot(MakeTree("a", 3));
    Show();
    tree.SetItemOpen(Find("a1"), false);
    Find("a10").SetCheck(NCheckBoxState::On);
    tree.SetSelectedItem(Find("a022"));
    NXMLItem state;
    EXPECT_TRUE(tree.SaveState(state));

    tree.SetRoot(MakeTree("A", 2));
    tree.OnSelectionChange.Connect<&Counter::Add>(&changes);
    tree.LoadState(state);
    Pump();
    EXPECT_EQ(GetSelected(), "A02");
    EXPECT_FALSE(Find("A1").IsOpen());
    EXPECT_EQ(Find("A10").GetCheck(), NCheckBoxState::On);
    EXPECT_EQ(changes.count, 1);
}

TEST_F(NTreeControlTest, IsReadFromADefinition) {
    tree.LoadFromXML(ParseDefinition(R"(
        <treecontrol showroot="0"><item text="Root">
            <item text="Drums" open="0" selected="1"><item text="Kick"/></item>
            <item text="Bass"><item text="Finger" enabled="0"/></item>
        </item></treecontrol>)"));
    EXPECT_EQ(GetRows(), (std::vector<std::string>{"Drums", "Bass", "Finger"}));
    EXPECT_EQ(GetSelected(), "Drums");
    EXPECT_FALSE(tree.GetRow(2).isEnabled);
}
