#pragma once

#include "core/NScopedLock.h"

/**
 * The one lock for what the whole library shares: the links between events and their targets, the queue of
 * posted events, lists of all objects of a kind. No event handler runs under it.
 */
NSynchronizer& NLibraryLock();

/** Uses another module's library lock from now on. For the start, before a second thread is at work. */
void NShareLibraryLock(NSynchronizer& lock);

/** Holds the library lock until the end of the block. */
class NScopedGlobalLock : NScopedLock {
public:
    [[nodiscard]] NScopedGlobalLock() : NScopedLock(NLibraryLock()) {}
};

/** Releases the library lock until the end of the block, inside a block that holds it once. */
class NScopedGlobalUnlock {
public:
    [[nodiscard]] NScopedGlobalUnlock() { NLibraryLock().Release(); }
    ~NScopedGlobalUnlock() { NLibraryLock().Acquire(); }

    NScopedGlobalUnlock(const NScopedGlobalUnlock&) = delete;
    NScopedGlobalUnlock& operator=(const NScopedGlobalUnlock&) = delete;
};
