#include "platform/HostView.h"

#include <sys/epoll.h>
#include <unistd.h>

#include "core/NEventProcessor.h"
#include "platform/Desktop.h"
#include "platform/Handlers.h"

// At a time, lest an event that is posted again and again holds up the host.
static constexpr int mostEvents = 1000;

GuiLock::GuiLock() { Desktop::Get().Lock(); }
GuiLock::~GuiLock() { Desktop::Get().Unlock(); }

static void Handle(const QueuedEvent& queued) {
    RunHandler(queued.window, [queued] { Desktop::Get().Deliver(queued); });
    ContinueHandlers();
}

static void DeliverNotifications(Desktop& desktop) {
    desktop.events.EndWake();
    RunHandler(NWindowId::None, [] { NLibraryEventProcessor().ProcessQueue(); });
    ContinueHandlers();
}

/** What one leads to, as a click that opens a window, comes before the next one. */
static void DeliverPosted(Desktop& desktop) {
    for (int count = 0; count < mostEvents; ++count) {
        const std::optional<QueuedEvent> posted = desktop.TakePosted();
        if (!posted) return;
        Handle(*posted);
        DeliverNotifications(desktop);
    }
}

static void DeliverTicks(Desktop& desktop) {
    const std::int64_t now = desktop.GetScreen().Now();
    while (const std::optional<QueuedEvent> tick = desktop.TakeTick(now)) Handle(*tick);
}

static void Repaint(Desktop& desktop) {
    NWindowId last = NWindowId::None;
    while (const std::optional<QueuedEvent> repaint = desktop.FindRepaint(last)) {
        Handle(*repaint);
        last = repaint->window;
    }
}

void Pump() {
    const GuiLock guard;
    Desktop& desktop = Desktop::Get();
    if (!desktop.HasScreen()) return DeliverNotifications(desktop);
    desktop.GetScreen().ReadEvents();
    desktop.ReplaceLostScreen();
    desktop.PutPointerBack();
    ContinueHandlers();  // whose windows a host has hidden or destroyed
    DeliverPosted(desktop);
    DeliverTicks(desktop);
    DeliverNotifications(desktop);
    DeliverPosted(desktop);  // that have come of all this
    Repaint(desktop);
}

void FollowHostSize(NWindowId editor) {
    if (DesktopWindow* const window = Desktop::Get().Find(editor)) window->followsHost = true;
}

void ResizeHostOf(NWindowId editor, NSize size) {
    Desktop& desktop = Desktop::Get();
    const DesktopWindow* const window = desktop.Find(editor);
    if (window && window->host) desktop.GetScreen().ResizeHost(*window, size);
}

PumpDescriptor::PumpDescriptor(bool isSilent)
    : wakeUp_(Desktop::Get().GetWakeUp()), number_(epoll_create1(EPOLL_CLOEXEC)) {
    if (isSilent) return;
    epoll_event event = {.events = EPOLLIN, .data = {}};
    epoll_ctl(number_, EPOLL_CTL_ADD, wakeUp_->Descriptor(), &event);
}

PumpDescriptor::~PumpDescriptor() { close(number_); }
