#include "platform/HostView.h"

#include <sys/epoll.h>
#include <unistd.h>

#include "core/NEventProcessor.h"
#include "platform/Desktop.h"
#include "platform/Handlers.h"
#include "platform/Painting.h"

static constexpr int mostMessages =
    1000;  // at a time, lest one that is posted again and again holds up the host

GuiLock::GuiLock() { Desktop::Get().Lock(); }
GuiLock::~GuiLock() { Desktop::Get().Unlock(); }

static void Handle(const MSG& message) {
    RunHandler(message.hwnd, [message] { DispatchMessageW(&message); });
    ContinueHandlers();
}

static void DeliverMessages(Desktop& desktop) {
    desktop.GetScreen().ReadEvents();
    for (int count = 0; count < mostMessages; ++count) {
        const std::optional<MSG> message = desktop.TakePosted();
        if (!message) break;
        if (OfferToHandlers(*message)) {
            ContinueHandlers();
        } else {
            Handle(*message);
        }
    }
    const std::int64_t now = GetTickCount64();
    while (const std::optional<MSG> tick = desktop.TakeTick(now)) Handle(*tick);
}

static void Repaint(Desktop& desktop) {
    HWND last = nullptr;
    while (const std::optional<MSG> repaint = desktop.FindRepaint(last)) {
        Handle(*repaint);
        last = repaint->hwnd;
    }
}

void Pump() {
    const GuiLock guard;
    Desktop& desktop = Desktop::Get();
    if (!desktop.windows.empty()) DeliverMessages(desktop);
    RunHandler(nullptr, [] { NLibraryEventProcessor().ProcessQueue(); });
    ContinueHandlers();
    Repaint(desktop);
}

void FollowHostSize(HWND editor) {
    if (DesktopWindow* const window = Desktop::Get().Find(editor)) window->followsHost = true;
}

PumpDescriptor::PumpDescriptor()
    : wakeUp_(Desktop::Get().GetWakeUp()), number_(epoll_create1(EPOLL_CLOEXEC)) {
    epoll_event event = {.events = EPOLLIN, .data = {}};
    epoll_ctl(number_, EPOLL_CTL_ADD, wakeUp_->Descriptor(), &event);
}

PumpDescriptor::~PumpDescriptor() { close(number_); }
