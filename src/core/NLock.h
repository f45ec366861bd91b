#pragma once

#include <mutex>

#include "core/NSynchronizer.h"

/** The lock used almost everywhere. The thread that holds it may take it again. Standard guards work with it.
 */
class NLock final : public NSynchronizer {
public:
    /** Either tries once, with a timeout of 0, or waits without limit. */
    int Acquire(std::uint32_t timeoutMs = noLimit) override {
        if (timeoutMs == 0) return try_lock() ? 0 : 1;
        lock();
        return 0;
    }
    void Release() override { unlock(); }

    void lock() { mutex_.lock(); }
    bool try_lock() { return mutex_.try_lock(); }
    void unlock() { mutex_.unlock(); }

private:
    std::recursive_mutex mutex_;
};
