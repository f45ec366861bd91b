#include "platform/HostView.h"

#include <sys/epoll.h>
#include <unistd.h>

#include "core/NEventProcessor.h"
#include "platform/Desktop.h"
#include "platform/Handlers.h"
#include "platform/Painting.h"

// At a time, lest a message that is posted again and again holds up the host.
static constexpr int mostMessages = 1000;

GuiLock::GuiLock() { Desktop::Get().Lock(); }
GuiLock::~GuiLock() { Desktop::Get().Unlock(); }

static void Handle(const MSG& message) {
    RunHandler(message.hwnd, [message] { DispatchMessageW(&message); });
    ContinueHandlers();
}

static void DeliverMessages(Desktop& desktop) {
    for (int count = 0; count < mostMessages; ++count) {
        const std::optional<MSG> message = desktop.TakePosted();
        if (!message) return;
        if (OfferToHandlers(*message)) {
            ContinueHandlers();
        } else {
            Handle(*message);
        }
    }
}

static void DeliverTicks(Desktop& desktop) {
    const std::int64_t now = GetTickCount64();
    while (const std::optional<MSG> tick = desktop.TakeTick(now)) Handle(*tick);
}

static void DeliverEvents() {
    RunHandler(nullptr, [] { NLibraryEventProcessor().ProcessQueue(); });
    ContinueHandlers();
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
    if (!desktop.HasScreen()) return DeliverEvents();
    desktop.GetScreen().ReadEvents();
    desktop.ReplaceLostScreen();
    desktop.PutPointerBack();
    ContinueHandlers();  // whose windows a host has hidden or destroyed
    DeliverMessages(desktop);
    DeliverTicks(desktop);
    DeliverEvents();
    DeliverMessages(desktop);  // that have come of all this
    Repaint(desktop);
}

void FollowHostSize(HWND editor) {
    if (DesktopWindow* const window = Desktop::Get().Find(editor)) window->followsHost = true;
}

void ResizeHostOf(HWND editor, NSize size) {
    Desktop& desktop = Desktop::Get();
    const DesktopWindow* const window = desktop.Find(editor);
    if (window && window->host) desktop.GetScreen().ResizeHost(*window, size);
}

PumpDescriptor::PumpDescriptor()
    : wakeUp_(Desktop::Get().GetWakeUp()), number_(epoll_create1(EPOLL_CLOEXEC)) {
    epoll_event event = {.events = EPOLLIN, .data = {}};
    epoll_ctl(number_, EPOLL_CTL_ADD, wakeUp_->Descriptor(), &event);
}

PumpDescriptor::~PumpDescriptor() { close(number_); }
