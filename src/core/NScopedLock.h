#pragma once

#include "core/NException.h"
#include "core/NSynchronizer.h"

/** Holds a lock until the end of the block. Throws when it cannot have it in time. */
class NScopedLock {
public:
    [[nodiscard]] explicit NScopedLock(NSynchronizer& lock, std::uint32_t timeoutMs = NSynchronizer::noLimit)
        : NScopedLock(&lock, timeoutMs) {}

    /** Without a lock there is nothing to hold. */
    [[nodiscard]] explicit NScopedLock(NSynchronizer* lock, std::uint32_t timeoutMs = NSynchronizer::noLimit)
        : lock_(lock) {
        if (lock_ && lock_->Acquire(timeoutMs) != 0) throw NException("Could not acquire mutex.");
    }
    ~NScopedLock() {
        if (lock_) lock_->Release();
    }

    NScopedLock(const NScopedLock&) = delete;
    NScopedLock& operator=(const NScopedLock&) = delete;

private:
    NSynchronizer* lock_;
};
