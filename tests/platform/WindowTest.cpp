#include <gmock/gmock.h>
#include <poll.h>
#include <thread>

#include "platform/NativeWindow.h"
#include "tests/platform/LoggingWindow.h"

using testing::ElementsAre;
using testing::IsEmpty;

class WindowTest : public testing::Test {
protected:
    /** What has happened since the last call. */
    LoggingWindow::Log Heard() { return std::exchange(log_, {}); }
    LoggingWindow::Log HeardAfterPump() {
        Pump();
        return Heard();
    }

    LoggingWindow::Log log_;
    MemoryScreen& screen_ = MemoryScreen::Use();
};

TEST_F(WindowTest, TellsInTheCallWhatTheCallCauses) {
    LoggingWindow a("a", log_), b("b", log_);
    EXPECT_THAT(Heard(), IsEmpty());
    ShowWindow(a.handle, SW_SHOWNORMAL);
    EXPECT_THAT(Heard(), ElementsAre("a focus"));
    ShowWindow(b.handle, SW_SHOWNORMAL);
    EXPECT_THAT(Heard(), ElementsAre("a focus goes to another", "b focus"));
    SetFocus(b.handle);
    MoveWindow(b.handle, {200, 200, 299, 299});
    EXPECT_THAT(Heard(), IsEmpty());
    MoveWindow(b.handle, {200, 200, 349, 299});
    EXPECT_THAT(Heard(), ElementsAre("b size 150,100"));
    SetCapture(b.handle);
    SetCapture(a.handle);
    ReleaseCapture();
    EXPECT_THAT(Heard(), ElementsAre("b capture lost", "a capture lost"));
    SetCapture(b.handle);
    ShowWindow(b.handle, SW_HIDE);
    EXPECT_THAT(Heard(), ElementsAre("b capture lost", "b focus lost"));
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a paint"));
    DestroyWindow(a.handle);
    EXPECT_THAT(Heard(), ElementsAre("a destroyed"));
}

TEST_F(WindowTest, AWindowMayTakeTheFocusBack) {
    LoggingWindow a("a", log_);
    ShowWindow(a.handle, SW_SHOWNORMAL);
    a.onMessage = [&](const MSG& message) {
        if (message.message == WM_KILLFOCUS) SetFocus(a.handle);
    };
    SetFocus(nullptr);
    EXPECT_THAT(Heard(), ElementsAre("a focus", "a focus lost", "a focus"));
    a.onMessage = [](const MSG&) {};
}

TEST_F(WindowTest, MouseMessagesGoToTheWindowUnderThePointerOrTheCapture) {
    LoggingWindow a("a", log_, {0, 0, 99, 99}), b("b", log_, {100, 0, 199, 99});
    for (const LoggingWindow* window : {&a, &b}) ShowWindow(window->handle, SW_SHOWNORMAL);
    HeardAfterPump();

    screen_.MoveMouse({10, 10});
    screen_.MoveMouse({11, 10});
    TrackMouseLeave(a.handle);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a move 11,10"));
    screen_.Press();
    EXPECT_THAT(HeardAfterPump(), ElementsAre("b focus goes to another", "a focus", "a press 11,10"));
    SetCapture(a.handle);
    screen_.MoveMouse({150, -5});
    screen_.Release();
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a move 150,-5", "a release 150,-5"));
    ReleaseCapture();
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a capture lost", "a leave"));
    screen_.MoveMouse({150, 5});
    screen_.TurnWheel(1);
    screen_.TurnWheel(-2);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("b move 50,5", "b wheel 120", "b wheel -240"));
}

TEST_F(WindowTest, ASecondPressSoonAndNearIsADoubleClick) {
    LoggingWindow a("a", log_);
    ShowWindow(a.handle, SW_SHOWNORMAL);
    const struct {
        int waitMs;
        NPoint point;
        const char* expected;
    } presses[] = {{0, {10, 10}, "a press 10,10"},   {400, {12, 10}, "a double-click 12,10"},
                   {100, {12, 10}, "a press 12,10"}, {600, {12, 10}, "a press 12,10"},
                   {100, {18, 10}, "a press 18,10"}, {100, {18, 10}, "a double-click 18,10"}};
    for (const auto& press : presses) {
        screen_.Advance(press.waitMs);
        screen_.MoveMouse(press.point);
        HeardAfterPump();
        screen_.Press();
        EXPECT_THAT(HeardAfterPump(), ElementsAre(press.expected));
        screen_.Release();
    }
}

TEST_F(WindowTest, APressOutsideAllWindowsTakesTheFocus) {
    LoggingWindow menu("menu", log_, {0, 0, 99, 99});
    MakeMenu(menu.handle);
    ShowWindow(menu.handle, SW_SHOWNORMAL);
    HeardAfterPump();
    screen_.Click({500, 500});
    EXPECT_THAT(HeardAfterPump(), ElementsAre("menu focus lost"));
}

TEST_F(WindowTest, KeysThatAnEditorDoesNotUseGoToTheHost) {
    LoggingWindow editor("editor", log_, {0, 0, 99, 99});
    SetParent(editor.handle, reinterpret_cast<HWND>(0x400001));
    ShowWindow(editor.handle, SW_SHOWNORMAL);
    SetFocus(editor.handle);
    HeardAfterPump();
    screen_.Type("a ");
    screen_.PressKey(NKey::Delete);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("editor key 65", "editor character a", "editor key 32",
                                              "editor character  ", "editor key 46"));
    EXPECT_THAT(screen_.GetHostKeys(), ElementsAre('A', -'A', NKey::Space, -NKey::Space, NKey::Delete));

    LoggingWindow dialog("dialog", log_);
    ShowWindow(dialog.handle, SW_SHOWNORMAL);
    screen_.PressKey(NKey::Delete);
    Pump();
    EXPECT_EQ(screen_.GetHostKeys().size(), 5);
}

TEST_F(WindowTest, TimersTickOnceAtATimeAndNotAfterTheirEnd) {
    LoggingWindow a("a", log_);
    SetTimer(a.handle, 1, 10);
    SetTimer(a.handle, 2, 25);
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
    screen_.Advance(100);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a timer 1", "a timer 2"));
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
    screen_.Advance(10);
    KillTimer(a.handle, 1);
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
}

TEST_F(WindowTest, PaintsLastAndOnceWhateverChanged) {
    LoggingWindow a("a", log_);
    ShowWindow(a.handle, SW_SHOWNORMAL);
    HeardAfterPump();
    NRect painted = {};
    const std::vector<std::uint32_t> pixels(100 * 100, 0xFF112233);
    a.onMessage = [&](const MSG& message) {
        if (message.message == WM_PAINT && GetUpdateRect(a.handle, &painted))
            ShowPicture(a.handle, painted, {pixels.data(), {100, 100}});
    };
    for (const NRect& area : {NRect{10, 10, 19, 19}, {30, 5, 39, 11}, {-5, 15, -2, 15}})
        InvalidateRect(a.handle, &area);
    PostMessageW(a.handle, WM_USER);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a 1024", "a paint"));
    EXPECT_EQ(painted, (NRect{10, 5, 39, 19}));
    EXPECT_EQ(screen_.GetPixel(a.handle, {39, 19}), 0xFF112233);
    EXPECT_EQ(screen_.GetPixel(a.handle, {40, 19}), 0);
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
    a.onMessage = [](const MSG&) {};
}

TEST_F(WindowTest, MessagesComeFromAllThreadsAndNeverToAWindowThatIsGone) {
    constexpr int threadCount = 4, messageCount = 250;
    LoggingWindow a("a", log_);
    auto gone = std::make_unique<LoggingWindow>("gone", log_);
    const HWND goneHandle = gone->handle;
    gone.reset();
    Heard();
    std::vector<std::thread> threads;
    for (int thread = 0; thread < threadCount; ++thread)
        threads.emplace_back([&] {
            for (int i = 0; i < messageCount; ++i) {
                PostMessageW(a.handle, WM_USER);
                PostMessageW(goneHandle, WM_USER);
                PostMessageW(nullptr, WM_USER);
            }
        });
    std::size_t count = 0;
    while (count < threadCount * messageCount) count += HeardAfterPump().size();
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(count, threadCount * messageCount);
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
}

TEST_F(WindowTest, TheHostsLoopWakesForTimersAndOtherThreads) {
    const PumpDescriptor descriptors[2];
    const auto isReady = [&](int timeoutMs) {
        pollfd requests[] = {{descriptors[0].Number(), POLLIN, 0}, {descriptors[1].Number(), POLLIN, 0}};
        return poll(requests, 2, timeoutMs) == 2;
    };
    LoggingWindow a("a", log_);
    Pump();
    EXPECT_FALSE(isReady(0));
    SetTimer(a.handle, 1, 10);
    Pump();
    EXPECT_FALSE(isReady(0));
    EXPECT_TRUE(isReady(1000));
    KillTimer(a.handle, 1);
    Pump();
    EXPECT_FALSE(isReady(20));
    std::thread([&] { PostMessageW(a.handle, WM_USER); }).join();
    EXPECT_TRUE(isReady(0));
}
