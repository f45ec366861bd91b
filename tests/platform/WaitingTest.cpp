#include <gmock/gmock.h>
#include <stdexcept>
#include <thread>

#include "platform/Waiting.h"
#include "tests/platform/LoggingWindow.h"

using testing::ElementsAre;

static constexpr UINT openDialog = WM_USER + 1;
static constexpr UINT endDialog = WM_USER + 2;
static constexpr UINT callHost = WM_USER + 3;

/** A window that opens a dialog, which opens another one, and so on. */
struct Dialog : LoggingWindow {
    Dialog(std::string windowName, Log& allMessages, Log& storyOfAll, HWND owner = nullptr)
        : LoggingWindow(std::move(windowName), allMessages), messages(allMessages), story(storyOfAll) {
        SetOwner(handle, owner);
        onMessage = [this](const MSG& message) {
            if (message.message == openDialog) OpenNext();
            if (message.message == callHost) CallHost([this] { hostCall(); });
        };
    }

    void OpenNext() {
        try {
            throw std::runtime_error("in the middle of a handler");
        } catch (const std::runtime_error&) {
            next = std::make_unique<Dialog>(name + "'", messages, story, handle);
            const bool isEnded = WaitForMessage(next->handle, endDialog);
            story.push_back(next->name + (isEnded ? " ended" : " was cut short"));
            next.reset();
        }
    }

    Log& messages;
    Log& story;
    std::unique_ptr<Dialog> next;
    std::function<void()> hostCall;
};

class WaitingTest : public testing::Test {
protected:
    static void Tell(const Dialog& dialog, UINT message) {
        PostMessageW(dialog.handle, message);
        Pump();
    }

    MemoryScreen& screen_ = MemoryScreen::Use();
    LoggingWindow::Log messages_, story_;
    Dialog a{"a", messages_, story_}, b{"b", messages_, story_};
};

TEST_F(WaitingTest, EditorsDoNotWaitForEachOther) {
    Tell(a, openDialog);
    Tell(b, openDialog);
    Tell(*a.next, endDialog);
    Tell(*b.next, endDialog);
    EXPECT_THAT(story_, ElementsAre("a' ended", "b' ended"));
}

TEST_F(WaitingTest, DialogsOfOneEditorEndInnermostFirst) {
    Tell(a, openDialog);
    Tell(*a.next, openDialog);
    Tell(*a.next, endDialog);
    EXPECT_THAT(story_, ElementsAre());
    Tell(*a.next->next, endDialog);
    EXPECT_THAT(story_, ElementsAre("a'' ended", "a' ended"));
}

TEST_F(WaitingTest, AnEditorClosesWithItsDialogsOnAnyThread) {
    Tell(b, openDialog);
    Tell(a, openDialog);
    Tell(*a.next, openDialog);
    std::thread([&] { EXPECT_TRUE(EndDialogs(a.handle)); }).join();
    EXPECT_THAT(story_, ElementsAre("a'' was cut short", "a' was cut short"));
    DestroyWindow(b.next->handle);
    Pump();
    EXPECT_EQ(story_.back(), "b' was cut short");
}

TEST_F(WaitingTest, NobodyElseWaitsForTheLockOfAHandler) {
    RunHandler(a.handle, [&] {
        const GuiLock guard;
        a.OpenNext();
        std::thread([&] { story_.push_back("back"); }).join();
    });
    std::thread([&] {
        const GuiLock guard;
        Tell(*a.next, endDialog);
    }).join();
    EXPECT_THAT(story_, ElementsAre("a' ended", "back"));
    std::thread([] { const GuiLock guard; }).join();
}

TEST_F(WaitingTest, TheHostIsCalledOnItsOwnStackWithoutTheLock) {
    const auto whereami = [] { return reinterpret_cast<std::uintptr_t>(__builtin_frame_address(0)); };
    const std::uintptr_t stackOfHost = whereami();
    Tell(a, openDialog);
    a.hostCall = [&] {
        EXPECT_NEAR(static_cast<double>(whereami()), static_cast<double>(stackOfHost), 100'000);
        std::thread([] { const GuiLock guard; }).join();
        Tell(*a.next, endDialog);  // a host may go on with its loop
        EXPECT_THAT(story_, ElementsAre());
        EXPECT_FALSE(EndDialogs(a.handle));
        throw std::runtime_error("from the host");
    };
    EXPECT_NO_FATAL_FAILURE(Tell(a, callHost));
    EXPECT_THAT(story_, ElementsAre("a' ended"));
}

TEST_F(WaitingTest, CodeThatTheHostHasCalledPumpsWhileItWaits) {
    SetTimer(a.handle, 1, 50);
    int ticks = 0;
    a.onMessage = [&](const MSG& message) {
        if (message.message == WM_TIMER && ++ticks == 3) PostMessageW(b.handle, endDialog);
    };
    EXPECT_TRUE(WaitForMessage(b.handle, endDialog));
    EXPECT_EQ(screen_.Now(), 150);
    KillTimer(a.handle, 1);
    EXPECT_FALSE(WaitForMessage(b.handle, endDialog));  // nothing can happen any more
}
