#include "core/NERWLock.h"

#include <algorithm>

#include "core/NException.h"

int NERWLock::Acquire(Mode mode, std::uint32_t timeoutMs) {
    std::unique_lock guard(mutex_);
    Holder& caller = Caller();
    caller.waitsToWrite = mode == Exclusive;
    caller.givesWay = mode == Exclusive && timeoutMs == NSynchronizer::noLimit;
    const bool isOpen = changed_.wait_until(guard, NSynchronizer::Deadline(timeoutMs),
                                            [&] { return IsOpenTo(caller, mode); });
    caller.waitsToWrite = caller.givesWay = false;
    if (isOpen) {
        ++caller.holds[mode];
        return 0;
    }
    changed_.notify_all();
    return 1;
}

void NERWLock::Release(Mode mode) {
    const std::lock_guard guard(mutex_);
    --Caller().holds[mode];
    changed_.notify_all();
}

NERWLock::Holder& NERWLock::Caller() {
    const auto self = std::this_thread::get_id();
    const auto place = std::ranges::find(holders_, self, &Holder::thread);
    return place != holders_.end() ? *place : holders_.emplace_back(Holder{.thread = self});
}

bool NERWLock::IsOpenTo(const Holder& caller, Mode mode) const {
    if (caller.holds[Exclusive] > 0 || caller.holds[mode] > 0) return true;
    return std::ranges::none_of(holders_, [&](const Holder& other) {
        if (&other == &caller) return false;
        if (other.holds[Exclusive] > 0) return true;
        return mode == Shared ? other.waitsToWrite : other.holds[Shared] > 0 && !other.givesWay;
    });
}

NScopedSyncLock::NScopedSyncLock(NERWLock* lock, NERWLock::Mode mode, std::uint32_t timeoutMs)
    : lock_(lock), mode_(mode) {
    if (lock_ && lock_->Acquire(mode_, timeoutMs) != 0) {
        throw NException("Could not acquire emulated synchronization object.");
    }
}
