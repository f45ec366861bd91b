#include <random>

#include "gui/lists/NListBox.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

// TestStyle's rows are 20 pixels high, its frames 2 wide. The scroll bar takes 15 pixels.
class NListBoxTest : public ControlTest {
protected:
    static NList<std::unique_ptr<NRowItem>> MakeRows(int count) {
        NList<std::unique_ptr<NRowItem>> rows;
        for (int i = 0; i < count; ++i) rows.Add(std::make_unique<NRowItem>(NString::FromInteger(i)));
        return rows;
    }
    void SetClientSize(NSize size) { list.SetSize(size + NSize{19, 4}); }
    void ClickRow(int index, int key = 0) {
        const NRect row = list.GetItemRect(index);
        if (key) HoldKey(key);
        Click(list, {row.right - 2, row.top + 2});
        if (key) ReleaseKey(key);
    }
    std::vector<int> GetSelected() const {
        std::vector<int> selected;
        for (int i = 0; i < list.GetItemCount(); ++i)
            if (list.GetRow(i).isSelected) selected.push_back(i);
        return selected;
    }
    std::string GetOrder() const {
        std::string order;
        for (int i = 0; i < list.GetItemCount(); ++i) order += static_cast<char>(list.GetRow(i).GetText()[0]);
        return order;
    }

    NListBox& list = window.Add<NListBox>("list");
    Counter changes;
};

TEST_F(NListBoxTest, ScrollsByWholeRows) {
    struct Case {
        int columns, count, first;
        int expectedFirst, lastInView;
    };
    static constexpr Case cases[] = {
        {1, 10, 0, 0, 2}, {1, 10, 4, 4, 6},  {1, 10, 9, 8, 9}, {1, 2, 1, 0, 1},
        {1, 0, 5, 0, -1}, {3, 20, 7, 6, 14}, {3, 10, 9, 6, 9}, {3, 6, 3, 0, 5},
    };
    SetClientSize({300, 50});
    Show();
    for (const Case& c : cases) {
        list.SetColumnCount(c.columns);
        list.SetItems(MakeRows(c.count));
        list.SetFirstVisible(c.first);
        EXPECT_EQ(list.GetFirstVisible(), c.expectedFirst) << c.columns << " columns of " << c.count;
        EXPECT_TRUE(list.GetItemRect(c.expectedFirst - 1).IsEmpty());
        EXPECT_EQ(list.GetItemRect(c.lastInView).IsEmpty(), c.count == 0);
        EXPECT_TRUE(list.GetItemRect(c.lastInView + 1).IsEmpty());
    }
}

TEST_F(NListBoxTest, SelectsWhatIsPaintedUnderTheMouse) {
    std::mt19937 random(1);
    const auto pick = [&](int first, int last) { return std::uniform_int_distribution(first, last)(random); };
    SetClientSize({300, 200});
    Show();
    for (int round = 0; round < 100; ++round) {
        const bool isMeasured = round % 2;
        list.SetItemHeight(isMeasured ? 0 : pick(10, 40));
        list.SetColumnCount(pick(1, 3));
        SetClientSize({300, pick(10, 200)});
        list.SetItems(MakeRows(pick(1, 40)));
        for (int i = 0; isMeasured && i < list.GetItemCount(); ++i) {
            list.GetRow(i).content.Edit([&](NContentData& data) { data.borders = {{0, pick(0, 20)}}; });
        }
        list.Actualise();
        list.SetFirstVisible(pick(0, 40));
        const NRect area = list.GetClientRectangle();
        const NPoint place = {pick(area.left, area.right), pick(area.top, area.bottom)};
        const int index = list.GetRowAt(place);
        if (index < 0) continue;
        const int first = list.GetFirstVisible();
        Click(list, place);
        EXPECT_EQ(list.GetFocusedIndex(), index);
        const NRect row = list.GetItemRect(index);
        if (list.GetFirstVisible() != first) continue;  // it was cut off, and now it is not
        const NPoint edge =
            list.GetWindowOrigin() + NPoint{row.right - 1, std::min(row.top + 1, area.bottom)};
        EXPECT_EQ(screen.GetPixel(window.GetSystemWindow().Id(), edge), 0xFF0000FF) << round;
    }
}

TEST_F(NListBoxTest, SelectsOneOrManyRows) {
    list.hasMultipleSelection = true;
    SetClientSize({100, 200});
    list.SetItems(MakeRows(10));
    list.OnSelectionChange.Connect<&Counter::Add>(&changes);
    Show();
    EXPECT_EQ(GetSelected(), std::vector{0});

    struct Case {
        int index, key;
        std::vector<int> expected;
    };
    const Case cases[] = {{2, 0, {2}},
                          {5, NKey::Control, {2, 5}},
                          {5, 0, {2, 5}},
                          {7, 0, {7}},
                          {3, 0, {3}},
                          {6, NKey::Shift, {3, 4, 5, 6}},
                          {1, NKey::Shift, {1, 2, 3}},
                          {2, NKey::Control, {1, 3}}};
    for (const Case& c : cases) {
        ClickRow(c.index, c.key);
        EXPECT_EQ(GetSelected(), c.expected) << c.index;
    }
    EXPECT_EQ(changes.count, 8);
    HoldKey(NKey::Control);
    TypeKey('A');
    EXPECT_EQ(GetSelected().size(), 10u);
}

TEST_F(NListBoxTest, ADoubleClickStaysOnARowThatIsCutOff) {
    list.SetItems(MakeRows(10));
    for (const bool isMultiple : {false, true}) {
        list.hasMultipleSelection = isMultiple;
        list.SetFirstVisible(0);
        list.SetFocusedItem(0);
        SetClientSize({300, 50});
        Show();
        Click(list, {100, 48});
        screen.Click(screen.GetPointer().point);
        Pump();
        EXPECT_EQ(list.GetFocusedIndex(), 2);
    }
}

TEST_F(NListBoxTest, FollowsTheKeys) {
    struct Case {
        int columns, itemHeight, from, key;
        int expected;
    };
    static constexpr Case cases[] = {
        {1, 20, 0, NKey::Down, 1},       {1, 20, 0, NKey::Up, 0},    {1, 20, 3, NKey::PageDown, 7},
        {1, 20, 18, NKey::PageDown, 18}, {1, 20, 5, NKey::End, 19},  {1, 20, 5, NKey::Home, 0},
        {1, 20, 5, NKey::Right, 5},      {3, 20, 7, NKey::Down, 10}, {3, 20, 7, NKey::Right, 8},
        {3, 20, 18, NKey::Down, 18},     {2, 0, 1, NKey::Right, 4},  {2, 0, 4, NKey::Left, 1},
        {2, 0, 7, NKey::Down, 8},
    };
    SetClientSize({300, 78});
    list.SetItems(MakeRows(20));
    Show();
    for (const Case& c : cases) {
        list.SetColumnCount(c.columns);
        list.SetItemHeight(c.itemHeight);
        list.SetFirstVisible(0);
        list.SetFocusedItem(c.from);
        TypeKey(c.key);
        EXPECT_EQ(list.GetFocusedIndex(), c.expected) << c.columns << " columns, key " << c.key;
        const NRect row = list.GetItemRect(c.expected);
        EXPECT_EQ(row & list.GetClientRectangle(), row);
    }
}

TEST_F(NListBoxTest, HomeAndEndFindTheNearestRowThatCanBeChosen) {
    list.SetItems(MakeRows(6));
    list.skipsDisabledItems = true;
    for (const int index : {0, 1, 5}) list.GetRow(index).isEnabled = false;
    list.SetFocusedItem(3);
    Show();
    for (const auto& [key, expected] : {std::pair(NKey::End, 4), std::pair(NKey::Home, 2)}) {
        TypeKey(key);
        EXPECT_EQ(list.GetFocusedIndex(), expected);
    }
}

TEST_F(NListBoxTest, ActivatesARowOnceForEachPressOfEnter) {
    list.SetItems(MakeRows(3));
    list.OnItemActivate.Connect<&Counter::Add>(&changes);
    Show();
    for (int press = 1; press <= 2; ++press) {
        for (int repetition = 0; repetition < 3; ++repetition) HoldKey(NKey::Enter);
        ReleaseKey(NKey::Enter);
        EXPECT_EQ(changes.count, press);
    }
}

TEST_F(NListBoxTest, ChecksRows) {
    list.showsItemChecks = true;
    SetClientSize({100, 100});
    list.SetItems(MakeRows(4));
    list.GetRow(2).isEnabled = false;
    list.OnItemCheck.Connect<&Counter::Add>(&changes);
    Show();
    const auto clickCheck = [&](int index) {
        const NRect check = list.GetCheckRect(index);
        Click(list, {check.left + 6, check.top + 6});
        return list.GetRow(index).GetCheck();
    };
    EXPECT_EQ(list.GetCheckRect(1), (NRect{6, 26, 18, 38}));
    EXPECT_EQ(clickCheck(1), NCheckBoxState::On);
    EXPECT_EQ(clickCheck(2), NCheckBoxState::Off);
    EXPECT_EQ(list.GetFocusedIndex(), 0);
    TypeKey(NKey::Space);
    TypeKey(NKey::Enter);
    EXPECT_EQ(changes.count, 3);
    EXPECT_EQ(list.GetRow(0).GetCheck(), NCheckBoxState::Off);

    list.hasMultipleSelection = true;
    list.SelectAll(true);
    clickCheck(0);
    list.GetRow(3).SetCheck(NCheckBoxState::Grayed);
    EXPECT_EQ(clickCheck(3), NCheckBoxState::Off);
    EXPECT_EQ(list.GetRow(0).GetCheck(), NCheckBoxState::Off);
}

TEST_F(NListBoxTest, MovesSelectedRowsWithTheMouse) {
    Counter ends;
    list.isReorderable = list.hasMultipleSelection = true;
    SetClientSize({100, 200});
    list.SetItems(MakeRows(5));
    list.OnItemMove.Connect<&Counter::Add>(&changes);
    list.OnItemMoveEnd.Connect<&Counter::Add>(&ends);
    Show();
    const auto drag = [&](int from, int to) {
        Press(list, {50, 2 + 20 * from + 5});
        MoveMouse(list, {50, 2 + 20 * to + 5});
        Release();
        return GetOrder();
    };
    EXPECT_EQ(drag(2, 4), "01342");
    ClickRow(1);
    ClickRow(2, NKey::Control);
    EXPECT_EQ(drag(2, 4), "04213");
    EXPECT_EQ(changes.count, 2);
    EXPECT_EQ(ends.count, 2);
    MoveMouse(list, {50, 5});
    EXPECT_EQ(changes.count, 2);

    list.showsItemChecks = true;
    const NRect check = list.GetCheckRect(0);
    Press(list, {check.left + 3, check.top + 3});
    MoveMouse(list, {check.left + 4, check.top + 3});
    Release();
    EXPECT_EQ(GetOrder(), "04213") << "the hand trembled";
}

TEST_F(NListBoxTest, KeepsItsPlaceWhenItIsRefilled) {
    list.SetItemHeight(0);
    SetClientSize({100, 100});
    list.SetItems(MakeRows(100));
    Show();
    list.SetFocusedItem(50);
    EXPECT_GT(list.GetFirstVisible(), 40);
    list.SetItems(MakeRows(60));
    EXPECT_EQ(list.GetFocusedIndex(), 50);
    list.SetItems(MakeRows(3));
    EXPECT_EQ(list.GetFocusedIndex(), 2);
    EXPECT_EQ(list.GetFirstVisible(), 0);
    list.DeleteAllItems();
    TypeKey(NKey::Down);
    EXPECT_EQ(list.GetFocusedIndex(), 0);
}

TEST_F(NListBoxTest, RestoresItsStateByTheTextsOfItsRows) {
    const NXMLItem definition = ParseDefinition(R"(
        <listbox multiselect="1" itemchecks="1" selected="1">
            <item text="Drums" check="1"/><item text="Bass" selected="1"/><item text="Keys" hascheckbox="0"/>
        </listbox>)");
    list.LoadFromXML(definition);
    EXPECT_EQ(list.GetFocusedIndex(), 1);
    EXPECT_FALSE(list.GetRow(2).hasCheckBox);
    NXMLItem state;
    EXPECT_TRUE(list.SaveState(state));

    NList<std::unique_ptr<NRowItem>> rows;
    for (const char* text : {"Vocals", "BASS", "Strings", "drums"})
        rows.Add(std::make_unique<NRowItem>(text))->SetCheck(NCheckBoxState::On);
    list.SetItems(std::move(rows));
    list.OnSelectionChange.Connect<&Counter::Add>(&changes);
    list.SetFocusedItem(0);
    list.LoadState(state);
    Pump();
    EXPECT_EQ(list.GetFocusedIndex(), 1);
    EXPECT_EQ(GetSelected(), std::vector{1});
    EXPECT_EQ(list.GetRow(0).GetCheck(), NCheckBoxState::Off);
    EXPECT_EQ(list.GetRow(3).GetCheck(), NCheckBoxState::On);
    EXPECT_EQ(changes.count, 1);
}
