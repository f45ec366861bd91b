#pragma once

#include <condition_variable>
#include <mutex>

#include "core/NSynchronizer.h"

/** A counting semaphore: each Release lets one Acquire pass, whichever threads call them. */
class NSemaphore final : public NSynchronizer {
public:
    int Acquire(std::uint32_t timeoutMs = noLimit) override {
        std::unique_lock guard(mutex_);
        if (!signal_.wait_until(guard, Deadline(timeoutMs), [this] { return count_ > 0; })) return 1;
        --count_;
        return 0;
    }

    void Release() override {
        const std::lock_guard guard(mutex_);
        ++count_;
        signal_.notify_all();
    }

    /** Waits for a signal and leaves it to others. False when the time ran out. */
    bool Await(std::uint32_t timeoutMs) {
        std::unique_lock guard(mutex_);
        return signal_.wait_until(guard, Deadline(timeoutMs), [this] { return count_ > 0; });
    }

private:
    std::mutex mutex_;
    std::condition_variable signal_;
    std::int64_t count_ = 0;
};
