#include "platform/EventQueue.h"

#include "core/NScopedLock.h"

static bool IsMove(const QueuedEvent& queued) {
    const auto* const mouse = std::get_if<NMouseEvent>(&queued.event);
    return mouse && mouse->type == NMouseEvent::Move;
}

static bool IsResize(const QueuedEvent& queued) { return std::holds_alternative<NResizeEvent>(queued.event); }

static bool Replaces(const QueuedEvent& next, const QueuedEvent& last) {
    if (next.window != last.window) return false;
    return (IsMove(next) && IsMove(last)) || (IsResize(next) && IsResize(last));
}

void EventQueue::Add(NWindowId window, NWindowEvent event) {
    const NScopedLock guard(lock_);
    if (events_.empty()) Ring();
    QueuedEvent next = {window, std::move(event)};
    if (!events_.empty() && Replaces(next, events_.back())) events_.pop_back();
    events_.push_back(std::move(next));
}

void EventQueue::Ring() {
    if (wakeUp_) wakeUp_->RingIn(0);
}

std::optional<QueuedEvent> EventQueue::Take() {
    const NScopedLock guard(lock_);
    if (events_.empty()) return {};
    std::optional<QueuedEvent> first = std::move(events_.front());
    events_.pop_front();
    return first;
}

void EventQueue::Drop(NWindowId window) {
    DropIf([window](const QueuedEvent& queued) { return queued.window == window; });
}

void EventQueue::DropIf(const std::function<bool(const QueuedEvent&)>& isUnwanted) {
    const NScopedLock guard(lock_);
    events_.remove_if(isUnwanted);
}

void EventQueue::Wake() {
    const NScopedLock guard(lock_);
    isWoken_ = true;
    Ring();
}

void EventQueue::EndWake() {
    const NScopedLock guard(lock_);
    isWoken_ = false;
}

bool EventQueue::IsIdle() const {
    const NScopedLock guard(lock_);
    return events_.empty() && !isWoken_;
}

void EventQueue::SetWakeUp(std::shared_ptr<WakeUp> wakeUp) {
    const NScopedLock guard(lock_);
    wakeUp_ = std::move(wakeUp);
}

void EventQueue::WakeIn(std::optional<std::int64_t> milliseconds) {
    const NScopedLock guard(lock_);
    if (!wakeUp_) return;
    if (!events_.empty() || isWoken_) milliseconds = 0;
    wakeUp_->RingIn(milliseconds);
}
