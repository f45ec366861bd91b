#include <mutex>
#include <shared_mutex>

#include "benchmarks/Comparison.h"
#include "core/NERWLock.h"
#include "core/NLock.h"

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
