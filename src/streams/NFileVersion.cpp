#include "streams/NFileVersion.h"

#include <fcntl.h>
#include <tuple>
#include <unistd.h>

#include "streams/NEncoding.h"

static auto Identity(const struct stat& status) {
    return std::tuple(status.st_dev, status.st_ino, status.st_size, status.st_mtim.tv_sec,
                      status.st_mtim.tv_nsec);
}

NFileVersion::NFileVersion(const NString& path)
    : path_(path), file_(open(NToUTF8(path).c_str(), O_PATH | O_CLOEXEC)) {
    if (file_ >= 0) fstat(file_, &status_);
}

NFileVersion::~NFileVersion() {
    if (file_ >= 0) close(file_);
}

bool NFileVersion::IsAt(const NString& path) const {
    struct stat now {};
    stat(NToUTF8(path).c_str(), &now);
    return Identity(now) == Identity(status_);
}
