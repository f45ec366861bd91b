/*
 * Counts allocations, releases and waits for locks by standing in for malloc, free and
 * pthread_mutex_lock. The counters are reached through a pointer of the current thread, so other
 * threads go uncounted.
 */
#include "tests/RealTime.h"

#include <dlfcn.h>
#include <thread>

// Set at compile time, because malloc reads it and may run before other initialization.
static constinit thread_local RealTimeFaults* faults = nullptr;

RealTimeFaults FindRealTimeFaults(const std::function<void()>& code) {
    RealTimeFaults found;
    std::thread([&] {
        faults = &found;
        code();
        faults = nullptr;
    }).join();
    // The join has ended the thread by now, so its counts are complete.
    return found;
}

#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)

extern "C" {
void* __libc_malloc(std::size_t size);
void __libc_free(void* memory);

void* malloc(std::size_t size) {
    if (faults) ++faults->allocations;
    return __libc_malloc(size);
}

void free(void* memory) {
    if (faults && memory) ++faults->allocations;
    __libc_free(memory);
}

int pthread_mutex_lock(pthread_mutex_t* mutex) noexcept {
    static const auto lock =
        reinterpret_cast<decltype(&pthread_mutex_lock)>(dlsym(RTLD_NEXT, "pthread_mutex_lock"));
    if (!faults) return lock(mutex);
    // Tries first, so that taking a free lock is not counted as a wait.
    if (pthread_mutex_trylock(mutex) == 0) return 0;
    ++faults->waits;
    return lock(mutex);
}
}

#endif
