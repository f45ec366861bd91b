#pragma once

#include <sys/stat.h>

#include "core/NString.h"

/**
 * A file as it is now. It notices when the path leads to another one later, or the file has changed. A
 * missing file counts as changed when it appears.
 */
class NFileVersion {
public:
    explicit NFileVersion(const NString& path);
    ~NFileVersion();
    NFileVersion(const NFileVersion&) = delete;
    NFileVersion& operator=(const NFileVersion&) = delete;

    bool IsCurrent() const { return IsAt(path_); }
    /** Whether another path leads to it. */
    bool IsAt(const NString& path) const;

private:
    NString path_;
    int file_;  // kept open, so that the system gives its number to no other file
    struct stat status_ {};
};
