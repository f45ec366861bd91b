#pragma once

#include <filesystem>

#include "core/NString.h"

/**
 * Lists the entries of a folder, in the order of the file system. The empty path holds the root folder. Names
 * that are not valid UTF-8 are left out: as texts, they might name other files.
 */
class NDirectoryIterator {
public:
    struct Entry {
        NString name;
        bool isDirectory = false;
    };

    explicit NDirectoryIterator(const NString& path);

    /** False after the last entry. */
    bool Next(Entry& entry);

private:
    bool isBeforeRoot_;
    std::filesystem::directory_iterator entries_;
};
