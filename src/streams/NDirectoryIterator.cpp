#include "streams/NDirectoryIterator.h"

#include "core/NFormat.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"

NDirectoryIterator::NDirectoryIterator(const NString& path) : isBeforeRoot_(path.IsEmpty()) {
    if (isBeforeRoot_) return;
    if (!NFile::DirectoryExists(path))
        NThrowSystemError(NFormatText("Could not access path \"{0}\" to get file list.", path));
    std::error_code error;
    entries_ = std::filesystem::directory_iterator(NToUTF8(path), error);
}

bool NDirectoryIterator::Next(Entry& entry) {
    if (std::exchange(isBeforeRoot_, false)) {
        entry = {"/", true};
        return true;
    }
    if (entries_ == end(entries_)) return false;

    std::error_code error;
    entry = {NFromUTF8(entries_->path().filename().native()), entries_->is_directory(error)};
    entries_.increment(error);
    return true;
}
