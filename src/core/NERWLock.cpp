#include "core/NERWLock.h"

#include <algorithm>

int NERWLock::Acquire(Mode mode, std::uint32_t timeoutMs) {
    std::unique_lock guard(mutex_);
    Holder& caller = Caller();
    if (!IsOpenTo(caller, mode) && !Wait(guard, caller, mode, timeoutMs)) return 1;
    ++caller.holds[mode];
    return 0;
}

void NERWLock::Release(Mode mode) {
    const std::lock_guard guard(mutex_);
    --Caller().holds[mode];
    if (waitingCount_ > 0) changed_.notify_all();
}

NERWLock::Holder& NERWLock::Caller() {
    const auto self = std::this_thread::get_id();
    for (Holder& holder : holders_)
        if (holder.thread == self) return holder;
    const auto place = std::ranges::find_if(holders_, &Holder::IsFree);
    Holder& holder = place != holders_.end() ? *place : holders_.emplace_back();
    holder.thread = self;
    return holder;
}

bool NERWLock::IsOpenTo(const Holder& caller, Mode mode) const {
    if (caller.holds[Exclusive] > 0 || caller.holds[mode] > 0) return true;
    return std::ranges::none_of(holders_, [&](const Holder& other) {
        if (&other == &caller) return false;
        if (other.holds[Exclusive] > 0) return true;
        return mode == Shared ? other.waitsToWrite : other.holds[Shared] > 0 && !other.givesWay;
    });
}

bool NERWLock::Wait(std::unique_lock<std::mutex>& guard, Holder& caller, Mode mode, std::uint32_t timeoutMs) {
    ++waitingCount_;
    caller.waits = true;
    caller.waitsToWrite = mode == Exclusive;
    caller.givesWay = mode == Exclusive && timeoutMs == NSynchronizer::noLimit;
    changed_.notify_all();
    const bool isOpen = changed_.wait_until(guard, NSynchronizer::Deadline(timeoutMs),
                                            [&] { return IsOpenTo(caller, mode); });
    caller.waits = caller.waitsToWrite = caller.givesWay = false;
    --waitingCount_;
    if (!isOpen) changed_.notify_all();
    return isOpen;
}
