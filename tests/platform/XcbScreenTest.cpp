#include <ctime>
#include <gmock/gmock.h>
#include <poll.h>
#include <thread>

#include "core/NThread.h"
#include "platform/Clipboard.h"
#include "platform/Desktop.h"
#include "platform/Waiting.h"
#include "platform/XcbScreen.h"
#include "streams/NEncoding.h"
#include "tests/platform/InvisibleServer.h"
#include "tests/platform/LoggingWindow.h"

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::Not;

static constexpr std::uint8_t spaceCode = 65, aCode = 38;

class XcbScreenTest : public testing::Test {
protected:
    explicit XcbScreenTest(int depth = 24) : server_(depth) {
        Desktop::Get().SetScreen(XcbScreen::Open());
        editor_.emplace("editor", log_, NRect::Of({200, 100}));
        Attach();
    }
    ~XcbScreenTest() override {
        editor_.reset();
        NWindowSystem().Close();
    }

    void Attach() {
        editor_->SetHost(host_.window);
        editor_->Show();
        PumpAll();
    }

    /** What the window has heard of when all events have arrived. */
    LoggingWindow::Log PumpAll() {
        for (int round = 0; round < 3; ++round) {
            Pump();
            host_.Finish();
            NWindowSystem().GetScreenCursorPosition();  // waits for the server
        }
        return std::exchange(log_, {});
    }

    xcb_window_t FindEditor() {
        const XcbAnswer<xcb_query_tree_reply_t> tree(
            xcb_query_tree_reply(host_.connection, xcb_query_tree(host_.connection, host_.window), nullptr));
        return *xcb_query_tree_children(tree.get());
    }

    /** From the lowest to the highest. */
    std::vector<xcb_window_t> FindTopWindows() {
        XcbConnection& connection = host_.connection;
        const XcbAnswer<xcb_query_tree_reply_t> tree(
            xcb_query_tree_reply(connection, xcb_query_tree(connection, connection.Root()), nullptr));
        const std::span all(xcb_query_tree_children(tree.get()), tree->children_len);
        return {all.begin(), all.end()};
    }

    InvisibleServer server_;
    Host host_;
    LoggingWindow::Log log_;
    std::optional<LoggingWindow> editor_;
};

TEST_F(XcbScreenTest, ShowsThePictureAndFollowsTheMouse) {
    std::vector<std::uint32_t> pixels(200 * 100);
    for (std::size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = static_cast<std::uint32_t>(i * 977) & 0xFFFFFF;
    for (const NRect& area : {NRect{0, 0, 199, 49}, {0, 50, 119, 99}, {120, 50, 199, 99}})
        editor_->ShowPicture(area, {pixels.data(), {200, 100}});
    PumpAll();
    const auto cookie =
        xcb_get_image(host_.connection, XCB_IMAGE_FORMAT_Z_PIXMAP, host_.window, 0, 0, 200, 100, ~0u);
    const XcbAnswer<xcb_get_image_reply_t> shown(xcb_get_image_reply(host_.connection, cookie, nullptr));
    ASSERT_TRUE(shown);
    const auto* const data = reinterpret_cast<const std::uint32_t*>(xcb_get_image_data(shown.get()));
    for (std::size_t i = 0; i < pixels.size(); ++i) ASSERT_EQ(data[i] & 0xFFFFFF, pixels[i]) << i;

    EXPECT_EQ(editor_->GetPlace(), (NRect{100, 50, 299, 149}));
    host_.Click(110, 70);
    EXPECT_THAT(PumpAll(), ElementsAre("editor move 10,20", "editor focus", "editor press 10,20",
                                       "editor release 10,20"));
    EXPECT_EQ(NWindowSystem().GetScreenCursorPosition(), (NPoint{110, 70}));
}

TEST_F(XcbScreenTest, AHeldPointerGoesAsFarAsTheHandWithEveryDevice) {
    constexpr int step = 2, steps = 100;
    for (const bool isMouse : {false, true}) {
        if (isMouse) host_.PlugInMouse();
        host_.MoveMouse(110, 70);
        host_.Press();
        PumpAll();
        editor_->CaptureMouse();
        NWindowSystem().HoldPointer({110, 70});
        LoggingWindow::Log log;
        for (int i = 1; i <= steps; ++i) {
            if (isMouse) {
                host_.MoveMouseBy(step, 0);
            } else {
                host_.MoveMouse(110 + i * step, 70);
            }
            log = PumpAll();
        }
        EXPECT_EQ(log.back(), "editor move 210,20") << isMouse;
        NWindowSystem().ReleaseMouse();
        EXPECT_EQ(NWindowSystem().GetScreenCursorPosition().x, isMouse ? 110 : 310);
        host_.Release();
    }
}

TEST_F(XcbScreenTest, TheHostKeepsItsKeysUntilATextIsEdited) {
    host_.Click(110, 70);
    PumpAll();
    host_.CountKeys();
    host_.Type(spaceCode);
    EXPECT_EQ(host_.CountKeys(), 1);
    EXPECT_THAT(PumpAll(), ElementsAre());

    editor_->WantKeys(true);
    PumpAll();
    host_.Type(aCode);
    EXPECT_THAT(PumpAll(), ElementsAre("editor key 65", "editor character a"));
    EXPECT_EQ(host_.CountKeys(), 1);  // handed on, since nobody has used it

    editor_->WantKeys(false);
    PumpAll();
    host_.Type(spaceCode);
    EXPECT_EQ(host_.CountKeys(), 1);
    EXPECT_THAT(PumpAll(), ElementsAre());
}

TEST_F(XcbScreenTest, TheEditorTakesOnlyKeysThatItUsesWhileThePointerIsThere) {
    constexpr std::uint8_t backspaceCode = 22, controlCode = 37, capsLockCode = 66, f1Code = 67,
                           numLockCode = 77, keypadUpCode = 80, upCode = 111;
    const auto type = [&](std::uint8_t code) {
        host_.CountKeys();
        host_.Type(code);
        const LoggingWindow::Log log = PumpAll();
        const std::string editor = log.empty() ? "" : log.front();
        return editor + (host_.CountKeys() > 0 ? " host" : "");
    };
    EXPECT_EQ(type(f1Code), " host");
    host_.MoveMouse(110, 70);
    PumpAll();
    EXPECT_EQ(type(f1Code), "editor key 112 host");  // handed on, since nobody has used it
    host_.Hold(controlCode);
    EXPECT_EQ(type(f1Code), "editor key 112 host");
    host_.LetGo(controlCode);
    EXPECT_EQ(type(upCode), " host");
    editor_->WantArrows(true);
    PumpAll();
    EXPECT_EQ(type(upCode), "editor key 38 host");
    EXPECT_EQ(type(keypadUpCode), "editor key 38 host");
    EXPECT_EQ(type(backspaceCode), " host");
    EXPECT_EQ(type(spaceCode), " host");
    host_.Type(numLockCode);
    EXPECT_EQ(type(upCode), "editor key 38 host");
    EXPECT_EQ(type(keypadUpCode), " host");

    host_.Press();
    PumpAll();
    editor_->CaptureMouse();
    host_.MoveMouse(900, 700);
    host_.Hold(controlCode);
    PumpAll();
    EXPECT_EQ(type(backspaceCode), "editor key 8");  // the host would delete something
    EXPECT_EQ(type(upCode), " host");
    host_.LetGo(controlCode);
    EXPECT_EQ(type(upCode), "editor key 38 host");
    ASSERT_EQ(std::system("setxkbmap us -option caps:escape"), 0);
    PumpAll();
    EXPECT_EQ(type(capsLockCode), "editor key 27");

    NWindowSystem().ReleaseMouse();
    host_.Release();
    PumpAll();
    EXPECT_EQ(type(upCode), " host");
    EXPECT_EQ(type(backspaceCode), " host");
}

TEST_F(XcbScreenTest, KeysTypeWhatTheUsersLayoutSays) {
    editor_->TakeFocus();
    editor_->WantKeys(true);
    PumpAll();
    const auto type = [&](std::initializer_list<std::uint8_t> codes) {
        for (const std::uint8_t code : codes) host_.Type(code);
        return PumpAll();
    };
    constexpr std::uint8_t deadAcuteCode = 21, eCode = 26, yCode = 29, shiftCode = 50, deleteCode = 119;
    EXPECT_THAT(type({yCode, deleteCode}),
                ElementsAre("editor key 89", "editor character y", "editor key 46"));
    ASSERT_EQ(std::system("setxkbmap de"), 0);
    EXPECT_THAT(type({yCode}), ElementsAre("editor key 90", "editor character z"));
    EXPECT_THAT(type({deadAcuteCode, eCode, shiftCode}),
                ElementsAre("editor key 231", "editor key 69", "editor character \xE9", "editor key 16"));
    constexpr std::uint8_t altCode = 64, controlCode = 37, zeroCode = 19;
    host_.Hold(altCode);
    EXPECT_THAT(type({yCode}), ElementsAre("editor key 18", "editor key 90"));
    host_.LetGo(altCode);
    host_.Hold(controlCode);
    EXPECT_THAT(type({zeroCode}), ElementsAre("editor key 17", "editor key 48"));
    host_.LetGo(controlCode);
}

TEST_F(XcbScreenTest, AnEntryKeepsTheKeysUntilAPressElsewhere) {
    const auto giveKeysToHost = [&] {  // as the window manager answers a press
        xcb_set_input_focus(host_.connection, XCB_INPUT_FOCUS_PARENT, host_.window, XCB_CURRENT_TIME);
        host_.Finish();
        PumpAll();
        host_.Type(aCode);
        return PumpAll();
    };
    host_.Click(110, 70);
    PumpAll();
    LoggingWindow entry("entry", log_, {600, 400, 699, 449});
    entry.Show();
    PumpAll();
    EXPECT_THAT(giveKeysToHost(), Contains("entry character a"));
    host_.Click(110, 70);  // of a double-click
    EXPECT_THAT(giveKeysToHost(), Contains("entry character a"));
    host_.Click(110, 90);
    EXPECT_THAT(giveKeysToHost(), Not(Contains("entry character a")));
}

TEST_F(XcbScreenTest, ADialogLosesTheFocusToAPressButNotToTheMouse) {
    const auto giveFocusTo = [&](xcb_window_t window) {  // as some window managers do when the mouse passes
        xcb_set_input_focus(host_.connection, XCB_INPUT_FOCUS_PARENT, window, XCB_CURRENT_TIME);
        host_.Finish();
        return PumpAll();
    };
    LoggingWindow beside("beside", log_, {800, 400, 899, 449}), dialog("dialog", log_, {600, 400, 699, 449});
    beside.Show();
    PumpAll();
    const xcb_window_t besideId = FindTopWindows().back();
    EXPECT_THAT(giveFocusTo(host_.window), Contains("beside focus lost"));
    dialog.KeepFocus(true);
    dialog.Show();
    PumpAll();
    for (const xcb_window_t passed : {besideId, host_.window})
        EXPECT_THAT(giveFocusTo(passed), ElementsAre()) << passed;
    host_.Click(1, 1);  // beside all windows
    EXPECT_THAT(PumpAll(), Contains("dialog focus lost"));
    dialog.TakeFocus();
    PumpAll();
    host_.Click(1, 1);
    EXPECT_THAT(giveFocusTo(host_.window), Contains("dialog focus lost"));

    host_.Click(610, 410);
    PumpAll();
    giveFocusTo(host_.window);
    host_.Click(610, 410);
    PumpAll();
    host_.Type(aCode);
    EXPECT_THAT(PumpAll(), Contains("dialog character a"));
}

TEST_F(XcbScreenTest, ADialogLeavesTheKeysToTheWindowThatHasOpenedIt) {
    LoggingWindow dialog("dialog", log_, {600, 400, 699, 449});
    dialog.SetOwner(editor_->Id());
    dialog.Show();
    PumpAll();
    dialog.Hide();
    PumpAll();
    host_.CountKeys();
    host_.Type(aCode);
    EXPECT_EQ(host_.CountKeys(), 1);
}

/** A window manager puts it into a frame, and gives it the keys once that is seen. */
TEST_F(XcbScreenTest, ADialogThatAClickOpensGetsTheKeysOnce) {
    LoggingWindow dialog("dialog", log_, {600, 400, 699, 449});
    dialog.Show();
    PumpAll();
    XcbConnection& connection = host_.connection;
    const std::uint32_t managesWindows = XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT;
    xcb_change_window_attributes(connection, connection.Root(), XCB_CW_EVENT_MASK, &managesWindows);
    host_.Click(610, 410);
    PumpAll();
    LoggingWindow question("question", log_, {800, 400, 899, 449});
    question.Show();
    PumpAll();

    const xcb_window_t opened = FindTopWindows().back(), frame = xcb_generate_id(connection);
    xcb_create_window(connection, XCB_COPY_FROM_PARENT, frame, connection.Root(), 800, 400, 100, 50, 0,
                      XCB_WINDOW_CLASS_INPUT_OUTPUT, XCB_COPY_FROM_PARENT, 0, nullptr);
    xcb_reparent_window(connection, opened, frame, 0, 0);
    xcb_map_window(connection, opened);
    PumpAll();
    xcb_map_window(connection, frame);
    xcb_set_input_focus(connection, XCB_INPUT_FOCUS_PARENT, opened, XCB_CURRENT_TIME);
    host_.Finish();
    for (int round = 0; round < 100; ++round) {
        Pump();
        const XcbAnswer<xcb_get_input_focus_reply_t> now(
            xcb_get_input_focus_reply(connection, xcb_get_input_focus(connection), nullptr));
        EXPECT_EQ(now->focus, opened);
    }
}

TEST_F(XcbScreenTest, AMenuHasAllInputUntilAPressOutside) {
    editor_->TakeFocus();
    LoggingWindow menu("menu", log_, {600, 400, 699, 499});
    menu.MakeMenu();
    menu.Show();
    PumpAll();
    host_.Type(aCode);
    EXPECT_THAT(PumpAll(), ElementsAre("menu key 65", "menu character a", "menu key up"));
    host_.Click(610, 410);
    EXPECT_THAT(PumpAll(), Contains("menu press 10,10"));
    host_.Click(900, 700);
    EXPECT_THAT(PumpAll(), ElementsAre("menu focus lost"));
    host_.CountKeys();
    host_.Type(aCode);
    EXPECT_EQ(host_.CountKeys(), 1);
}

TEST_F(XcbScreenTest, AMenuClosesWhenTheFocusGoesToAnotherProgram) {
    LoggingWindow menu("menu", log_, {600, 400, 699, 499});
    menu.SetOwner(editor_->Id());
    menu.MakeMenu();
    menu.Show();
    PumpAll();
    const auto giveFocusTo = [&](xcb_window_t window) {
        xcb_set_input_focus(host_.connection, XCB_INPUT_FOCUS_PARENT, window, XCB_CURRENT_TIME);
        host_.Finish();
        return PumpAll();
    };
    EXPECT_THAT(giveFocusTo(FindEditor()), ElementsAre());
    EXPECT_THAT(giveFocusTo(host_.window), ElementsAre());
    const Host other;  // takes it
    EXPECT_THAT(PumpAll(), ElementsAre("menu focus lost"));
}

TEST_F(XcbScreenTest, DialogsStayAboveWhatOpensThem) {
    LoggingWindow menu("menu", log_), dialog("dialog", log_), question("question", log_);
    menu.MakeMenu();
    menu.SetOwner(editor_->Id());
    dialog.SetOwner(menu.Id());
    question.SetOwner(dialog.Id());
    for (LoggingWindow* const window : {&menu, &dialog, &question}) window->Show();
    PumpAll();

    const std::vector<xcb_window_t> all = FindTopWindows();
    const auto findLower = [&](xcb_window_t window) {
        return host_.connection.GetProperty(window, XCB_ATOM_WM_TRANSIENT_FOR).Numbers().front();
    };
    EXPECT_EQ(findLower(all[all.size() - 2]), host_.window);
    EXPECT_EQ(findLower(all.back()), all[all.size() - 2]);
    for (LoggingWindow* const window : {&dialog, &question}) window->Hide();
    question.Show();
    PumpAll();
    EXPECT_EQ(findLower(all.back()), host_.window);
}

TEST_F(XcbScreenTest, ADialogTellsWhatSizesItCanHave) {
    LoggingWindow dialog("dialog", log_);
    dialog.LimitSize({100, 80}, {300, 80});
    dialog.Show();
    PumpAll();
    constexpr int flags = 0x231;
    const auto hints = host_.connection.GetProperty(FindTopWindows().back(), XCB_ATOM_WM_NORMAL_HINTS);
    ASSERT_EQ(hints.Numbers().size(), 18);
    EXPECT_THAT(hints.Numbers().first(9), ElementsAre(flags, 0, 0, 0, 0, 100, 80, 300, 80));
    EXPECT_EQ(hints.Numbers().back(), XCB_GRAVITY_STATIC) << "its frame would push it on each time";
}

TEST_F(XcbScreenTest, ADialogAsLargeAsTheScreenCanBeMadeSmallerAgain) {
    XcbConnection& connection = host_.connection;
    const std::uint32_t events = XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY;
    xcb_change_window_attributes(connection, connection.Root(), XCB_CW_EVENT_MASK, &events);
    host_.Finish();
    LoggingWindow dialog("dialog", log_);
    dialog.Show();
    PumpAll();
    std::vector<xcb_atom_t> messages;
    while (const XcbEvent event = connection.TakeEvent())
        if (KindOf(*event) == XCB_CLIENT_MESSAGE)
            messages.push_back(As<xcb_client_message_event_t>(*event).type);
    EXPECT_THAT(messages, ElementsAre(connection.Atom("_NET_WM_STATE"))) << "it would stay maximized";
}

TEST_F(XcbScreenTest, AKeyThatWasReleasedElsewhereIsPressedAnew) {
    constexpr std::uint8_t escapeCode = 9;
    std::vector<bool> arePressedAnew;
    const auto note = [&](const NWindowEvent& event) {
        const auto* const key = std::get_if<NKeyEvent>(&event);
        if (key && key->type == NKeyEvent::Down) arePressedAnew.push_back(!key->isRepeated);
    };
    LoggingWindow menu("menu", log_, {600, 400, 699, 499});
    menu.MakeMenu();
    menu.onEvent = note;
    for (int round = 0; round < 2; ++round) {
        menu.Show();
        PumpAll();
        host_.Hold(escapeCode);
        PumpAll();
        menu.Hide();
        PumpAll();
        host_.LetGo(escapeCode);
    }
    EXPECT_THAT(arePressedAnew, ElementsAre(true, true));
}

TEST_F(XcbScreenTest, AMenuThatDoesNotGetTheMouseGivesBackTheKeyboard) {
    std::free(
        xcb_grab_pointer_reply(host_.connection,
                               xcb_grab_pointer(host_.connection, false, host_.window, 0, XCB_GRAB_MODE_ASYNC,
                                                XCB_GRAB_MODE_ASYNC, XCB_NONE, XCB_NONE, XCB_CURRENT_TIME),
                               nullptr));
    LoggingWindow menu("menu", log_, {600, 400, 699, 499});
    menu.MakeMenu();
    menu.Show();
    PumpAll();
    editor_->TakeFocus();
    PumpAll();
    host_.CountKeys();
    host_.Type(spaceCode);
    EXPECT_EQ(host_.CountKeys(), 1);
}

TEST_F(XcbScreenTest, AnEditorRestsWhileItsHostIsHidden) {
    const auto pumpUntil = [&](const std::string& event) {
        LoggingWindow::Log log;
        for (int i = 0; i < 1000 && !testing::Matches(Contains(event))(log); ++i) {
            NSleep(10);
            std::ranges::copy(PumpAll(), std::back_inserter(log));
        }
        return log;
    };
    int often = 1, always = 2;
    editor_->StartTimer(&often, 5);
    editor_->StartTimer(&always, 200, true);
    xcb_unmap_window(host_.connection, host_.window);
    PumpAll();
    editor_->Invalidate(NRect::Of({200, 100}));
    EXPECT_THAT(pumpUntil("editor timer 2"), Each("editor timer 2"));
    xcb_map_window(host_.connection, host_.window);
    EXPECT_THAT(pumpUntil("editor paint"), Contains("editor timer 1"));
}

/** Opens a dialog that waits, and a window beside it. */
class XcbScreenDialogTest : public XcbScreenTest {
protected:
    XcbScreenDialogTest() {
        other_.SetOwner(editor_->Id());
        other_.Show();
        RunHandler(editor_->Id(), [this] {
            LoggingWindow dialog("dialog", log_);
            dialog.SetOwner(editor_->Id());
            dialog.Show();
            WaitForDialog(dialog.Id());
            hasEnded_ = true;
        });
        PumpAll();
        EXPECT_FALSE(hasEnded_);
    }

    LoggingWindow other_{"other", log_};
    bool hasEnded_ = false;
};

TEST_F(XcbScreenDialogTest, CloseWhenTheHostHidesTheEditor) {
    xcb_unmap_window(host_.connection, host_.window);
    EXPECT_THAT(PumpAll(), Contains("other close"));
    EXPECT_TRUE(hasEnded_);
}

TEST_F(XcbScreenDialogTest, StayWhileTheHostIsOnAnotherWorkspace) {
    const auto listWindows = [&](XcbConnection::Numbers windows) {
        host_.connection.SetProperty(host_.connection.Root(), host_.connection.Atom("_NET_CLIENT_LIST"),
                                     XCB_ATOM_WINDOW, windows);
    };
    listWindows({host_.window});
    xcb_unmap_window(host_.connection, host_.window);
    EXPECT_THAT(PumpAll(), Not(Contains("other close")));
    EXPECT_FALSE(hasEnded_);
    listWindows({});
    EXPECT_THAT(PumpAll(), Contains("other close"));
    EXPECT_TRUE(hasEnded_);
}

TEST_F(XcbScreenDialogTest, CloseWhenTheHostDestroysItsWindowAndTheEditorLivesOn) {
    xcb_destroy_window(host_.connection, host_.window);
    EXPECT_THAT(PumpAll(), Contains("other close"));
    EXPECT_TRUE(hasEnded_);
    const std::uint32_t pixel = 0;
    editor_->ShowPicture({0, 0, 0, 0}, {&pixel, {1, 1}});
    other_.Hide();
    PumpAll();

    const Host next;
    editor_->SetHost(next.window);
    editor_->Show();
    PumpAll();
    host_.Click(110, 70);
    EXPECT_THAT(PumpAll(), Contains("editor press 10,20"));
}

TEST_F(XcbScreenDialogTest, CloseWithALostConnectionAndTheEditorOpensAgain) {
    xcb_kill_client(host_.connection, FindEditor());
    EXPECT_THAT(PumpAll(), Contains("other close"));
    EXPECT_TRUE(hasEnded_);
    pollfd wakeUp = {.fd = Desktop::Get().GetWakeUp()->Descriptor(), .events = POLLIN, .revents = 0};
    EXPECT_EQ(poll(&wakeUp, 1, 0), 0) << "the host's loop would never rest";
    Attach();
    host_.Click(110, 70);
    EXPECT_THAT(PumpAll(), Contains("editor press 10,20"));
}

TEST_F(XcbScreenTest, AnEditorAppearsOnceTheServerCanBeReached) {
    const std::string display = getenv("DISPLAY");
    setenv("DISPLAY", ":none", 1);
    xcb_kill_client(host_.connection, FindEditor());
    PumpAll();
    Attach();
    setenv("DISPLAY", display.c_str(), 1);
    Attach();
    host_.Click(110, 70);
    EXPECT_THAT(PumpAll(), Contains("editor press 10,20"));
}

TEST_F(XcbScreenTest, AnEditorThatIsOpenedAgainIsOutOfReachOfOldRequests) {
    const xcb_window_t first = FindEditor();
    editor_->Hide();
    editor_->SetHost(0);
    Attach();
    // A window manager answers late to a host that wanted to show the first one.
    xcb_reparent_window(host_.connection, first, host_.connection.Root(), 500, 500);
    host_.Finish();
    host_.Click(110, 70);
    EXPECT_THAT(PumpAll(), Contains("editor press 10,20"));
}

TEST_F(XcbScreenTest, AnEditorThatIsOpenedAgainStaysOpen) {
    editor_->Hide();
    const xcb_window_t first = FindEditor();
    editor_->SetHost(0);
    host_.connection.SendMessage(first, first, "WM_PROTOCOLS", {host_.connection.Atom("WM_DELETE_WINDOW")});
    host_.Finish();
    { const GuiLock reader; }
    editor_->SetHost(host_.window);
    editor_->Show();
    EXPECT_THAT(PumpAll(), Not(Contains("editor close")));
}

TEST_F(XcbScreenTest, AnEditorWaitsForAHostWindowThatIsOnItsWay) {
    const xcb_window_t late = xcb_generate_id(host_.connection);
    std::thread host([&] {
        NSleep(20);
        xcb_create_window(host_.connection, 0, late, host_.window, 0, 0, 400, 300, 0,
                          XCB_WINDOW_CLASS_INPUT_OUTPUT, XCB_COPY_FROM_PARENT, 0, nullptr);
        xcb_map_window(host_.connection, late);
        host_.Finish();
    });
    editor_->SetHost(late);
    editor_->Show();
    host.join();
    PumpAll();
    host_.Click(110, 70);
    EXPECT_THAT(PumpAll(), Contains("editor press 10,20"));
}

TEST_F(XcbScreenTest, FollowsTheHostsSizeWhenToldTo) {
    constexpr int answerMs = 300, strip = 6;
    const auto resizeHost = [&](std::uint32_t width, std::uint32_t height) {
        const std::uint32_t size[] = {width, height};
        xcb_configure_window(host_.connection, host_.window,
                             XCB_CONFIG_WINDOW_WIDTH | XCB_CONFIG_WINDOW_HEIGHT, size);
        return PumpAll();
    };
    NSleep(answerMs);
    EXPECT_THAT(resizeHost(500, 320), ElementsAre());
    FollowHostSize(editor_->Id());
    EXPECT_THAT(resizeHost(450, 320), Contains("editor size 450,320"));
    EXPECT_THAT(resizeHost(450, 320 + strip), Contains("editor size 450,314"));
    EXPECT_THAT(resizeHost(450, 320), ElementsAre());

    NSleep(answerMs);
    editor_->Move(NRect::Of({300, 200}));
    EXPECT_THAT(resizeHost(400, 250), Not(Contains("editor size 400,250"))) << "an earlier step of the drag";
    resizeHost(300, 200 + strip);
    NSleep(answerMs);
    EXPECT_THAT(PumpAll(), ElementsAre());
    EXPECT_THAT(resizeHost(250, 150), Contains("editor size 250,150"));
}

TEST_F(XcbScreenTest, AHostWindowOfOneSizeMayGrowWithTheEditor) {
    constexpr std::uint32_t leastAndMostSize = 0x30;
    host_.connection.SetProperty(
        host_.window, XCB_ATOM_WM_NORMAL_HINTS, XCB_ATOM_WM_SIZE_HINTS,
        {leastAndMostSize, 0, 0, 0, 0, 400, 300, 400, 300, 0, 0, 0, 0, 0, 0, 0, 0, 0});
    host_.Finish();
    ResizeHostOf(editor_->Id(), {500, 350});
    PumpAll();
    const auto hints = host_.connection.GetProperty(host_.window, XCB_ATOM_WM_NORMAL_HINTS);
    ASSERT_EQ(hints.Numbers().size(), 18);
    EXPECT_THAT(hints.Numbers().subspan(5, 4), ElementsAre(500, 350, 500, 350));
}

TEST_F(XcbScreenTest, FillsTheWindowWhenTheHostEnlargesIt) {
    editor_->Move(NRect::Of({20, 50}));
    PumpAll();
    const std::uint32_t size[] = {200, 100};
    xcb_configure_window(host_.connection, FindEditor(), XCB_CONFIG_WINDOW_WIDTH | XCB_CONFIG_WINDOW_HEIGHT,
                         size);
    EXPECT_THAT(PumpAll(), Contains("editor size 200,100"));
}

TEST_F(XcbScreenTest, TakesFilesThatAreDragged) {
    XcbConnection& other = host_.connection;
    const xcb_atom_t selection = other.Atom("XdndSelection"), copy = other.Atom("XdndActionCopy");
    editor_->AcceptFiles(true);
    PumpAll();
    const xcb_window_t target = FindEditor();
    xcb_set_selection_owner(other, host_.window, selection, XCB_CURRENT_TIME);
    other.SendMessage(target, target, "XdndPosition", {host_.window, 0, 110 << 16 | 70, 0, copy});
    other.SendMessage(target, target, "XdndDrop", {host_.window, 0, XCB_CURRENT_TIME});
    host_.Finish();
    Pump();

    const std::string uris =
        "file:///home/ann/a%20b.wav\r\nhttp://example.org/\r\nfile://computer/%C3%A9%zz\r\n";
    host_.GiveData({{"text/uri-list", uris}});
    NStringList files;
    editor_->onEvent = [&files](const NWindowEvent& heard) {
        if (const auto* const drop = std::get_if<NDropEvent>(&heard)) files = drop->files;
    };
    PumpAll();
    EXPECT_THAT(std::vector(files.begin(), files.end()), ElementsAre(u"/home/ann/a b.wav", u"/\u00E9%zz"));
}

TEST_F(XcbScreenTest, CopiesDataOfEverySizeWhileTheHostWaits) {
    XcbClipboard other;
    Screen& screen = Desktop::Get().GetScreen();
    for (const std::size_t size : {0, 5, 3'000'000}) {
        std::string data(size, 'x');
        for (std::size_t i = 0; i < size; ++i) data[i] = static_cast<char>('a' + i % 23);
        screen.SetClipboard("UTF8_STRING", data);
        EXPECT_TRUE(other.Get("UTF8_STRING") == data) << size;
        EXPECT_FALSE(other.Get("image/png"));
        other.Set("UTF8_STRING", data);
        EXPECT_TRUE(screen.GetClipboard("UTF8_STRING") == data) << size;
        EXPECT_FALSE(screen.GetClipboard("image/png"));
    }
}

TEST_F(XcbScreenTest, PastesSettingsOfAPlugInThatIsGone) {
    XcbClipboard manager;
    std::make_unique<XcbClipboard>()->Set("Band", "loud");
    EXPECT_EQ(GetClipboardData("Band"), "loud");
    manager.Set("Band", "louder");
    manager.Set("UTF8_STRING", "earlier text");
    EXPECT_EQ(GetClipboardData("Band"), "louder");

    constexpr std::size_t moreThanTheServerTakes = 20'000'000;
    manager.Set("Band", std::string(moreThanTheServerTakes, 'x'));
    manager.Set("UTF8_STRING", "text");
    EXPECT_EQ(GetClipboardText(), "text");
    EXPECT_FALSE(GetClipboardData("Band")) << "what was copied before";
}

TEST_F(XcbScreenTest, PastesWhatAHostHasCopiedThatWaitsMeanwhile) {
    const xcb_atom_t text = host_.connection.Atom("UTF8_STRING");
    const std::string kinds(reinterpret_cast<const char*>(&text), sizeof text);
    for (const char* const copied : {"Drums", "Bass"}) {
        xcb_set_selection_owner(host_.connection, host_.window, host_.connection.Atom("CLIPBOARD"),
                                XCB_CURRENT_TIME);
        host_.Finish();
        editor_->WantKeys(true);
        editor_->TakeFocus();
        PumpAll();
        host_.GiveData({{"TARGETS", kinds}, {"UTF8_STRING", copied}});
        EXPECT_EQ(GetClipboardText(), NFromUTF8(copied));
        EXPECT_FALSE(GetClipboardData("Settings"));
        host_.Finish();
        EXPECT_FALSE(host_.connection.TakeEvent()) << "we have waited for an answer";
        editor_->WantKeys(false);
    }
}

TEST_F(XcbScreenTest, RestsAfterAForkedProcessHasEndedItsThreads) {
    const pid_t child = fork();
    if (child == 0) {
        NThread::EndAll();
        _exit(0);
    }
    waitpid(child, nullptr, 0);
    const std::clock_t before = std::clock();
    NSleep(300);
    EXPECT_LT(std::clock() - before, CLOCKS_PER_SEC / 20);
}

class XcbScreenColoursTest : public XcbScreenTest, public testing::WithParamInterface<int> {
protected:
    XcbScreenColoursTest() : XcbScreenTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Depths, XcbScreenColoursTest, testing::Values(16, 30));

TEST_P(XcbScreenColoursTest, PicturesAreOpaque) {
    constexpr std::uint32_t transparent = 0x123456;
    editor_->ShowPicture(NRect::Of({1, 1}), {&transparent, {1, 1}});
    PumpAll();
    const auto cookie =
        xcb_get_image(host_.connection, XCB_IMAGE_FORMAT_Z_PIXMAP, FindEditor(), 0, 0, 1, 1, ~0u);
    const XcbAnswer<xcb_get_image_reply_t> shown(xcb_get_image_reply(host_.connection, cookie, nullptr));
    ASSERT_TRUE(shown);
    EXPECT_EQ(*reinterpret_cast<const std::uint32_t*>(xcb_get_image_data(shown.get())), 0xFF123456);
}
