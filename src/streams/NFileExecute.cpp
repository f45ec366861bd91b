#include <cerrno>
#include <csignal>
#include <mutex>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/NFormat.h"
#include "core/NThread.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"

namespace {

/** Without the libraries that a host brings for itself: other programs may not start with them. */
std::vector<char*> GetEnvironmentOfPrograms() {
    std::vector<char*> variables;
    for (char** variable = environ; *variable; ++variable) {
        const std::string_view text = *variable;
        const bool isForHost = text.starts_with("LD_LIBRARY_PATH=") || text.starts_with("LD_PRELOAD=");
        if (!isForHost) variables.push_back(*variable);
    }
    variables.push_back(nullptr);
    return variables;
}

/** Returns 0 when a program could not be started, and leaves the reason in errno. */
pid_t StartProgram(const NStringList& words, const NString& directory = {}) {
    std::vector<std::string> texts;
    for (const NString& word : words) texts.push_back(NToUTF8(word));
    std::vector<char*> arguments;
    for (std::string& text : texts) arguments.push_back(text.data());
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);  // the host's files and devices
    if (!directory.IsEmpty()) posix_spawn_file_actions_addchdir_np(&actions, NToUTF8(directory).c_str());
    pid_t program = 0;
    const int error = posix_spawnp(&program, arguments[0], &actions, nullptr, arguments.data(),
                                   GetEnvironmentOfPrograms().data());
    posix_spawn_file_actions_destroy(&actions);
    errno = error;
    return error == 0 ? program : 0;
}

int WaitFor(pid_t program) {
    int status = 0;
    while (waitpid(program, &status, 0) < 0 && errno == EINTR) continue;
    return WIFSIGNALED(status) ? 128 + WTERMSIG(status) : WEXITSTATUS(status);
}

/** A program that ended stays a zombie until its parent waits for it: here, when the next one is started. */
void LeaveAlone(pid_t program) {
    static std::mutex lock;
    static std::vector<pid_t> programs;
    const std::scoped_lock guard(lock);
    std::erase_if(programs, [](pid_t earlier) { return waitpid(earlier, nullptr, WNOHANG) != 0; });
    programs.push_back(program);
}

[[noreturn]] void ThrowNotExecuted(const NString& file) {
    NThrowSystemError(NFormatText("Could not execute file \"{0}\".", file));
}

void Open(const NString& document) {
    const pid_t program = StartProgram({"xdg-open", document});
    if (program == 0) ThrowNotExecuted(document);
    LeaveAlone(program);
}

/** Opens a document, and returns whether that has failed. */
class Opener final : public NThread {
public:
    Opener(NString document, NEventTarget& target, std::function<void()> onFailure)
        : document_(std::move(document)) {
        completionProcessor = &NLibraryEventProcessor();
        OnThreadNotify.Connect(target, [tell = std::move(onFailure)](const NOnThreadNotifyParams& end) {
            if (end.thread->ExitCode() != 0) tell();
        });
    }
    ~Opener() override { Stop(); }

private:
    /**
     * `xdg-open` soon fails where nothing opens the document. Otherwise it may stay until that is closed, and
     * nobody waits for that: the shell in between ends before, and leaves it to the system.
     */
    int Thread() override {
        constexpr int longestWaitMs = 10'000;
        constexpr int pauseMs = 20;
        const pid_t shell = StartProgram({"sh", "-c", "xdg-open \"$0\"; exit $?", document_});
        if (shell == 0) return errno;
        int status = 0;
        for (int waitedMs = 0; waitpid(shell, &status, WNOHANG) == 0; waitedMs += pauseMs) {
            if (StopRequested() || waitedMs >= longestWaitMs) return End(shell);
            Sleep(pauseMs);
        }
        return status;
    }

    static int End(pid_t shell) {
        kill(shell, SIGKILL);
        waitpid(shell, nullptr, 0);
        return 0;
    }

    const NString document_;
};

void OpenAndWatch(NString document, NEventTarget& target, std::function<void()> onFailure) {
    NStartLooseThread(std::make_unique<Opener>(std::move(document), target, std::move(onFailure)));
}

}  // namespace

int NFile::Execute(const NString& file, const NStringList& arguments, const NString& directory, bool waits) {
    NStringList words = arguments;
    words.InsertAt(0, GetFullPath(file));
    const pid_t program = StartProgram(words, directory);
    if (program == 0 && errno == ENOENT) ThrowNotExecuted(words[0]);
    if (program != 0 && waits) return WaitFor(program);
    if (program != 0) {
        LeaveAlone(program);
    } else {
        Open(words[0]);
    }
    return 0;
}

void NFile::ExecuteWWW(const NString& address, NEventTarget& target, std::function<void()> onFailure) {
    if (address.IsEmpty()) return;
    const bool isComplete = address.Find(u':') >= 0 || address.StartsWith("/");
    OpenAndWatch(isComplete ? address : "http://" + address, target, std::move(onFailure));
}

void NFile::ExecuteMail(const NString& address, const NString& subject, NEventTarget& target,
                        std::function<void()> onFailure) {
    OpenAndWatch("mailto:" + address + (subject.IsEmpty() ? "" : "?subject=" + subject), target,
                 std::move(onFailure));
}
