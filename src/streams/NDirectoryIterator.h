#pragma once

#include <filesystem>

#include "core/NString.h"

/**
 * Goes through what a folder holds, in the system's order. The empty path holds the root folder. Names that
 * are no UTF-8 are left out: read as texts, they might lead to other files.
 */
class NDirectoryIterator {
public:
    struct Entry {
        NString name;
        bool isDirectory = false;
    };

    explicit NDirectoryIterator(const NString& path);

    /** False when there is no more. */
    bool Next(Entry& entry);

private:
    bool isBeforeRoot_;
    std::filesystem::directory_iterator entries_;
};
