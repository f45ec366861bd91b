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
    if (isOpen) ++caller.holds[mode];
    if (!isOpen) Settle(caller);
    return isOpen ? 0 : 1;
}

void NERWLock::Release(Mode mode) {
    const std::lock_guard guard(mutex_);
    Holder& caller = Caller();
    --caller.holds[mode];
    Settle(caller);
}

NERWLock::Holder& NERWLock::Caller() {
    const auto self = std::this_thread::get_id();
    auto place = std::ranges::find(holders_, self, &Holder::thread);
    if (place == holders_.end()) place = std::ranges::find(holders_, std::thread::id(), &Holder::thread);
    if (place == holders_.end()) place = holders_.emplace(place);
    place->thread = self;
    return *place;
}

bool NERWLock::IsOpenTo(const Holder& caller, Mode mode) const {
    if (caller.holds[Exclusive] > 0 || caller.holds[mode] > 0) return true;
    return std::ranges::none_of(holders_, [&](const Holder& other) {
        if (&other == &caller) return false;
        if (other.holds[Exclusive] > 0) return true;
        return mode == Shared ? other.waitsToWrite : other.holds[Shared] > 0 && !other.givesWay;
    });
}

/** A hold or a wait has ended: gives back the place of a caller without any, and lets others look again. */
void NERWLock::Settle(Holder& caller) {
    if (caller.holds[Shared] == 0 && caller.holds[Exclusive] == 0) caller.thread = {};
    changed_.notify_all();
}

NScopedSyncLock::NScopedSyncLock(NERWLock* lock, NERWLock::Mode mode, std::uint32_t timeoutMs)
    : lock_(lock), mode_(mode) {
    if (lock_ && lock_->Acquire(mode_, timeoutMs) != 0) {
        throw NException("Could not acquire emulated synchronization object.");
    }
}
