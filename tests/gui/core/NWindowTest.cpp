#include <thread>

#include "core/NThread.h"
#include "gui/core/NControlInvalidator.h"
#include "platform/Desktop.h"
#include "tests/gui/GuiTest.h"

/** Closes its window, or opens another one, when it is clicked. */
class Opener : public NControl {
public:
    explicit Opener(NControl& parent, NString name = {}) : NControl(parent, std::move(name)) {
        SetSize({50, 20});
        OnClick.Connect<&Opener::Open>(this);
    }

    NWindow* dialog = nullptr;
    NModalValue result = NModalValue::None;

private:
    void Open() {
        if (dialog) {
            result = dialog->ShowModal(this);
        } else {
            GetWindow().CloseWindow(NModalValue::Yes);
        }
    }
};

class NWindowTest : public GuiTest {
protected:
    void ClickWhileBusy(const NControl& control) {
        const NPoint place = control.GetWindow().GetPosition() + control.GetWindowOrigin() + NPoint{5, 5};
        screen.Advance(1000);  // after the last window was hidden, and no double-click
        screen.Click(place);
    }
    void Click(const NControl& control) {
        ClickWhileBusy(control);
        Pump();
        Pump();  // goes on with what waited for it
    }
};

TEST_F(NWindowTest, AnswersHowADialogWasClosed) {
    NWindow editor(nullptr, "editor", "Editor");
    Opener& opener = editor.Add<Opener>("opener");
    Opener& other = editor.Add<Opener>("other");
    other.SetPosition({100, 0});
    editor.SetHostParent(1);  // at the edge of the screen, where the dialog does not cover it
    editor.Show();
    NWindow dialog(nullptr, "dialog", "Sure?");
    dialog.closesOnDeactivation = false;
    Opener& yes = dialog.Add<Opener>("yes");
    opener.dialog = &dialog;
    Pump();

    Click(opener);
    EXPECT_TRUE(dialog.IsWindowVisible());
    EXPECT_EQ(dialog.GetOwner(), &editor);
    EXPECT_EQ(editor.GetModalBlocker(), &dialog);
    Click(other);
    EXPECT_TRUE(editor.IsWindowVisible());
    EXPECT_EQ(opener.result, NModalValue::None);

    Click(yes);
    EXPECT_EQ(opener.result, NModalValue::Yes);
    EXPECT_FALSE(dialog.IsWindowVisible());
    EXPECT_EQ(editor.GetModalBlocker(), nullptr);

    for (int round = 0; round < 2; ++round) {
        ClickWhileBusy(opener);
        Click(other);
        EXPECT_TRUE(dialog.IsWindowVisible());
        EXPECT_TRUE(editor.IsWindowVisible());
        screen.PressKey(NKey::Escape);  // whose release another program gets
        Pump();
        Pump();
        EXPECT_FALSE(dialog.IsWindowVisible());
        EXPECT_EQ(opener.result, NModalValue::Cancel);
    }
}

TEST_F(NWindowTest, ADoubleClickIsNotForWhatItsFirstPressHasUncovered) {
    NWindow window(nullptr, "main", "Main");
    NControl& cover = window.Add<NControl>("cover");
    Opener& closer = window.Add<Opener>("closer");
    cover.SetSize(closer.GetSize());
    cover.OnClick.Connect(cover, [&] { cover.SetVisible(false); });
    window.Show();
    Click(closer);
    EXPECT_FALSE(cover.IsVisible());
    screen.Click(screen.GetPointer().point);
    Pump();
    EXPECT_TRUE(window.IsWindowVisible());
    Click(closer);
    EXPECT_FALSE(window.IsWindowVisible());
}

TEST_F(NWindowTest, ADialogEndsWithTheEditorThatOpenedIt) {
    NWindow dialog(nullptr, "dialog", "Sure?");
    auto editor = std::make_unique<NWindow>(nullptr, NString("editor"), NString(), NWindowKind::Tool);
    Opener& opener = editor->Add<Opener>("opener");
    opener.dialog = &dialog;
    editor->SetHostParent(1);
    editor->ShowWindow();
    Pump();
    Click(opener);
    ASSERT_TRUE(dialog.IsWindowVisible());

    EXPECT_TRUE(EndDialogs(editor->GetSystemWindow().Id()));
    EXPECT_EQ(opener.result, NModalValue::Cancel);
    editor.reset();
    Pump();
    EXPECT_FALSE(dialog.IsWindowVisible());
    EXPECT_EQ(dialog.GetOwner(), nullptr);
}

TEST_F(NWindowTest, ADialogEndsWhenItsOwnerIsHidden) {
    NWindow editor(nullptr, "editor", "Editor");
    NWindow dialog(nullptr, "dialog", "Sure?");
    Opener& opener = editor.Add<Opener>("opener");
    opener.dialog = &dialog;
    editor.Show();
    Pump();
    Click(opener);
    ASSERT_TRUE(dialog.IsWindowVisible());
    editor.HideWindow();
    Pump();
    EXPECT_EQ(opener.result, NModalValue::Cancel);
}

TEST_F(NWindowTest, MayBeDeletedWhenItCloses) {
    struct Owner : NEventTarget {
        std::unique_ptr<NWindow> window;
        void Delete() { window.reset(); }
    } owner;
    auto editor = std::make_unique<NWindow>(nullptr, NString("editor"), NString());
    editor->Show();
    const auto show = [&] {
        owner.window = std::make_unique<NWindow>(editor.get(), NString("notes"), NString());
        owner.window->OnClose.Connect<&Owner::Delete>(&owner);
        owner.window->Show();
        Pump();
    };
    show();
    screen.PressKey(NKey::Escape);
    Pump();
    EXPECT_EQ(owner.window, nullptr);
    show();
    editor.reset();
    EXPECT_EQ(owner.window, nullptr);
}

TEST_F(NWindowTest, MayBeDeletedWhileItIsWaitedFor) {
    NWindow editor(nullptr, "editor", "Editor");
    Opener* const opener = &editor.Add<Opener>("opener");
    editor.Show();
    auto dialog = std::make_unique<NWindow>(nullptr, NString("dialog"), NString());
    opener->dialog = dialog.get();
    Pump();
    Click(*opener);
    ASSERT_TRUE(dialog->IsWindowVisible());
    dialog.reset();
    Pump();
    EXPECT_EQ(opener->result, NModalValue::Cancel);
}

TEST_F(NWindowTest, ClosesWhenAnotherOneIsUsed) {
    NWindow editor(nullptr, "editor", "Editor", NWindowKind::Application, {0, 0}, {300, 200});
    editor.movesToScreenCenter = false;
    editor.Show();
    NWindow menu(&editor, "menu", "", NWindowKind::Tool, {500, 500}, {100, 100});
    menu.movesToScreenCenter = false;
    NWindow submenu(&menu, "submenu", "", NWindowKind::Tool, {600, 500}, {100, 100});
    submenu.movesToScreenCenter = false;
    menu.Show();
    submenu.Show();
    for (const bool isGained : {false, true})  // a window manager may take it for a moment
        Desktop::Get().FocusChanged(submenu.GetSystemWindow().Id(), isGained);
    Pump();
    EXPECT_TRUE(menu.IsWindowVisible());
    EXPECT_TRUE(submenu.IsWindowVisible());

    screen.Click({50, 50});
    Pump();
    EXPECT_FALSE(submenu.IsWindowVisible());
}

TEST_F(NWindowTest, StaysOpenBesideAHostsMixer) {
    for (const auto& [title, staysOpen] : {std::pair{"Track mixer", true}, std::pair{"Mixer", false}}) {
        NWindow host(nullptr, "host", NString::Borrow(title), NWindowKind::Application, {0, 0}, {300, 200});
        NWindow popup(nullptr, "popup", "", NWindowKind::Tool, {500, 500}, {100, 100});
        for (NWindow* window : {&host, &popup}) window->movesToScreenCenter = window->savesStateFile = false;
        host.ShowWindow();
        popup.Show();
        screen.MoveMouse({5, 5});
        Pump();
        Desktop::Get().SetFocus(NWindowId::None);
        EXPECT_EQ(popup.IsWindowVisible(), staysOpen) << title;
        EXPECT_EQ(popup.HasKeyboardFocus(), staysOpen) << title;
    }
}

TEST_F(NWindowTest, ComesBackAsTheUserLeftIt) {
    const auto openAndClose = [](auto use) {
        NWindow window(nullptr, "settings", "Settings");
        NControl& page = window.Add<NControl>("page");
        page.isCollapsable = true;
        window.SetClientControl(&page);
        window.Show();
        Pump();
        use(window, page);
    };
    openAndClose([](NWindow& window, NControl& page) {
        page.SetCollapsed(true);
        window.SetWindowRectangle({100, 50, 499, 349});
    });
    openAndClose([](NWindow& window, NControl& page) {
        EXPECT_EQ(window.GetPosition(), (NPoint{100, 50}));
        EXPECT_TRUE(page.IsCollapsed());
    });

    const std::string saved = folder.Read("settings.winstate");
    {
        NWindow owner(nullptr, "owner", "");
        NWindow neverOpened(&owner, "settings", "");
        owner.Show();
        owner.HideWindow();
    }
    EXPECT_EQ(folder.Read("settings.winstate"), saved);
    EXPECT_NE(saved.find("windowposx"), std::string::npos);
    folder.Write("settings.winstate", saved.substr(0, saved.size() / 2));
    openAndClose([](NWindow& window, NControl&) { EXPECT_NE(window.GetPosition(), (NPoint{100, 50})); });
    folder.Write("settings.winstate",
                 R"(<ControlState windowposx="99999999999" windowposy="1" windowsizex="-5"/>)");
    openAndClose(
        [](NWindow& window, NControl&) { EXPECT_TRUE(window.GetWorkArea().Contains(window.GetPosition())); });
}

TEST_F(NWindowTest, ComesBackToASecondMonitorWhoeverMovedItThere) {
    screen.SetMonitors({NRect::Of({2560, 1440}), NRect::Of({2560, 0}, {1280, 1024})});
    const NPoint place = {2800, 65};
    {
        NWindow window(nullptr, "notes", "Notes");
        window.Show();
        Desktop::Get().PlaceChanged(Desktop::Get().GetFocus(), NRect::Of(place, window.GetSize()));
    }
    NWindow window(nullptr, "notes", "Notes");
    window.Show();
    EXPECT_EQ(window.GetPosition(), place);
}

TEST_F(NWindowTest, AMaximizedOneComesBackAndKnowsWhereItWas) {
    const NRect second = NRect::Of({1920, 0}, {1280, 1024});
    const NRect place = NRect::Of({1900, 50}, {500, 300});  // mostly on the second
    screen.SetMonitors({NRect::Of({1920, 1080}), second});
    const auto open = [](NWindow& window) {
        window.autodetectsMinimalSize = false;  // it has nothing inside that could grow
        window.Show();
    };
    {
        NWindow window(nullptr, "list", "List");
        open(window);
        window.SetWindowRectangle(place);
        window.MaximizeWindow();
    }
    NWindow window(nullptr, "list", "List");
    open(window);
    EXPECT_EQ(window.GetSystemWindow().GetPlace(), second);
    window.RestoreWindow();
    EXPECT_EQ(window.GetSystemWindow().GetPlace(), place.MovedBy({20, 0}));
}

TEST_F(NWindowTest, ComesBackInViewThoughItHasGrown) {
    for (const int side : {300, 600}) {  // as in a style of twice the size
        NWindow window(nullptr, "settings", "Settings");
        window.Add<NControl>("page").SetSize({side, side});
        window.Show();
        const NRect place = window.GetSystemWindow().GetPlace();
        EXPECT_EQ(place & window.GetWorkArea(), place);
        window.MoveIntoWorkArea({5000, 5000});
    }
}

TEST_F(NWindowTest, StaysInViewWhenItGrows) {
    const NRect first = NRect::Of({1920, 1080});
    screen.SetMonitors({first, NRect::Of({1920, 0}, {1280, 1024})});
    NWindow window(nullptr, "settings", "Settings");
    NControl& page = window.Add<NControl>("page");
    window.Show();
    window.MoveIntoWorkArea({first.right, 700});
    page.minimalClientSize = {600, 600};
    window.InvalidateStyleLayout();
    Pump();
    const NRect place = window.GetSystemWindow().GetPlace();
    EXPECT_GT(place.Size().width, 600);
    EXPECT_EQ(place & first, place);
}

TEST_F(NWindowTest, OpensNoLargerThanItsMonitor) {
    const NRect second = NRect::Of({1920, 20}, {800, 580});
    screen.SetMonitors({NRect::Of({1920, 1080}), second});
    NWindow editor(nullptr, "editor", "Editor");
    editor.Show();
    editor.SetWindowRectangle(NRect::Of({2000, 100}, {200, 200}));
    NWindow dialog(&editor, "dialog", "Dialog");
    dialog.Add<NControl>("page").SetSize({1000, 1000});
    dialog.Show();
    EXPECT_EQ(NRect::Of(dialog.GetPosition(), dialog.GetSize()), second);
}

TEST_F(NWindowTest, IsMovedAndResizedWithTheMouse) {
    NWindow window(nullptr, "window", "Window", NWindowKind::Application, {100, 100}, {284, 172});
    window.movesToScreenCenter = window.autodetectsMinimalSize = false;
    window.SetMinimalSize({200, 100});
    window.Show();
    Pump();
    const auto drag = [&](NPoint from, NPoint to) {
        screen.Advance(1000);
        screen.MoveMouse(from);
        screen.Press();
        Pump();
        screen.MoveMouse(to);
        Pump();
        screen.Release();
        Pump();
        return NRect::Of(window.GetPosition(), window.GetSize());
    };
    EXPECT_EQ(NRect::Of(window.GetPosition(), window.GetSize()), (NRect{100, 100, 399, 299}));
    EXPECT_EQ(drag({200, 110}, {250, 160}), (NRect{150, 150, 449, 349}));   // by the caption
    EXPECT_EQ(drag({448, 250}, {500, 250}), (NRect{150, 150, 499, 349}));   // by the right edge
    EXPECT_EQ(drag({151, 250}, {1000, 250}), (NRect{300, 150, 499, 349}));  // no smaller than it may be
    EXPECT_EQ(drag({400, 250}, {500, 300}), (NRect{300, 150, 499, 349}));   // not by what is inside

    window.MaximizeWindow();
    EXPECT_EQ(NRect::Of(window.GetPosition(), window.GetSize()), window.GetWorkArea());
    window.RestoreWindow();
    EXPECT_EQ(NRect::Of(window.GetPosition(), window.GetSize()), (NRect{300, 150, 499, 349}));
}

TEST_F(NWindowTest, WindowManagersResizeItOnlyWhereItCanGrow) {
    NWindow window(nullptr, "window", "Window");
    window.Add<NControl>("page").SetSize({300, 200});
    window.Show();
    const DesktopWindow& system = *Desktop::Get().Find(window.GetSystemWindow().Id());
    const NSize least = window.GetSize();
    EXPECT_EQ(system.leastSize, least);
    EXPECT_EQ(system.mostSize, least);

    window.isResizable.width = true;
    window.SetSize({500, 400});
    EXPECT_EQ(system.leastSize, (NSize{least.width, 400}));
    EXPECT_EQ(system.mostSize, (NSize{window.maximalSize.width, 400}));
}

TEST_F(NWindowTest, FollowsTheMouseInAHostsWindowWithoutTheFocus) {
    NWindow editor(nullptr, "editor", "", NWindowKind::Tool);
    NControl& knob = editor.Add<NControl>("knob");
    knob.SetSize({50, 20});
    knob.followsMouse = true;
    editor.SetHostParent(1);
    editor.ShowWindow();
    Pump();
    const NPoint place = knob.GetScreenOrigin() + NPoint{5, 5};
    screen.MoveMouse(place);
    Pump();
    EXPECT_EQ(knob.GetStateFlags(), NControlState::Enabled | NControlState::Focused | NControlState::Hovered);

    editor.SetSize({300, 200});
    EXPECT_EQ(editor.GetSystemWindow().GetPlace().Size(), (NSize{300, 200}));
    Click(knob);
    screen.PressKey(NKey::Space);
    Pump();
    EXPECT_EQ(screen.GetHostKeys(), std::vector<int>{NKey::Space});
}

TEST_F(NWindowTest, IsRepaintedOnceForAllRequestsOfOtherThreads) {
    struct Meter : NControl {
        using NControl::NControl;
        int paintCount = 0;
        void PaintContent(NDrawer&) override { ++paintCount; }
    };
    NWindow window(nullptr, "window", "Window");
    Meter& meter = window.Add<Meter>("meter");
    meter.SetSize({10, 50});
    NControlInvalidator invalidator(&meter);
    window.Show();
    Pump();
    meter.paintCount = 0;
    std::thread([&] {
        for (int i = 0; i < 1000; ++i) invalidator.Invalidate();
    }).join();
    for (int i = 0; i < 1000 && meter.paintCount == 0; ++i) {
        NSleep(10);
        Pump();
    }
    EXPECT_EQ(meter.paintCount, 1);
}
