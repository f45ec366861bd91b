#include <fstream>
#include <future>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <thread>
#include <unistd.h>

#include "core/NLibraryLock.h"
#include "core/NLock.h"
#include "core/NSemaphore.h"
#include "tests/Texts.h"

static int AcquireElsewhere(NSynchronizer& lock, std::uint32_t timeoutMs) {
    return std::async(std::launch::async,
                      [&] {
                          const int result = lock.Acquire(timeoutMs);
                          if (result == 0) lock.Release();
                          return result;
                      })
        .get();
}

TEST(NLock, IsFreeAfterAsManyReleasesAsItsThreadTookIt) {
    NLock lock;
    EXPECT_EQ(lock.Acquire(0), 0);
    EXPECT_EQ(lock.Acquire(0), 0);
    lock.Release();
    EXPECT_EQ(AcquireElsewhere(lock, 0), 1);
    lock.Release();
    EXPECT_EQ(AcquireElsewhere(lock, 0), 0);
}

TEST(NLock, KnowsNoLimitButZero) {
    NLock lock;
    lock.Acquire();
    auto other = std::async(std::launch::async, [&] { return AcquireElsewhere(lock, 1); });
    EXPECT_EQ(other.wait_for(std::chrono::milliseconds(30)), std::future_status::timeout);
    lock.Release();
    EXPECT_EQ(other.get(), 0);
}

/** What the system runs the calling thread at just now. */
static int OwnPriority() {
    std::ifstream status("/proc/thread-self/stat");
    std::string field;
    for (int index = 0; index < 18; ++index) status >> field;
    return std::stoi(field);
}

TEST(NLock, LendsItsHolderThePriorityOfWhoWaits) {
    NLock lock;
    const int priority = OwnPriority();
    std::atomic<bool> isHeld = false;
    auto holder = std::async(std::launch::async, [&] {
        setpriority(PRIO_PROCESS, 0, 19);
        lock.Acquire();
        isHeld = true;
        for (int tries = 0; tries < 5000 && OwnPriority() != priority; ++tries) usleep(1000);
        const int lentPriority = OwnPriority();
        lock.Release();
        return lentPriority;
    });
    while (!isHeld) std::this_thread::yield();
    lock.Acquire();
    lock.Release();
    EXPECT_EQ(holder.get(), priority);
}

TEST(NSemaphore, LetsOnePassForEachSignal) {
    NSemaphore semaphore;
    for (int signal = 0; signal < 3; ++signal) semaphore.Release();
    for (int signal = 0; signal < 3; ++signal) EXPECT_EQ(semaphore.Acquire(0), 0);
    EXPECT_EQ(semaphore.Acquire(0), 1);
    EXPECT_EQ(semaphore.Acquire(5), 1);

    auto sleeper = std::async(std::launch::async, [&] { return semaphore.Acquire(); });
    semaphore.Release();
    EXPECT_EQ(sleeper.get(), 0);
}

TEST(NScopedLock, HoldsUntilTheBlockEndsOrThrows) {
    NLock lock;
    {
        const NScopedLock guard(lock);
        EXPECT_EQ(AcquireElsewhere(lock, 0), 1);
        std::async(std::launch::async, [&] {
            EXPECT_EQ(MessageOf([&] { NScopedLock busy(lock, 0); }), "Could not acquire mutex.");
        }).get();
    }
    EXPECT_EQ(AcquireElsewhere(lock, 0), 0);
    const NScopedLock nothing(nullptr, 0);
}

TEST(NLibraryLock, CanBeAnotherModules) {
    NSynchronizer& own = NLibraryLock();
    NLock others;
    NShareLibraryLock(others);
    {
        const NScopedGlobalLock guard;
        EXPECT_EQ(AcquireElsewhere(others, 0), 1);
    }
    EXPECT_EQ(AcquireElsewhere(others, 0), 0);
    NShareLibraryLock(own);
}
