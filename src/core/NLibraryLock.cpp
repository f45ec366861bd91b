#include "core/NLibraryLock.h"

#include "core/NLock.h"

// Neither needs to be set up or torn down, so the lock works from the first static object to the last.
static constinit NLock ownLock;
static constinit NSynchronizer* sharedLock = &ownLock;

NSynchronizer& NLibraryLock() { return *sharedLock; }

void NShareLibraryLock(NSynchronizer& lock) { sharedLock = &lock; }
