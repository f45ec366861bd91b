#include "streams/NFolderLock.h"

#include <cerrno>
#include <chrono>
#include <sys/file.h>
#include <thread>

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"

using namespace std::chrono_literals;

NFolderLock::NFolderLock(const NString& folder) : folder_(opendir(NToUTF8(folder).c_str()), &closedir) {
    if (!folder_) NThrowSystemError(NFormatText("Could not lock folder \"{0}\".", folder));

    const auto deadline = std::chrono::steady_clock::now() + 1s;
    while (flock(dirfd(folder_.get()), LOCK_EX | LOCK_NB) != 0) {
        if (errno != EWOULDBLOCK) return;  // saving without a lock is better than not saving
        if (std::chrono::steady_clock::now() > deadline)
            throw NException(NFormatText(NTranslate("Another program keeps folder \"{0}\" locked. If one of "
                                                    "your hosts hangs, close it. Then try again."),
                                         folder));
        std::this_thread::sleep_for(1ms);
    }
}

/** Closing is not enough where the host has forked meanwhile: its child has the folder open, too. */
NFolderLock::~NFolderLock() { flock(dirfd(folder_.get()), LOCK_UN); }
