#pragma once

#include <pthread.h>

#include "core/NSynchronizer.h"

/**
 * The lock used almost everywhere: a recursive mutex with priority inheritance. A thread that holds it while
 * a real-time thread waits runs at that one's priority, so sound never waits for an idle thread that gets no
 * processor time. Standard guards work with it.
 */
class NLock final : public NSynchronizer {
public:
    NLock();

    NLock(const NLock&) = delete;
    NLock& operator=(const NLock&) = delete;

    /** 0 once the caller holds it. Tries once with a timeout of 0, and waits without limit with any other. */
    int Acquire(std::uint32_t timeoutMs = noLimit) override {
        if (timeoutMs == 0) return try_lock() ? 0 : 1;
        lock();
        return 0;
    }
    void Release() override { unlock(); }

    void lock();
    bool try_lock() { return pthread_mutex_trylock(&mutex_) == 0; }
    void unlock() { pthread_mutex_unlock(&mutex_); }

private:
    pthread_mutex_t mutex_;  // needs no destruction, so static locks work up to the last moment
};
