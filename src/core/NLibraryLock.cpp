#include "core/NLibraryLock.h"

#include "core/NLock.h"

static NSynchronizer*& SharedLock() {
    static NLock ownLock;
    static NSynchronizer* sharedLock = &ownLock;
    return sharedLock;
}

NSynchronizer& NLibraryLock() { return *SharedLock(); }

void NShareLibraryLock(NSynchronizer& lock) { SharedLock() = &lock; }
