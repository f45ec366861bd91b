#include "gui/lists/NListBox.h"
#include "gui/lists/NMenu.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

static void Fill(NMenu& menu) {
    menu.AddItem("Copy", NStdIcon::ClipboardCopy, 7);
    menu.AddSeparator();
    NMenu& submenu = menu.AddItem("Colours").AddSubmenu();
    submenu.AddItem("Blue", {}, 8);
    submenu.AddItem("Red", {}, 9).isEnabled = false;
    menu.AddItem("Delete", {}, 10);
}

/** Opens a menu when it is clicked, and hears what comes of it. */
class MenuUser : public NControl {
public:
    explicit MenuUser(NControl& parent, NString name = {}) : NControl(parent, std::move(name)) {
        SetSize({80, 20});
        OnClick.Connect<&MenuUser::Open>(this);
    }

    void Open() {
        ++openCount;
        menu = std::make_unique<NMenu>(this);
        Fill(*menu);
        if (isModal) {
            modalResult = menu->ShowModal();
            result = menu->GetResult();
            menu.reset();
        } else {
            menu->OnClose.Connect<&MenuUser::TakeResult>(this);
            menu->Show();
        }
    }
    void TakeResult() {
        result = menu->GetResult();
        if (opensAnother) Open();
    }

    bool isModal = true;
    bool opensAnother = false;
    int openCount = 0;
    std::unique_ptr<NMenu> menu;
    std::int64_t result = 0;
    std::optional<NModalValue> modalResult;
};

class NMenuTest : public ControlTest {
protected:
    NMenuTest() {
        window.movesToScreenCenter = false;
        other.SetPosition({100, 0});
        other.SetSize({80, 20});
        other.OnClick.Connect<&Counter::Add>(&clicks);
        Show();
    }
    NMenu& Submenu() const { return *user.menu->GetItem(2).GetSubmenu(); }
    void ClickEntry(const NMenu& menu, int index) {
        MoveToEntry(menu, index);
        screen.Advance(1000);
        screen.Press();
        Pump();
        screen.Release();
        Pump();
        Pump();
    }
    void MoveToEntry(const NMenu& menu, int index) {
        const NRect row = menu.GetList().GetItemRect(index);
        const NPoint place = menu.GetPosition() + row.TopLeft() + NPoint{5, 5};
        screen.MoveMouse(place);
        Pump();
    }
    void Key(int key) {
        TypeKey(key);
        Pump();
    }

    MenuUser& user = window.Add<MenuUser>("user");
    NControl& other = window.Add<NControl>("other");
    Counter clicks;
};

TEST_F(NMenuTest, AnswersWhatWasChosen) {
    Click(user);
    ASSERT_TRUE(user.menu->IsWindowVisible());
    EXPECT_EQ(user.modalResult, std::nullopt);
    ClickEntry(*user.menu, 1);  // the separator
    ASSERT_TRUE(user.menu);
    ClickEntry(*user.menu, 3);
    EXPECT_EQ(user.modalResult, NModalValue::Ok);
    EXPECT_EQ(user.result, 10);
}

TEST_F(NMenuTest, OpensMenusBesideEntries) {
    Click(user);
    MoveToEntry(*user.menu, 2);
    EXPECT_TRUE(Submenu().IsWindowVisible());
    EXPECT_EQ(Submenu().GetPosition().x, user.menu->GetPosition().x + user.menu->GetSize().width);
    MoveToEntry(*user.menu, 3);
    EXPECT_FALSE(Submenu().IsWindowVisible());
    MoveToEntry(*user.menu, 2);
    MoveToEntry(Submenu(), 0);
    EXPECT_TRUE(user.menu->IsWindowVisible());
    ClickEntry(Submenu(), 1);
    ASSERT_TRUE(user.menu);
    ClickEntry(Submenu(), 0);
    EXPECT_EQ(user.result, 8);
}

TEST_F(NMenuTest, FollowsTheKeys) {
    Click(user);
    Key(NKey::Down);  // over the separator
    EXPECT_TRUE(Submenu().IsWindowVisible());
    Key(NKey::Enter);
    ASSERT_TRUE(user.menu);
    Key(NKey::Right);
    Key(NKey::Left);
    EXPECT_FALSE(Submenu().IsWindowVisible());
    Key(NKey::Right);
    Key(NKey::Enter);
    EXPECT_EQ(user.result, 8);

    Click(user);
    Key(NKey::Down);
    Key(NKey::Right);
    for (int repetition = 0; repetition < 3; ++repetition) HoldKey(NKey::Escape);
    ReleaseKey(NKey::Escape);
    EXPECT_EQ(user.modalResult, NModalValue::Cancel);
    EXPECT_EQ(user.result, -1);
    EXPECT_TRUE(window.IsWindowVisible());
}

TEST_F(NMenuTest, AKeyThatHasOpenedItChoosesNothing) {
    MoveMouse(user, {3, 3});
    HoldKey(NKey::Enter);
    screen.Press();
    Release();
    HoldKey(NKey::Enter);
    EXPECT_EQ(user.modalResult, std::nullopt);
    ReleaseKey(NKey::Enter);
    Key(NKey::Enter);
    EXPECT_EQ(user.modalResult, NModalValue::Ok);
}

TEST_F(NMenuTest, APressElsewhereOnlyClosesIt) {
    for (const bool isModal : {true, false}) {
        user.isModal = isModal;
        for (const bool hasSubmenu : {true, false}) {
            user.result = 0;
            Click(user);
            if (hasSubmenu) MoveToEntry(*user.menu, 2);
            if (hasSubmenu) MoveToEntry(Submenu(), 0);
            Press(other, {70, 5});
            screen.Advance(200);
            Release();
            EXPECT_EQ(user.result, -1);
            EXPECT_EQ(clicks.count, 0);
            EXPECT_EQ(windows.GetForegroundWindow(), &window);
        }
    }
    Click(other, {70, 5});
    EXPECT_EQ(clicks.count, 1);
}

TEST_F(NMenuTest, LeavesTheFocusToTheWindowThatWasPressed) {
    NWindow second(nullptr, "second", "", NWindowKind::Application, {500, 500}, {100, 100});
    second.autodetectsMinimalSize = false;
    second.movesToScreenCenter = second.closesOnDeactivation = window.closesOnDeactivation = false;
    second.ShowWindow();
    Pump();
    for (const bool isModal : {true, false}) {
        user.isModal = isModal;
        Click(user);
        screen.Click({550, 550});
        Pump();
        Pump();
        EXPECT_EQ(user.result, -1);
        EXPECT_EQ(windows.GetForegroundWindow(), &second);
    }
}

TEST_F(NMenuTest, ItsListenerMayDeleteItAndOpenTheNextOne) {
    user.isModal = false;
    user.opensAnother = true;
    Click(user);
    ClickEntry(*user.menu, 3);
    EXPECT_EQ(user.openCount, 2);
    EXPECT_EQ(user.result, 10);
    EXPECT_TRUE(user.menu->IsWindowVisible());
    user.opensAnother = false;
    MoveToEntry(*user.menu, 2);
    user.menu.reset();
}

TEST_F(NMenuTest, ClosesWithItsEditor) {
    user.isModal = false;
    Click(user);
    MoveToEntry(*user.menu, 2);
    window.HideAndSaveState();
    EXPECT_FALSE(user.menu->IsWindowVisible());
    EXPECT_FALSE(Submenu().IsWindowVisible());
    window.ShowWindow();
    EXPECT_FALSE(user.menu->IsWindowVisible());
}

TEST_F(NMenuTest, IsAsLargeAsItsEntriesAndOnTheScreen) {
    NMenu menu(&window);
    const NRect screenArea = menu.GetWorkArea();
    const auto show = [&](int count, NPoint mouse) {
        menu.DeleteAllItems();
        for (int i = 0; i < count; ++i) menu.AddItem(NString::FromInteger(1000 + i));
        screen.MoveMouse(mouse);
        menu.Show();
        Pump();
        const NRect place = NRect::Of(menu.GetPosition(), menu.GetSize());
        EXPECT_EQ(place & screenArea, place);
        return place.Size();
    };
    const NSize one = show(1, {100, 100});
    const int rowHeight = one.height - 4;
    const NSize many = show(130, {1900, 1000});
    EXPECT_EQ(many, (NSize{4 * (one.width - 4) + 4, 33 * rowHeight + 4}));
    EXPECT_EQ(show(1, {100, 100}), one);
    show(130, {100, 100});
    HoldKey(NKey::Right);
    EXPECT_EQ(menu.GetList().GetFocusedIndex(), 1);
}

TEST_F(NMenuTest, ASubmenuOpensWhereItHasRoom) {
    NMenu menu(&window);
    Fill(menu);
    screen.MoveMouse({1900, 100});
    menu.Show();
    Pump();
    MoveToEntry(menu, 2);
    const NMenu& submenu = *menu.GetItem(2).GetSubmenu();
    EXPECT_EQ(submenu.GetPosition().x + submenu.GetSize().width, menu.GetPosition().x);
}

TEST_F(NMenuTest, IsReadFromADefinition) {
    NMenu menu;
    menu.LoadFromXML(ParseDefinition(R"(
        <menu columncount="2" selected="1"><item text="Copy" icon="clipboardcopy" id="-3"/>
        <item text="More"><item text="Paste" id="12x"/></item></menu>)"));
    EXPECT_EQ(menu.GetList().GetItemCount(), 2);
    EXPECT_EQ(menu.GetItem(0).value, -3);
    EXPECT_EQ(menu.GetItem(1).GetSubmenu()->GetItem(0).value, 12);
    menu.ShowAt({0, 0}, window);
    EXPECT_EQ(menu.GetList().GetFocusedIndex(), 1);
    EXPECT_EQ(menu.GetList().GetItemRect(1).top, menu.GetList().GetItemRect(0).top);

    NMenu empty;
    empty.LoadFromXML(ParseDefinition(R"(<menu columncount="0"/>)"));
    empty.ShowAt({0, 0}, window);
    EXPECT_TRUE(empty.IsWindowVisible());
}

TEST_F(NMenuTest, OpensAMenuOfSomebodyElse) {
    auto shared = std::make_unique<NMenu>();
    shared->AddItem("Blue", {}, 8);
    NMenu menu;
    NMenuItem& entry = menu.AddItem("Colours", {}, 1);
    entry.SetSubmenu(*shared);
    menu.ShowAt({0, 0}, window);
    TypeKey(NKey::Right);
    EXPECT_TRUE(shared->IsWindowVisible());
    shared.reset();
    TypeKey(NKey::Enter);
    EXPECT_EQ(menu.GetResult(), 1);
}
