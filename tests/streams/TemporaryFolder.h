/*
 * Gives a test a folder of its own below the system's temporary one, with short ways to write,
 * read and count files by name. The constructor creates the folder, the destructor removes it with
 * its contents.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdlib.h>

#include "core/NString.h"
#include "streams/NEncoding.h"

/** A folder for one test, which goes with all that is in it. */
class TemporaryFolder {
public:
    TemporaryFolder() {
        /* mkdtemp replaces the X's in this string by characters that make the name unique, so it
           has to be a modifiable copy. */
        std::string name = std::filesystem::temp_directory_path() / "streams-XXXXXX";
        path_ = mkdtemp(name.data());
    }
    ~TemporaryFolder() { std::filesystem::remove_all(path_); }

    std::filesystem::path operator/(std::string_view name) const { return path_ / name; }
    NString Path(std::string_view name = "") const {
        /* Appending an empty name would add a slash to the folder's path. */
        return NFromUTF8(name.empty() ? path_.native() : (path_ / name).native());
    }

    void Write(std::string_view name, std::string_view text) const { std::ofstream(path_ / name) << text; }
    std::string Read(std::string_view name) const {
        std::ifstream file(path_ / name);
        return {std::istreambuf_iterator(file), {}};
    }
    /* Counts direct entries only: a subfolder is one, whatever it contains. */
    auto Count() const { return std::distance(std::filesystem::directory_iterator(path_), {}); }

private:
    std::filesystem::path path_;
};
