#pragma once

#include <cstdio>
#include <filesystem>
#include <memory>

#include "streams/NStream.h"

class NFileVersion;

/**
 * A file on disk. A created file replaces an older one in one step, when Close succeeds. Until then, and if
 * that never happens, the older one stays as it is.
 */
class NStdFileStream final : public NStream {
public:
    enum class Mode { Read, Change, Create };

    explicit NStdFileStream(const NString& path, Mode mode = Mode::Read);
    ~NStdFileStream() override;

    void Close();
    /** Leaves the older file in place when that has changed since, and returns false. */
    [[nodiscard]] bool CloseOver(const NFileVersion& older);
    bool IsOpen() override { return file_ != nullptr; }

    void Write(NBytes bytes) override;
    NWritableBytes Read(NWritableBytes buffer) override;
    void Seek(std::int64_t offset, NSeekOrigin origin = NSeekOrigin::Start) override;
    std::int64_t GetPosition() override;
    std::int64_t GetSize() override;
    bool IsEnd() override;
    /** Also throws when an earlier write has failed. */
    void Flush() override;
    void Truncate() override;

private:
    using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

    static File Open(const std::filesystem::path& path, const char* mode);
    void OpenExisting(const char* mode);
    void Create();
    void CreateUnfinished();
    void Finish();
    void TakePlace();
    bool SwapPlaces();
    void DeleteUnfinished();
    void SyncFolder();
    std::FILE* Opened() const;
    std::FILE* OpenedFor(bool isWriting);
    [[noreturn]] void ThrowWriteError() const;

    NString path_;
    File file_;
    bool isWriting_ = false;
    std::filesystem::path target_;      // final path of a file that is being created
    std::filesystem::path unfinished_;  // where a new file is until it is complete, empty otherwise
};
