#include <gmock/gmock.h>
#include <poll.h>
#include <thread>

#include "platform/Desktop.h"
#include "tests/platform/LoggingWindow.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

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
    a.Show();
    EXPECT_THAT(Heard(), ElementsAre("a focus"));
    b.Show();
    EXPECT_THAT(Heard(), ElementsAre("a focus goes to another", "b focus"));
    b.TakeFocus();
    b.Move({200, 200, 299, 299});
    EXPECT_THAT(Heard(), IsEmpty());
    b.Move({200, 200, 349, 299});
    EXPECT_THAT(Heard(), ElementsAre("b size 150,100"));
    b.CaptureMouse();
    a.CaptureMouse();
    NWindowSystem().ReleaseMouse();
    EXPECT_THAT(Heard(), ElementsAre("b capture lost", "a capture lost"));
    b.CaptureMouse();
    b.Hide();
    EXPECT_THAT(Heard(), ElementsAre("b capture lost", "b focus lost"));
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a paint"));
}

TEST_F(WindowTest, AWindowMayTakeTheFocusBack) {
    LoggingWindow a("a", log_);
    a.Show();
    a.onEvent = [&](const NWindowEvent& event) {
        if (std::holds_alternative<NFocusEvent>(event) && !a.HasFocus()) a.TakeFocus();
    };
    Desktop::Get().SetFocus(NWindowId::None);
    EXPECT_THAT(Heard(), ElementsAre("a focus", "a focus lost", "a focus"));
    a.onEvent = [](const NWindowEvent&) {};
}

TEST_F(WindowTest, MouseEventsGoToTheWindowUnderThePointerOrTheCapture) {
    LoggingWindow a("a", log_, {0, 0, 99, 99}), b("b", log_, {100, 0, 199, 99});
    for (LoggingWindow* window : {&a, &b}) window->Show();
    HeardAfterPump();

    screen_.MoveMouse({10, 10});
    screen_.MoveMouse({11, 10});
    a.TrackMouseLeave();
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a move 11,10"));
    screen_.Press();
    EXPECT_THAT(HeardAfterPump(), ElementsAre("b focus goes to another", "a focus", "a press 11,10"));
    a.CaptureMouse();
    screen_.MoveMouse({150, -5});
    screen_.Release();
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a move 150,-5", "a release 150,-5"));
    NWindowSystem().ReleaseMouse();
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a capture lost", "a leave"));
    screen_.MoveMouse({150, 5});
    screen_.TurnWheel(1);
    screen_.TurnWheel(-2);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("b move 50,5", "b wheel 120", "b wheel -240"));
}

TEST_F(WindowTest, ASecondPressSoonAndNearIsADoubleClick) {
    LoggingWindow a("a", log_);
    a.Show();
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

    NWindowSystem().SetDoubleClickDistance(16);
    screen_.Click({40, 10});
    screen_.Click({56, 26});
    EXPECT_THAT(HeardAfterPump(), Contains("a double-click 56,26"));
    NWindowSystem().SetDoubleClickDistance(4);
}

TEST_F(WindowTest, ADoubleClickChangesNothingOnceItsFirstPressHasOpenedOrClosedAWindow) {
    LoggingWindow a("a", log_), b("b", log_), beside("beside", log_, {200, 0, 299, 99});
    a.Show();
    const auto press = [&](int waitMs) {
        screen_.Advance(waitMs);
        HeardAfterPump();
        Desktop::Get().FocusChanged(Desktop::Get().GetFocus(), false);  // by the window manager
        screen_.Press();
        const LoggingWindow::Log heard = HeardAfterPump();
        screen_.Release();
        return heard;
    };
    screen_.MoveMouse({10, 10});
    press(0);
    b.Show();
    EXPECT_THAT(press(100), IsEmpty());
    EXPECT_THAT(press(600), Contains("b press 10,10"));
    b.Hide();
    EXPECT_THAT(press(100), IsEmpty());
    EXPECT_THAT(press(600), Contains("a press 10,10"));
    beside.Show();
    beside.TakeFocus();
    EXPECT_THAT(press(300), IsEmpty());
    EXPECT_THAT(press(300), IsEmpty());
    EXPECT_TRUE(beside.HasFocus());

    EXPECT_THAT(press(600), Contains("a press 10,10"));
    EXPECT_THAT(press(100), Contains("a double-click 10,10"));
    a.Hide();
    b.Show();
    EXPECT_THAT(press(100), IsEmpty());
}

TEST_F(WindowTest, AWindowThatAClickOpensStaysOpenThoughTheHostWasBusy) {
    LoggingWindow a("a", log_), menu("menu", log_, {5, 5, 99, 99});
    menu.MakeMenu();
    a.Show();
    a.onEvent = [&](const NWindowEvent& event) {
        const auto* const mouse = std::get_if<NMouseEvent>(&event);
        if (mouse && mouse->type == NMouseEvent::Release) menu.Show();
    };
    for (int click = 0; click < 2; ++click) screen_.Click({10, 10});
    EXPECT_THAT(HeardAfterPump(), Not(Contains("a double-click 10,10")));
    EXPECT_TRUE(menu.HasFocus());
    a.onEvent = [](const NWindowEvent&) {};
}

TEST_F(WindowTest, ADoubleClickCountsThoughTheFocusWasOrGoesElsewhere) {
    LoggingWindow a("a", log_), b("b", log_, {100, 0, 199, 99});
    for (LoggingWindow* window : {&a, &b}) window->Show();
    for (int click = 0; click < 2; ++click) screen_.Click({10, 10});  // while the host is busy
    EXPECT_THAT(HeardAfterPump(), Contains("a double-click 10,10"));

    screen_.Click({110, 10});
    HeardAfterPump();
    Desktop::Get().FocusChanged(Desktop::Get().GetFocus(), false);  // by the window manager
    screen_.Click({110, 10});
    EXPECT_THAT(HeardAfterPump(), Contains("b double-click 10,10"));
    EXPECT_TRUE(b.HasFocus());
}

TEST_F(WindowTest, APressOutsideAllWindowsTakesTheFocus) {
    LoggingWindow menu("menu", log_, {0, 0, 99, 99});
    menu.MakeMenu();
    menu.Show();
    HeardAfterPump();
    screen_.Click({500, 500});
    EXPECT_THAT(HeardAfterPump(), ElementsAre("menu focus lost"));
}

TEST_F(WindowTest, KeysThatAnEditorDoesNotUseGoToTheHost) {
    LoggingWindow editor("editor", log_, {0, 0, 99, 99});
    editor.SetHost(0x400001);
    editor.Show();
    editor.TakeFocus();
    HeardAfterPump();
    screen_.Type("a ");
    screen_.PressKey(NKey::Delete);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("editor key 65", "editor character a", "editor key 32",
                                              "editor character  ", "editor key 46"));
    EXPECT_THAT(screen_.GetHostKeys(), ElementsAre('A', -'A', NKey::Space, -NKey::Space, NKey::Delete));

    LoggingWindow dialog("dialog", log_);
    dialog.Show();
    screen_.PressKey(NKey::Delete);
    Pump();
    EXPECT_EQ(screen_.GetHostKeys().size(), 5);
}

TEST_F(WindowTest, TimersTickOnceAtATimeAndNotAfterTheirEnd) {
    LoggingWindow a("a", log_);
    int first = 1, second = 2;
    a.StartTimer(&first, 10);
    a.StartTimer(&second, 25);
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
    screen_.Advance(100);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a timer 1", "a timer 2"));
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
    screen_.Advance(10);
    a.StopTimer(&first);
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
}

TEST_F(WindowTest, TheHostGoesOnHoweverMuchThereIsToDo) {
    constexpr int endless = 10'000;
    LoggingWindow a("a", log_);
    int timer = 1;
    a.StartTimer(&timer, 10);
    a.onEvent = [&](const NWindowEvent& event) {
        if (log_.size() >= endless) return;
        screen_.Advance(10);  // as long as it takes
        if (std::holds_alternative<NCloseEvent>(event)) Desktop::Get().events.Add(a.Id(), event);
    };
    screen_.Advance(10);
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a timer 1"));
    Desktop::Get().events.Add(a.Id(), NCloseEvent());
    EXPECT_LT(HeardAfterPump().size(), endless);
    a.onEvent = [](const NWindowEvent&) {};
}

TEST_F(WindowTest, PaintsLastAndOnceWhateverChanged) {
    LoggingWindow a("a", log_);
    a.Show();
    HeardAfterPump();
    NRect painted = {};
    const std::vector<std::uint32_t> pixels(100 * 100, 0xFF112233);
    a.onEvent = [&](const NWindowEvent& event) {
        if (!std::holds_alternative<NPaintEvent>(event)) return;
        painted = a.TakeUpdateArea();
        a.ShowPicture(painted, {pixels.data(), {100, 100}});
    };
    for (const NRect& area : {NRect{10, 10, 19, 19}, {30, 5, 39, 11}, {-5, 15, -2, 15}}) a.Invalidate(area);
    Desktop::Get().events.Add(a.Id(), NCloseEvent());
    EXPECT_THAT(HeardAfterPump(), ElementsAre("a close", "a paint"));
    EXPECT_EQ(painted, (NRect{10, 5, 39, 19}));
    EXPECT_EQ(screen_.GetPixel(a.Id(), {39, 19}), 0xFF112233);
    EXPECT_EQ(screen_.GetPixel(a.Id(), {40, 19}), 0);
    EXPECT_THAT(HeardAfterPump(), IsEmpty());
    a.onEvent = [](const NWindowEvent&) {};
}

TEST_F(WindowTest, EventsComeFromAllThreadsAndNeverToAWindowThatIsGone) {
    constexpr int threadCount = 4, eventCount = 250;
    LoggingWindow a("a", log_);
    auto gone = std::make_unique<LoggingWindow>("gone", log_);
    const NWindowId idOfGone = gone->Id();
    gone.reset();
    Heard();
    std::vector<std::thread> threads;
    for (int thread = 0; thread < threadCount; ++thread)
        threads.emplace_back([&] {
            for (int i = 0; i < eventCount; ++i) {
                Desktop::Get().events.Add(a.Id(), NCloseEvent());
                Desktop::Get().events.Add(idOfGone, NCloseEvent());
                WakeGuiThread();
            }
        });
    std::size_t count = 0;
    while (count < threadCount * eventCount) count += HeardAfterPump().size();
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(count, threadCount * eventCount);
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
    int timer = 1;
    a.StartTimer(&timer, 100);
    Pump();
    EXPECT_FALSE(isReady(0));
    EXPECT_TRUE(isReady(1000));
    a.StopTimer(&timer);
    Pump();
    EXPECT_FALSE(isReady(20));
    std::thread(WakeGuiThread).join();
    EXPECT_TRUE(isReady(0));
}
