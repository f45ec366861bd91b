#pragma once

#include <condition_variable>
#include <list>
#include <mutex>
#include <thread>

#include "core/NException.h"
#include "core/NObject.h"
#include "core/NSynchronizer.h"

/**
 * A recursive reader-writer lock: many threads may share it, or one holds it exclusively. New readers wait
 * for waiting writers. A reader may ask to write as well, and then has to read again what it read before:
 * when several do, they write one after the other.
 */
class NERWLock : public NObject {
public:
    enum Mode { Shared, Exclusive };

    /** 0 once the caller holds it, 1 when the time ran out. Each hold is released in its own mode. */
    int Acquire(Mode mode, std::uint32_t timeoutMs = NSynchronizer::noLimit);
    void Release(Mode mode);

private:
    friend class NERWLockTest;

    struct Holder {
        std::thread::id thread;
        int holds[2] = {};  // how often it is held in each mode
        bool waits = false;
        bool waitsToWrite = false;  // new readers are kept out meanwhile
        /** Lets other writers go first, though it shares the lock: it waits until they are done. */
        bool givesWay = false;

        bool IsFree() const { return !waits && holds[Shared] == 0 && holds[Exclusive] == 0; }
    };

    Holder& Caller();
    bool IsOpenTo(const Holder& caller, Mode mode) const;
    bool Wait(std::unique_lock<std::mutex>& guard, Holder& caller, Mode mode, std::uint32_t timeoutMs);

    std::mutex mutex_;
    std::condition_variable changed_;
    std::list<Holder> holders_;  // who holds it or waits; the next ones take the places that are free
    int waitingCount_ = 0;
};

/** Holds an NERWLock until the end of the block, or nothing where there is none. */
template <NERWLock::Mode mode> class NScopedRWLock {
public:
    /** Throws when the time runs out. */
    [[nodiscard]] explicit NScopedRWLock(NERWLock* lock, std::uint32_t timeoutMs = NSynchronizer::noLimit)
        : lock_(lock) {
        if (lock_ && lock_->Acquire(mode, timeoutMs) != 0) {
            throw NException("Could not acquire emulated synchronization object.");
        }
    }
    [[nodiscard]] explicit NScopedRWLock(NERWLock& lock, std::uint32_t timeoutMs = NSynchronizer::noLimit)
        : NScopedRWLock(&lock, timeoutMs) {}
    ~NScopedRWLock() {
        if (lock_) lock_->Release(mode);
    }

    NScopedRWLock(const NScopedRWLock&) = delete;
    NScopedRWLock& operator=(const NScopedRWLock&) = delete;

private:
    NERWLock* lock_;
};

/** For reading: `const NSharedLock guard(lock);` */
using NSharedLock = NScopedRWLock<NERWLock::Shared>;
/** For changes: `const NExclusiveLock guard(lock);` */
using NExclusiveLock = NScopedRWLock<NERWLock::Exclusive>;
