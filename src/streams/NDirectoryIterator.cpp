/*
 * Steps through a folder, one entry for each Next call, or yields a single "/" for the empty path.
 * The constructor throws if the folder cannot be opened, but one without read permission counts as
 * empty.
 */
#include "streams/NDirectoryIterator.h"

#include "core/NFormat.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"

NDirectoryIterator::NDirectoryIterator(const NString& path) : isBeforeRoot_(path.IsEmpty()) {
    if (isBeforeRoot_) return;
    std::error_code error;
    constexpr auto options = std::filesystem::directory_options::skip_permission_denied;
    entries_ = std::filesystem::directory_iterator(NToUTF8(path), options, error);
    // NThrowSystemError takes its text from errno, which the library does not promise to set.
    errno = error.value();
    if (error) NThrowSystemError(NFormatText("Could not access path \"{0}\" to list its files.", path));
}

bool NDirectoryIterator::Next(Entry& entry) {
    if (std::exchange(isBeforeRoot_, false)) {
        entry = {"/", true};
        return true;
    }
    for (std::error_code error; entries_ != end(entries_); entries_.increment(error)) {
        const std::string name = entries_->path().filename();
        entry = {NFromUTF8(name), entries_->is_directory(error)};
        // Decoding drops or replaces invalid bytes, so only a valid name survives the way there
        // and back.
        if (NToUTF8(entry.name) != name) continue;
        entries_.increment(error);
        return true;
    }
    return false;
}
