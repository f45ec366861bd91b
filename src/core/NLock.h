#pragma once

#include <pthread.h>

#include "core/NSynchronizer.h"

/**
 * The lock used almost everywhere. The thread that holds it may take it again. While a real-time thread
 * waits, it has that one's priority: sound does not wait for an idle thread that gets no time. Standard
 * guards work with it.
 */
class NLock final : public NSynchronizer {
public:
    NLock();

    NLock(const NLock&) = delete;
    NLock& operator=(const NLock&) = delete;

    /** Either tries once, with a timeout of 0, or waits without limit. */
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
