#include <gmock/gmock.h>
#include <stdexcept>
#include <thread>

#include "platform/Waiting.h"
#include "tests/platform/LoggingWindow.h"

using testing::ElementsAre;

/** A window that opens a dialog, which opens another one, and so on. */
struct Dialog : LoggingWindow {
    Dialog(std::string windowName, Log& allEvents, Log& storyOfAll, NWindowId owner = NWindowId::None)
        : LoggingWindow(std::move(windowName), allEvents), events(allEvents), story(storyOfAll) {
        SetOwner(owner);
    }

    void OpenNext() {
        try {
            throw std::runtime_error("in the middle of a handler");
        } catch (const std::runtime_error&) {
            const std::string nameOfNext = name + "'";
            next = std::make_unique<Dialog>(nameOfNext, events, story, Id());
            WaitForDialog(next->Id());
            story.push_back(nameOfNext + " ended");
            next.reset();
        }
    }

    Log& events;
    Log& story;
    std::unique_ptr<Dialog> next;
};

class WaitingTest : public testing::Test {
protected:
    static void OpenFrom(Dialog& dialog) {
        RunHandler(dialog.Id(), [&dialog] { dialog.OpenNext(); });
    }
    static void End(const Dialog& dialog) {
        EndDialog(dialog.Id());
        Pump();
    }

    MemoryScreen& screen_ = MemoryScreen::Use();
    LoggingWindow::Log events_, story_;
    Dialog a{"a", events_, story_}, b{"b", events_, story_};
};

TEST_F(WaitingTest, EditorsDoNotWaitForEachOther) {
    OpenFrom(a);
    OpenFrom(b);
    End(*a.next);
    End(*b.next);
    EXPECT_THAT(story_, ElementsAre("a' ended", "b' ended"));
}

TEST_F(WaitingTest, DialogsOfOneEditorEndInnermostFirst) {
    OpenFrom(a);
    OpenFrom(*a.next);
    End(*a.next);
    EXPECT_THAT(story_, ElementsAre());
    End(*a.next->next);
    EXPECT_THAT(story_, ElementsAre("a'' ended", "a' ended"));
}

TEST_F(WaitingTest, AnEditorClosesWithItsDialogsOnAnyThread) {
    OpenFrom(b);
    OpenFrom(a);
    OpenFrom(*a.next);
    std::thread([&] { EXPECT_TRUE(EndDialogs(a.Id())); }).join();
    EXPECT_THAT(story_, ElementsAre("a'' ended", "a' ended"));
    b.next.reset();
    Pump();
    EXPECT_EQ(story_.back(), "b' ended");
}

TEST_F(WaitingTest, NobodyElseWaitsForTheLockOfAHandler) {
    RunHandler(a.Id(), [&] {
        const GuiLock guard;
        a.OpenNext();
        std::thread([&] { story_.push_back("back"); }).join();
    });
    std::thread([&] {
        const GuiLock guard;
        End(*a.next);
    }).join();
    EXPECT_THAT(story_, ElementsAre("a' ended", "back"));
    std::thread([] { const GuiLock guard; }).join();
}

TEST_F(WaitingTest, TheHostIsCalledOnItsOwnStackWithoutTheLock) {
    const auto whereami = [] { return reinterpret_cast<std::uintptr_t>(__builtin_frame_address(0)); };
    const std::uintptr_t stackOfHost = whereami();
    OpenFrom(a);
    const auto hostCall = [&] {
        EXPECT_NEAR(static_cast<double>(whereami()), static_cast<double>(stackOfHost), 100'000);
        std::thread([] { const GuiLock guard; }).join();
        End(*a.next);  // a host may go on with its loop
        EXPECT_THAT(story_, ElementsAre());
        EXPECT_FALSE(EndDialogs(a.Id()));
        throw std::runtime_error("from the host");
    };
    RunHandler(a.Id(), [&] { CallHost(hostCall); });
    Pump();
    EXPECT_THAT(story_, ElementsAre("a' ended"));
}

TEST_F(WaitingTest, CodeThatTheHostHasCalledPumpsWhileItWaits) {
    int ticks = 0;
    a.StartTimer(&ticks, 50);
    a.onEvent = [&](const NWindowEvent&) {
        if (++ticks == 3) EndDialog(b.Id());
    };
    WaitForDialog(b.Id());
    EXPECT_EQ(screen_.Now(), 150);
    a.StopTimer(&ticks);
    WaitForDialog(b.Id());  // not for ever, since nothing can happen any more
}
