#include <array>
#include <mutex>
#include <shared_mutex>
#include <thread>

#include "benchmarks/Comparison.h"
#include "core/NERWLock.h"
#include "core/NLock.h"

constexpr int turnCount = 1000;

/** Four threads that want a lock all the time. */
template <class Lock> static void TakeByTurns(Lock& lock) {
    std::array<std::jthread, 4> threads;
    for (std::jthread& thread : threads) {
        thread = std::jthread([&] {
            for (int turn = 0; turn < turnCount; ++turn) const std::lock_guard guard(lock);
        });
    }
}

static BenchmarkGroup locks([] {
    NLock lock;
    std::recursive_mutex mutex;
    Compare(
        "take and release NLock", 1, "std::recursive_mutex",
        [&] {
            lock.Acquire();
            lock.Release();
        },
        [&] {
            mutex.lock();
            mutex.unlock();
        });
    Compare(
        "take NLock by turns", turnCount, "std::recursive_mutex", [&] { TakeByTurns(lock); },
        [&] { TakeByTurns(mutex); });

    NERWLock readWriteLock;
    std::shared_mutex sharedMutex;
    Compare(
        "share NERWLock", 1, "std::shared_mutex",
        [&] {
            readWriteLock.Acquire(NERWLock::Shared);
            readWriteLock.Release(NERWLock::Shared);
        },
        [&] {
            sharedMutex.lock_shared();
            sharedMutex.unlock_shared();
        });
    Compare(
        "take NERWLock exclusively", 1, "std::shared_mutex",
        [&] {
            readWriteLock.Acquire(NERWLock::Exclusive);
            readWriteLock.Release(NERWLock::Exclusive);
        },
        [&] {
            sharedMutex.lock();
            sharedMutex.unlock();
        });
});
