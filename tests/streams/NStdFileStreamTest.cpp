#include <csignal>
#include <gtest/gtest.h>
#include <sys/resource.h>

#include "streams/NStdFileStream.h"
#include "tests/Texts.h"
#include "tests/streams/TemporaryFolder.h"

using Mode = NStdFileStream::Mode;

class NStdFileStreamTest : public testing::Test {
protected:
    TemporaryFolder folder;
};

TEST_F(NStdFileStreamTest, ReadsAndChangesAFile) {
    folder.Write("file", "0123456789");
    NStdFileStream stream(folder.Path("file"), Mode::Change);
    std::array<std::uint8_t, 4> bytes;
    stream.Seek(-2, NSeekOrigin::End);
    EXPECT_FALSE(stream.IsEnd());
    EXPECT_EQ(NCharactersOf(stream.Read(bytes)), "89");
    EXPECT_TRUE(stream.IsEnd());
    EXPECT_EQ(stream.GetPosition(), 10);

    stream.WriteString("ab");
    stream.Seek(3);
    EXPECT_EQ(stream.GetSize(), 12);
    EXPECT_EQ(NCharactersOf(stream.Read(bytes)), "3456");
    stream.WriteString("xyz");
    stream.Truncate();
    stream.Close();
    EXPECT_EQ(folder.Read("file"), "0123456xyz");
    EXPECT_EQ(MessageOf([&] { stream.Read(bytes); }), "File stream is not initialized.");
}

TEST_F(NStdFileStreamTest, ReplacesAFileOnlyWhenClosed) {
    folder.Write("file", "old");
    std::filesystem::create_symlink("file", folder / "link");
    {
        NStdFileStream stream(folder.Path("file"), Mode::Create);
        stream.WriteString("unfinished");
        stream.Flush();
        EXPECT_EQ(folder.Read("file"), "old");
    }
    EXPECT_EQ(folder.Read("file"), "old");

    using std::filesystem::perms;
    permissions(folder / "file", perms::owner_read | perms::group_read);
    NStdFileStream stream(folder.Path("link"), Mode::Create);
    stream.WriteString("new");
    stream.Close();
    EXPECT_EQ(folder.Read("file"), "new");
    EXPECT_TRUE(is_symlink(folder / "link"));
    EXPECT_EQ(status(folder / "file").permissions(), perms::owner_read | perms::group_read);
    EXPECT_EQ(folder.Count(), 2);
}

/** Stands in for a full disk. */
class FileSizeLimit {
public:
    explicit FileSizeLimit(rlim_t size) {
        getrlimit(RLIMIT_FSIZE, &oldLimit_);
        const rlimit limit{.rlim_cur = size, .rlim_max = oldLimit_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FileSizeLimit() {
        setrlimit(RLIMIT_FSIZE, &oldLimit_);
        std::signal(SIGXFSZ, oldHandler_);
    }

private:
    rlimit oldLimit_;
    void (*oldHandler_)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

TEST_F(NStdFileStreamTest, KeepsTheOldFileWhenTheDiskIsFull) {
    folder.Write("file", "old");
    const NString failure = "Error writing to file \"" + folder.Path("file") + "\". Probably disk full.";
    for (const int size : {10001, 100000}) {
        NStdFileStream stream(folder.Path("file"), Mode::Create);
        {
            const FileSizeLimit limit(10000);
            EXPECT_EQ(MessageOf([&] {
                          stream.WritePadding(size);
                          stream.Close();
                      }),
                      failure);
        }
        EXPECT_EQ(MessageOf([&] { stream.Close(); }), failure);
    }
    EXPECT_EQ(folder.Read("file"), "old");
    EXPECT_EQ(folder.Count(), 1);
}

TEST_F(NStdFileStreamTest, NamesTheFileThatItCannotOpen) {
    const NString missing = folder.Path("missing/file");
    EXPECT_EQ(MessageOf([&] { NStdFileStream stream(missing); }),
              "File \"" + missing + "\" could not be open. Make sure it exists.");
    for (const NString& path : {missing, folder.Path(), NString("/dev/null"), NString()})
        EXPECT_EQ(MessageOf([&] { NStdFileStream stream(path, Mode::Create); }),
                  "File \"" + path +
                      "\" could not be created. Make sure there is no write-protected file already "
                      "existing.");
    EXPECT_THROW(NStdFileStream stream(folder.Path()), NException);
}
