/*
 * Tests file streams on real files in a temporary folder. One group reads and changes a file in
 * place and checks position, size and end. The other creates files: the new content replaces the
 * old only on a successful Close, so the tests look at what is left after a missing Close, a
 * killed process, a full disk or a protected folder. Links, owner, permissions and the messages
 * for files that cannot be opened are checked as well.
 */
#include <csignal>
#include <gtest/gtest.h>
#include <random>
#include <sys/stat.h>
#include <sys/wait.h>
#include <tuple>
#include <unistd.h>

#include "streams/NFileVersion.h"
#include "streams/NStdFileStream.h"
#include "tests/Texts.h"
#include "tests/streams/FileSizeLimit.h"
#include "tests/streams/TemporaryFolder.h"

using Mode = NStdFileStream::Mode;

// GoogleTest makes a new object for each test, so each test starts with an empty folder of its
// own.
class NStdFileStreamTest : public testing::Test {
protected:
    // Without the Close, the file at path would stay as it was.
    static void Save(const NString& path, const NString& text) {
        NStdFileStream stream(path, Mode::Create);
        stream.WriteString(text);
        stream.Close();
    }

    TemporaryFolder folder;
};

TEST_F(NStdFileStreamTest, ReadsAndChangesAFile) {
    folder.Write("file", "0123456789");
    NStdFileStream stream(folder.Path("file"), Mode::Change);
    std::array<std::uint8_t, 4> bytes;
    // Leads to position 8 of 10, so the read gets two bytes although there is room for four.
    stream.Seek(-2, NSeekOrigin::End);
    EXPECT_FALSE(stream.IsEnd());
    EXPECT_EQ(NCharactersOf(stream.Read(bytes)), "89");
    EXPECT_TRUE(stream.IsEnd());
    EXPECT_EQ(stream.GetPosition(), 10);

    stream.WriteString("ab");
    stream.Seek(3);
    // The size includes the two characters just written: 10 + 2.
    EXPECT_EQ(stream.GetSize(), 12);
    EXPECT_EQ(NCharactersOf(stream.Read(bytes)), "3456");
    // The read from 3 ended at 7, and writing must go on there. "xyz" takes 7 to 9, and Truncate
    // cuts off what follows position 10, the old "ab".
    stream.WriteString("xyz");
    stream.Truncate();
    stream.Close();
    EXPECT_EQ(folder.Read("file"), "0123456xyz");
    EXPECT_EQ(MessageOf([&] { stream.Read(bytes); }), "The file stream has not been initialized.");
}

TEST_F(NStdFileStreamTest, TurnsFromReadingToWritingAnywhere) {
    folder.Write("file", "");
    NStdFileStream stream(folder.Path("file"), Mode::Change);
    // Holds what the file should contain. Each step does the same to this string and to the
    // stream. The generator has its default seed, so each run takes the same steps.
    std::string expected;
    std::minstd_rand random;
    for (int step = 0; step < 2000; ++step) {
        // Has to be taken before the step, as reading and writing move the position.
        const std::size_t position = stream.GetPosition();
        std::vector<std::uint8_t> bytes(random() % 3000, 'a' + random() % 26);
        switch (random() % 4) {
            case 0:
                // The end itself is a possible target, too, hence the + 1.
                stream.Seek(random() % (expected.size() + 1));
                break;
            case 1:
                stream.Write(bytes);
                // The string limits the replaced part to what is there and grows by the rest: 3
                // bytes at position 5 of 6 replace one and append two.
                expected.replace(position, bytes.size(), NCharactersOf(bytes));
                break;
            case 2:
                ASSERT_EQ(NCharactersOf(stream.Read(bytes)), expected.substr(position, bytes.size()));
                break;
            default:
                ASSERT_EQ(stream.IsEnd(), position == expected.size());
        }
    }
    stream.Close();
    EXPECT_EQ(folder.Read("file"), expected);
}

TEST_F(NStdFileStreamTest, TakesAFailureForNoEnd) {
    // Opening succeeds here and only reading fails. IsEnd must throw then, since a caller who was
    // told of an end would take the data for complete.
    NStdFileStream stream("/proc/self/mem");  // there is nothing at its start
    EXPECT_EQ(MessageOf([&] { stream.IsEnd(); }), "Error reading from file \"/proc/self/mem\".");
}

TEST_F(NStdFileStreamTest, ReplacesAFileOnlyWhenClosed) {
    folder.Write("file", "old");
    {
        NStdFileStream stream(folder.Path("file"), Mode::Create);
        // The stream goes at the end of this scope without a Close, which must discard the text.
        // Even after Flush the old file is still the one that others see.
        stream.WriteString("unfinished");
        stream.Flush();
        EXPECT_EQ(folder.Read("file"), "old");
    }
    EXPECT_EQ(folder.Read("file"), "old");

    Save(folder.Path("file"), "new");
    EXPECT_EQ(folder.Read("file"), "new");
    // Only the file itself may be left, nothing that was needed for writing it.
    EXPECT_EQ(folder.Count(), 1);
}

TEST_F(NStdFileStreamTest, ClearsAwayWhatKilledProcessesLeft) {
    const std::string text(100'000, 'x');
    folder.Write("file", text);
    for (int round = 0; round < 50; ++round) {
        // The child saves the same text over and over until it is killed. The parent waits from 0
        // to 4.9 ms, longer in each round, so that the kill hits different moments of saving.
        const pid_t saver = fork();
        while (saver == 0) Save(folder.Path("file"), NString::Copy(text));
        usleep(round * 100);
        kill(saver, SIGKILL);
        waitpid(saver, nullptr, 0);
    }
    // Saving another file in the folder has to remove what the killed processes left, hence the
    // count of two: "file" and "other".
    Save(folder.Path("other"), "");
    EXPECT_EQ(folder.Read("file"), text);
    EXPECT_EQ(folder.Count(), 2);
}

TEST_F(NStdFileStreamTest, IsNotHeldUpByTheChildrenOfAHost) {
    const NString path = folder.Path("file");
    NStdFileStream stream(path, Mode::Create);
    const pid_t child = fork();  // has the file open, too
    // The child keeps its inherited descriptors until it is killed at the end, so all that follows
    // happens while a second process has the first file open.
    if (child == 0) pause();
    stream.Close();

    const NFileVersion older(path);
    NStdFileStream next(path, Mode::Create);
    // Nobody has replaced the file since its version was taken, so CloseOver has to succeed.
    EXPECT_TRUE(next.CloseOver(older));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
}

/** A user who is not root, as far as files are concerned. */
class OrdinaryUser {
public:
    // Only the effective user changes. The real one stays root, which lets the destructor switch
    // back.
    OrdinaryUser() { std::ignore = seteuid(65534); }
    ~OrdinaryUser() { std::ignore = seteuid(getuid()); }
};

TEST_F(NStdFileStreamTest, TellsWhenItsFolderIsWriteProtected) {
    if (getuid() != 0) GTEST_SKIP() << "Only root can make files of others.";
    folder.Write("file", "old");
    // Anybody may write to the file itself, so the failures below come from the folder alone.
    chmod((folder / "file").c_str(), 0666);
    const NString path = folder.Path("file");
    // With 0755 the user cannot create anything in root's folder. With 01777 he can, but the
    // sticky bit forbids him to replace a file that belongs to root.
    const std::pair<mode_t, NString> cases[] = {
        {0755, "File \"" + path + "\" could not be created. Its folder is write-protected."},
        {01777, "File \"" + path + "\" could not be replaced. Operation not permitted"},
    };
    for (const auto& [mode, message] : cases) {
        chmod((folder / "").c_str(), mode);
        // Must come after chmod, which needs root, and ends with each round, so that the next
        // chmod works again.
        const OrdinaryUser user;
        EXPECT_EQ(MessageOf([&] { Save(path, "new"); }), message);
    }
    EXPECT_EQ(folder.Read("file"), "old");
    EXPECT_EQ(folder.Count(), 1);
}

TEST_F(NStdFileStreamTest, WritesWhereLinksLead) {
    std::filesystem::create_directory(folder / "own");
    std::filesystem::create_symlink("own/file", folder / "link");
    std::filesystem::create_symlink("link", folder / "second");
    // In the first round the links lead to a file that does not exist yet, in the second to one
    // that has to be replaced. Both times the links must stay links.
    for (const char* text : {"new", "newer"}) {
        Save(folder.Path("second"), NString::Borrow(text));
        EXPECT_TRUE(is_symlink(folder / "second") && is_symlink(folder / "link"));
        EXPECT_EQ(folder.Read("own/file"), text);
    }
}

TEST_F(NStdFileStreamTest, KeepsOwnerAndPermissions) {
    const std::string path = folder / "file";
    struct stat old, now;
    folder.Write("file", "old");
    // For other users this fails and the file keeps its owner, so the comparison at the end holds
    // for them as well.
    std::ignore = chown(path.c_str(), 1, 1);  // only root may
    chmod(path.c_str(), 0440);
    stat(path.c_str(), &old);

    Save(folder.Path("file"), "new");
    stat(path.c_str(), &now);
    // Another inode shows that a new file has taken the place of the old one, so owner and
    // permissions had to be carried over.
    EXPECT_NE(now.st_ino, old.st_ino);
    EXPECT_EQ(std::tie(now.st_uid, now.st_gid, now.st_mode), std::tie(old.st_uid, old.st_gid, old.st_mode));
}

TEST_F(NStdFileStreamTest, KeepsTheOldFileWhenTheDiskIsFull) {
    folder.Write("file", "old");
    const NString failure = "Error writing to file \"" + folder.Path("file") +
                            "\". The disk is probably "
                            "full.";
    // The smaller size is just one byte over the limit. Whether writing or closing notices it does
    // not matter, as both are in the same lambda.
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
        // The limit is gone by now, but the stream must remember its failure. Otherwise this Close
        // would put an incomplete file in place of the old one.
        EXPECT_EQ(MessageOf([&] { stream.Close(); }), failure);
    }
    EXPECT_EQ(folder.Read("file"), "old");
    EXPECT_EQ(folder.Count(), 1);
}

TEST_F(NStdFileStreamTest, NamesTheFileThatItCannotOpen) {
    const NString missing = folder.Path("missing/file");
    EXPECT_EQ(MessageOf([&] { NStdFileStream stream(missing); }),
              "File \"" + missing + "\" could not be opened. Make sure it exists.");
    // A missing folder, a folder, a device and an empty name: none of them can become a file.
    for (const NString& path : {missing, folder.Path(), NString("/dev/null"), NString()})
        EXPECT_EQ(MessageOf([&] { NStdFileStream stream(path, Mode::Create); }),
                  "File \"" + path +
                      "\" could not be created. Make sure that there is no write-protected file "
                      "of this name.");
    // Opening a pipe for reading normally waits for a writer, so the stream has to refuse it
    // instead of hanging. /dev/zero would never come to an end.
    mkfifo((folder / "pipe").c_str(), 0666);  // nobody writes into it
    for (const NString& path : {folder.Path(), folder.Path("pipe"), NString("/dev/zero")})
        EXPECT_THROW(NStdFileStream stream(path), NException);
}
