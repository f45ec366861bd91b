#include <algorithm>

#include "platform/Desktop.h"

// How events reach the windows.

std::optional<QueuedEvent> Desktop::TakeNext() {
    GetScreen().ReadEvents();
    if (std::optional<QueuedEvent> posted = TakePosted()) return posted;
    if (std::optional<QueuedEvent> tick = TakeTick(screen_->Now())) return tick;
    return FindRepaint();
}

std::optional<QueuedEvent> Desktop::TakePosted() {
    std::optional<QueuedEvent> posted;
    do {
        posted = events.Take();
    } while (posted && !Find(posted->window));
    return posted;
}

std::optional<QueuedEvent> Desktop::TakeTick(std::int64_t nowMs) {
    Timer* const next = FindNextTimer();
    if (!next || next->nextMs > nowMs) return {};
    next->nextMs = nowMs + next->periodMs;
    return QueuedEvent{next->window, NTimerEvent{next->owner}};
}

std::optional<QueuedEvent> Desktop::FindRepaint(NWindowId after) const {
    const auto end = windows_.end();
    const auto found = std::find_if(windows_.upper_bound(after), end, [](const auto& entry) {
        return entry.second.IsOnScreen() && !entry.second.updateArea.IsEmpty();
    });
    if (found == end) return {};
    return QueuedEvent{found->first, NPaintEvent()};
}

void Desktop::Deliver(const QueuedEvent& queued) {
    const NWindowId window = queued.window;
    if (const auto* change = std::get_if<NFocusEvent>(&queued.event)) {
        ObeyFocusChange(window, change->isGained);
    } else if (const auto* key = std::get_if<NKeyEvent>(&queued.event)) {
        DeliverKey(window, *key);
    } else if (std::holds_alternative<NResizeEvent>(queued.event)) {
        SendSize(window);
    } else {
        Send(window, queued.event);
    }
}

void Desktop::ObeyFocusChange(NWindowId window, bool hasFocus) {
    if (hasFocus) SetFocus(window);
    if (!hasFocus && focus_ == window) SetFocus(NWindowId::None);
}

/** The host gets the presses that nobody uses, and the releases of exactly these. */
void Desktop::DeliverKey(NWindowId window, const NKeyEvent& event) {
    const NHostKey& key = event.hostKey;
    const bool isReleaseForHost = event.type == NKeyEvent::Up && keysOfHost_.erase(key.code) > 0;
    if (isReleaseForHost) return screen_->HandKeyToHost(*Find(window), key, false);
    if (Send(window, event) || event.type != NKeyEvent::Down || key.isKeptFromHost) return;
    const DesktopWindow* const found = Find(window);
    if (!found || !found->host) return;
    keysOfHost_.insert(key.code);
    screen_->HandKeyToHost(*found, key, true);
}

/** The handler is copied, since it may delete its window. */
bool Desktop::Send(NWindowId window, const NWindowEvent& event) {
    const DesktopWindow* const found = Find(window);
    if (!found) return false;
    const NWindowHandler handler = found->handler;
    return handler(event);
}

void Desktop::SendSize(NWindowId window) {
    DesktopWindow* const sized = Find(window);
    if (!sized) return;
    sized->updateArea = sized->ClientArea();
    events.Drop<NResizeEvent>(window);  // of sizes that it had in between
    Send(window, NResizeEvent{sized->Size()});
}
