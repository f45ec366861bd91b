#pragma once

#include <thread>

#include "core/NLock.h"
#include "core/NScopedLock.h"

/** Knows whether the window system is at work for us, and on which thread. */
class NMessageLoopCounter {
public:
    bool IsIdle() const {
        const NScopedLock guard(lock_);
        return count_ == 0;
    }

    /** Throws when another thread is at work: what comes meanwhile is not for the caller. */
    void CheckThread() const {
        const NScopedLock guard(lock_);
        if (count_ > 0 && owner_ != std::this_thread::get_id()) {
            throw NException("MessageLoopCounter not available.");
        }
    }

private:
    friend class NMessageLoopGuard;

    mutable NLock lock_;
    int count_ = 0;
    std::thread::id owner_;
};

/** Counts an operation of the window system until the end of the block. */
class NMessageLoopGuard {
public:
    [[nodiscard]] explicit NMessageLoopGuard(NMessageLoopCounter& counter) : counter_(counter) {
        const NScopedLock guard(counter_.lock_);
        ++counter_.count_;
        counter_.owner_ = std::this_thread::get_id();
    }
    ~NMessageLoopGuard() {
        const NScopedLock guard(counter_.lock_);
        --counter_.count_;
    }

    NMessageLoopGuard(const NMessageLoopGuard&) = delete;
    NMessageLoopGuard& operator=(const NMessageLoopGuard&) = delete;

private:
    NMessageLoopCounter& counter_;
};
