#include "streams/NStdFileStream.h"

#include <atomic>
#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <tuple>
#include <unistd.h>

#include "core/NException.h"
#include "core/NFormat.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"
#include "streams/NFileVersion.h"

namespace {

/** Copies owner, group and permissions, as far as the system allows it. */
void SetOwnerAndPermissions(int file, const struct stat& like) {
    std::ignore = fchown(file, -1, like.st_gid);
    std::ignore = fchown(file, like.st_uid, -1);
    fchmod(file, like.st_mode & 0777);
}

/** Also true where the file system has no such service, as in some folders that virtual machines share. */
bool WriteToDisk(std::FILE* file) { return fsync(fileno(file)) == 0 || errno == EINVAL; }

constexpr char unfinishedPrefix[] = "/.nbrevane-unfinished-";

/** Deletes the unfinished files of processes that were killed. A living process holds its own locked. */
void DeleteAbandoned(const std::filesystem::path& folder) {
    std::error_code error;
    std::filesystem::directory_iterator entry(folder, error);
    for (; entry != end(entry); entry.increment(error)) {
        const std::string& path = entry->path().native();
        if (path.find(unfinishedPrefix) == std::string::npos) continue;
        const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK);
        const bool isAbandoned = flock(file, LOCK_EX | LOCK_NB) == 0;
        if (isAbandoned) unlink(path.c_str());
        close(file);
    }
}

/** Locks an unfinished file for as long as it is open. False when somebody has deleted it just before. */
bool Claim(int file, const std::filesystem::path& path) {
    flock(file, LOCK_EX);
    return NFile::Exists(NFromUTF8(path.native()));
}

}  // namespace

NStdFileStream::NStdFileStream(const NString& path, Mode mode) : path_(path), file_(nullptr, &std::fclose) {
    if (mode == Mode::Create) {
        Create();
    } else {
        OpenExisting(mode == Mode::Read ? "rbe" : "r+be");
    }
}

void NStdFileStream::OpenExisting(const char* mode) {
    const std::filesystem::path name = NToUTF8(path_);
    std::error_code error;
    if (is_regular_file(name, error)) file_ = Open(name, mode);  // a pipe would keep us waiting
    if (!file_)
        throw NException(NFormatText("File \"{0}\" could not be opened. Make sure it exists.", path_), 257);
}

NStdFileStream::File NStdFileStream::Open(const std::filesystem::path& path, const char* mode) {
    return {std::fopen(path.c_str(), mode), &std::fclose};
}

void NStdFileStream::Create() {
    std::error_code error;
    const std::filesystem::path path = std::filesystem::absolute(NToUTF8(path_), error);
    struct stat old;
    const bool isNew = stat(path.c_str(), &old) != 0;
    const bool isFree = isNew ? errno == ENOENT : S_ISREG(old.st_mode);
    if (isFree) target_ = NToUTF8(NFile::FollowLinks(NFromUTF8(path.native())));
    if (target_.has_filename()) CreateUnfinished();
    if (!file_)
        throw NException(
            NFormatText(
                "File \"{0}\" could not be created. Make sure that there is no write-protected file of this "
                "name.",
                path_),
            257);
    if (!isNew) SetOwnerAndPermissions(fileno(file_.get()), old);
}

void NStdFileStream::CreateUnfinished() {
    static std::atomic<int> count;
    const std::filesystem::path folder = target_.parent_path();
    DeleteAbandoned(folder);
    bool isTaken;
    do {
        const std::string number = std::to_string(getpid()) + "-" + std::to_string(++count);
        unfinished_ = folder.native() + unfinishedPrefix + number;
        file_ = Open(unfinished_, "w+bxe");
        isTaken = file_ ? !Claim(fileno(file_.get()), unfinished_) : errno == EEXIST;
    } while (isTaken);

    const bool isProtected = errno == EACCES || errno == EPERM || errno == EROFS;
    if (!file_ && isProtected)
        throw NException(
            NFormatText("File \"{0}\" could not be created. Its folder is write-protected.", path_), 257);
}

NStdFileStream::~NStdFileStream() { DeleteUnfinished(); }

void NStdFileStream::Close() {
    if (!file_) return;
    Finish();
    if (!unfinished_.empty()) TakePlace();
    if (std::fclose(file_.release()) != 0) ThrowWriteError();
}

bool NStdFileStream::CloseOver(const NFileVersion& older) {
    Finish();
    if (!older.IsCurrent()) return false;
    // Under the other name, a locked file is not abandoned. Whoever else has locked it serves as well.
    const File replaced = Open(target_, "re");
    if (replaced) flock(fileno(replaced.get()), LOCK_SH | LOCK_NB);
    if (SwapPlaces()) {
        if (!older.IsAt(NFromUTF8(unfinished_.native()))) {  // another program was faster by a moment
            SwapPlaces();
            return false;
        }
        SyncFolder();
        DeleteUnfinished();  // the older one, which was there until now
    }
    Close();
    return true;
}

/** Lets the unfinished file and the older one change places. False where the file system cannot do that. */
bool NStdFileStream::SwapPlaces() {
    return renameat2(AT_FDCWD, unfinished_.c_str(), AT_FDCWD, target_.c_str(), RENAME_EXCHANGE) == 0;
}

void NStdFileStream::DeleteUnfinished() {
    std::error_code error;
    if (!unfinished_.empty()) remove(unfinished_, error);
    unfinished_.clear();
}

/** What takes the place of another file must be on disk before. */
void NStdFileStream::Finish() {
    Flush();
    if (!unfinished_.empty() && !WriteToDisk(Opened())) ThrowWriteError();
}

void NStdFileStream::TakePlace() {
    if (std::rename(unfinished_.c_str(), target_.c_str()) != 0)
        NThrowSystemError(NFormatText("File \"{0}\" could not be replaced.", path_));
    unfinished_.clear();
    SyncFolder();
}

/** The new name must be on disk before the file counts as saved. */
void NStdFileStream::SyncFolder() {
    if (const File folder = Open(target_.parent_path(), "re")) WriteToDisk(folder.get());
}

void NStdFileStream::Write(NBytes bytes) {
    if (std::fwrite(bytes.data(), 1, bytes.size(), OpenedFor(true)) < bytes.size()) ThrowWriteError();
}

NWritableBytes NStdFileStream::Read(NWritableBytes buffer) {
    const std::size_t count = std::fread(buffer.data(), 1, buffer.size(), OpenedFor(false));
    if (count < buffer.size() && std::ferror(Opened()))
        throw NException(NFormatText("Error reading from file \"{0}\".", path_), 256);
    return buffer.first(count);
}

void NStdFileStream::Seek(std::int64_t offset, NSeekOrigin origin) {
    constexpr int origins[] = {SEEK_SET, SEEK_CUR, SEEK_END};
    if (fseeko(Opened(), offset, origins[static_cast<int>(origin)]) != 0)
        throw NException("Could not move within the file.", 256);
}

std::int64_t NStdFileStream::GetPosition() { return ftello(Opened()); }

std::int64_t NStdFileStream::GetSize() {
    const std::int64_t position = GetPosition();
    Seek(0, NSeekOrigin::End);
    const std::int64_t size = GetPosition();
    Seek(position);
    return size;
}

bool NStdFileStream::IsEnd() {
    std::uint8_t next;
    if (Read({&next, 1}).empty()) return true;
    Seek(-1, NSeekOrigin::Current);
    return false;
}

void NStdFileStream::Flush() {
    if (std::fflush(Opened()) != 0 || std::ferror(Opened())) ThrowWriteError();
}

void NStdFileStream::Truncate() {
    Flush();
    if (ftruncate(fileno(Opened()), GetPosition()) != 0) ThrowWriteError();
}

std::FILE* NStdFileStream::Opened() const {
    if (!file_) throw NException("The file stream has not been initialized.", 258);
    return file_.get();
}

/** C asks for a seek wherever reading turns to writing and back. */
std::FILE* NStdFileStream::OpenedFor(bool isWriting) {
    if (std::exchange(isWriting_, isWriting) != isWriting) Seek(0, NSeekOrigin::Current);
    return Opened();
}

void NStdFileStream::ThrowWriteError() const {
    throw NException(NFormatText("Error writing to file \"{0}\". The disk is probably full.", path_), 256);
}
