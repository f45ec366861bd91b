#include "platform/MessageQueue.h"

#include "core/NScopedLock.h"

static bool Replaces(const MSG& message, const MSG& last) {
    const bool onlyNewestCounts =
        message.message == WM_MOUSEMOVE || message.message == WM_SIZE || !message.hwnd;
    return onlyNewestCounts && message.hwnd == last.hwnd && message.message == last.message;
}

void MessageQueue::Add(const MSG& message) {
    const NScopedLock guard(lock_);
    const bool rings = wakeUp_ && messages_.empty();
    if (!messages_.empty() && Replaces(message, messages_.back())) messages_.pop_back();
    messages_.push_back(message);
    if (rings) wakeUp_->RingIn(0);
}

std::optional<MSG> MessageQueue::Take() {
    const NScopedLock guard(lock_);
    if (messages_.empty()) return {};
    const MSG message = messages_.front();
    messages_.pop_front();
    return message;
}

bool MessageQueue::IsEmpty() const {
    const NScopedLock guard(lock_);
    return messages_.empty();
}

void MessageQueue::Drop(HWND window, std::optional<UINT> kind) {
    const NScopedLock guard(lock_);
    messages_.remove_if(
        [&](const MSG& message) { return message.hwnd == window && (!kind || message.message == *kind); });
}

void MessageQueue::SetWakeUp(std::shared_ptr<WakeUp> wakeUp) {
    const NScopedLock guard(lock_);
    wakeUp_ = std::move(wakeUp);
}

void MessageQueue::WakeIn(std::optional<std::int64_t> milliseconds) {
    const NScopedLock guard(lock_);
    if (!wakeUp_) return;
    if (!messages_.empty()) milliseconds = 0;
    wakeUp_->RingIn(milliseconds);
}
