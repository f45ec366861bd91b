/*
 * Lists, walks and changes the file system for paths held as NString, which are converted to UTF-8
 * for the system. Operations that fail leave the error code in errno and throw with the system's
 * text, while questions such as Exists just answer. Listings and walks read a folder whole through
 * EntriesOf before going deeper, and they do not enter links to folders found on the way. The
 * empty path stands for the root.
 */
#include "streams/NFile.h"

#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

#include "core/NException.h"
#include "core/NFormat.h"
#include "streams/NDirectoryIterator.h"
#include "streams/NEncoding.h"
#include "streams/NStdFileStream.h"

namespace {

// The message is made from errno, so no other system call may come between the failing one and
// this.
template <class... Paths> void Check(bool succeeded, const NString& failure, const Paths&... paths) {
    if (!succeeded) NThrowSystemError(NFormatText(failure, paths...));
}

bool IsLink(const NString& path) {
    std::error_code error;
    return std::filesystem::is_symlink(NToUTF8(path), error);
}

/** All entries at once: the caller may delete them, and no folder stays open during a recursion. */
NList<NDirectoryIterator::Entry> EntriesOf(const NString& directory) {
    NList<NDirectoryIterator::Entry> entries;
    NDirectoryIterator iterator(directory);
    for (NDirectoryIterator::Entry entry; iterator.Next(entry);) entries.Add(entry);
    return entries;
}

bool IsListed(const NString& name, bool isDirectory, const NFileListing& listing) {
    // The extension filters apply to files alone.
    if (isDirectory) return listing.hasDirectories;
    const auto accepts = [&](const NFileFilter& filter) { return filter.Accepts(NFile::GetExtension(name)); };
    return listing.hasFiles && (listing.filters.IsEmpty() || std::ranges::any_of(listing.filters, accepts));
}

void List(const NString& directory, const NString& prefix, const NFileListing& listing, NStringList& names) {
    // Leaves out the contents only; a subfolder's own name may already be in the list.
    if (listing.isWanted && !listing.isWanted(directory)) return;
    for (const auto& [entryName, isDirectory] : EntriesOf(directory)) {
        const NString name = NFile::CombinePath(prefix, entryName);
        if (IsListed(name, isDirectory, listing)) names.Add(name);
        const NString path = NFile::CombinePath(directory, entryName);
        // The path is where to look, the name is what the list shows. Links are not entered, since
        // one to a parent folder would lead round in circles.
        if (listing.isRecursive && isDirectory && !IsLink(path)) List(path, name, listing, names);
    }
}

/** rename() replaces an existing file. Some file systems do not know RENAME_NOREPLACE. */
bool RenameToFreeName(const std::string& from, const std::string& to) {
    if (renameat2(AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), RENAME_NOREPLACE) == 0) return true;
    if (errno != EINVAL) return false;
    std::error_code error;
    // Does not follow links, so a broken link counts as taken too.
    const bool isFree = !exists(std::filesystem::symlink_status(to, error));
    // The error to report when the name is taken; a failing rename sets its own.
    errno = EEXIST;
    return isFree && std::rename(from.c_str(), to.c_str()) == 0;
}

}  // namespace

bool NFile::Exists(const NString& path) {
    std::error_code error;
    const std::filesystem::file_status status = std::filesystem::status(NToUTF8(path), error);
    // An entry that cannot be examined, for lack of permission for example, counts as existing. A
    // broken link does not.
    return path.IsEmpty() || status.type() != std::filesystem::file_type::not_found;
}

NString NFile::FindBrokenLink(const NString& path) {
    std::error_code error;
    std::filesystem::path part = NToUTF8(path);
    // Climbs from the whole path towards the root. For /a/b/c where b is a broken link, c is not
    // seen as a link, and /a/b is returned.
    for (; part.has_relative_path(); part = part.parent_path())
        if (is_symlink(part, error) && !Exists(NFromUTF8(part.native()))) return NFromUTF8(part.native());
    return {};
}

bool NFile::DirectoryExists(const NString& path) {
    std::error_code error;
    return path.IsEmpty() || std::filesystem::is_directory(NToUTF8(path), error);
}

NString NFile::FollowLinks(const NString& path) {
    constexpr int mostLinks = 40;  // as the system follows
    std::filesystem::path target = NToUTF8(path);
    std::error_code error;
    // A relative target continues from the link's folder, and an absolute one replaces the path,
    // as the / operator does. In a circle of links the loop gives up after 40 and returns the path
    // it has reached.
    for (int link = 0; link < mostLinks && is_symlink(target, error); ++link)
        target = target.parent_path() / read_symlink(target, error);
    return NFromUTF8(target.native());
}

NStringList NFile::GetFileList(const NString& place, const NFileListing& listing) {
    const NString path = GetFullPath(place);
    const NString prefix = listing.base.IsEmpty() ? path : MakeRelativePath(path, GetFullPath(listing.base));
    NStringList names;
    if (DirectoryExists(path))
        List(path, prefix, listing, names);
    else if (Exists(path) && IsListed(path, false, listing))
        names.Add(prefix);
    // A recursive list keeps the order of the walk, in which a folder comes before its contents.
    if (!listing.isRecursive) names.Sort();
    return names;
}

void NFile::ForEachFile(const NString& place, const Visitor& visit, bool skipsTop) {
    const NString path = GetFullPath(place);
    // The empty path would mean the root and everything below it.
    if (path.IsEmpty()) return;
    if (IsLink(path) || !DirectoryExists(path)) return visit(path, false);

    // Contents come before their folder, so a visitor that deletes them can then remove the
    // folder. skipsTop is not passed on, as it concerns the first folder alone.
    for (const auto& entry : EntriesOf(path)) ForEachFile(CombinePath(path, entry.name), visit);
    if (!skipsTop) visit(path, true);
}

void NFile::Remove(const NString& path, bool isDirectory) {
    if (isDirectory) return RemoveDirectory(path);
    Delete(path);
}

void NFile::Delete(const NString& path) {
    // Removes a link itself, not the file it points to.
    Check(unlink(NToUTF8(path).c_str()) == 0, "Could not delete file \"{0}\".", path);
}

void NFile::RemoveDirectory(const NString& path) {
    // Fails unless the folder is empty.
    Check(rmdir(NToUTF8(path).c_str()) == 0, "Could not remove directory \"{0}\".", path);
}

void NFile::CreatePath(const NString& path) {
    std::error_code error;
    if (!path.IsEmpty()) std::filesystem::create_directories(NToUTF8(path), error);
    // The library reports through error, but the message is made from errno. A folder that exists
    // already is no error.
    errno = error.value();
    Check(!error, "Could not create path \"{0}\".", path);
}

NString NFile::FindFreePath(const NString& path) {
    NString free = path;
    // Tries "a", "a2", "a3" and so on; the number goes to the very end, after any extension.
    for (int number = 2; Exists(free); ++number) free = path + NString::FromInteger(number);
    return free;
}

void NFile::Copy(const NString& from, const NString& to) {
    NStdFileStream source(from), target(to, NStdFileStream::Mode::Create);
    source.CopyTo(target);
    target.Close();
}

void NFile::Rename(const NString& from, const NString& to) {
    // Equal names count as done, because the rename would find its own file in the way.
    const bool isRenamed = from == to || RenameToFreeName(NToUTF8(from), NToUTF8(to));
    Check(isRenamed, "Could not rename file \"{0}\" to \"{1}\".", from, to);
}

NString NGetSystemErrorText() { return NFromUTF8(std::generic_category().message(errno)); }

void NThrowSystemError(const NString& message) { throw NException(message + " " + NGetSystemErrorText()); }
