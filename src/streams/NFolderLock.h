#pragma once

#include <dirent.h>
#include <memory>

#include "core/NString.h"

/**
 * Lets one instance at a time change the files of a folder, of all that ask for this lock, in this process
 * and in others. It leaves no file behind, and ends with the process at the latest.
 */
class NFolderLock {
public:
    /** Throws when another instance holds the lock for ten seconds. */
    [[nodiscard]] explicit NFolderLock(const NString& folder);

private:
    std::unique_ptr<DIR, int (*)(DIR*)> folder_;
};
