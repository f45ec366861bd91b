#pragma once

#include <dirent.h>
#include <memory>

#include "core/NString.h"

/**
 * An exclusive lock on a folder, between threads and between processes, for changes of the files in it. It
 * leaves no lock file, and ends with the process at the latest. Where the file system locks no folders, as on
 * some network drives, it holds nothing.
 */
class NFolderLock {
public:
    /** Waits for the lock. Throws after a second, since a host's windows may wait with it. */
    [[nodiscard]] explicit NFolderLock(const NString& folder);
    ~NFolderLock();

private:
    std::unique_ptr<DIR, int (*)(DIR*)> folder_;
};
