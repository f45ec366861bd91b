#include <csignal>
#include <gtest/gtest.h>
#include <pwd.h>
#include <sys/wait.h>

#include "core/NFormat.h"
#include "core/NThread.h"
#include "streams/NDirectoryIterator.h"
#include "streams/NFile.h"
#include "tests/Texts.h"
#include "tests/streams/EnvironmentVariable.h"
#include "tests/streams/TemporaryFolder.h"

class NFileTest : public testing::Test {
protected:
    TemporaryFolder folder;
};

TEST(NFilePaths, TakesPathsApart) {
    const struct {
        NString path, directory, name, extension, bareName;
    } cases[] = {
        {"/a/b.tar.gz", "/a", "b.tar.gz", "gz", "b.tar"},
        {"/a.d/b", "/a.d", "b", "", "b"},
        {"b.txt", "", "b.txt", "txt", "b"},
        {"/b", "/", "b", "", "b"},
        {"/a/AC\\DC", "/a", "AC\\DC", "", "AC\\DC"},
        {"/", "", "", "", ""},
    };
    for (const auto& [path, directory, name, extension, bareName] : cases) {
        EXPECT_EQ(NFile::ExtractDirectory(path), directory);
        EXPECT_EQ(NFile::ExtractFileName(path), name);
        EXPECT_EQ(NFile::GetExtension(path), extension);
        EXPECT_EQ(NFile::RemoveExtension(path), bareName);
    }
}

TEST(NFilePaths, CombinesPaths) {
    const struct {
        NString base, relative, path;
    } cases[] = {
        {"/a/b", "c", "/a/b/c"},
        {"/a/b/", "/c", "/a/b/c"},
        {"/a/b", "../c", "/a/c"},
        {"/a/b", "../../c", "/c"},
        {"", "a", "a"},
        {"a", "", "a"},
        {"../", "../a", "../../a"},
        {"", "/", "/"},
        {"/", "a", "/a"},
        {"/a/../", "../b", "/a/../../b"},
    };
    for (const auto& [base, relative, path] : cases) EXPECT_EQ(NFile::CombinePath(base, relative), path);
}

TEST(NFilePaths, CompletesPaths) {
    const NString current = NFile::GetCurrentDirectory();
    const struct {
        NString path, fullPath;
    } cases[] = {{"", ""},
                 {"/", "/"},
                 {"/a//", "/a"},
                 {"C:/a/", "C:/a"},
                 {"a", current + "/a"},
                 {"/a/b\\c", "/a/b\\c"}};
    for (const auto& [path, fullPath] : cases) EXPECT_EQ(NFile::GetFullPath(path), fullPath);
}

TEST(NFilePaths, LeadFromOnePlaceToAnother) {
    const struct {
        NString path, base, relative;
    } cases[] = {{"/a/b/c", "/a/x", "../b/c"}, {"/a/b", "/a/b", ""},   {"/a/b/c", "/a", "b/c"},
                 {"/a", "/a/b/c", "../.."},    {"/b/c", "/a", "/b/c"}, {"/A/b", "/a", "/A/b"}};
    for (const auto& [path, base, relative] : cases) EXPECT_EQ(NFile::MakeRelativePath(path, base), relative);
}

TEST_F(NFileTest, ListsAFolder) {
    for (const char* name : {"b.WAV", "a.aif", ".hidden", "c.mp3"}) folder.Write(name, "");
    NFile::CreatePath(folder.Path("D/inner"));
    folder.Write("D/inner/d.wav", "");
    std::filesystem::create_directory_symlink("..", folder / "D/up");

    const NString base = folder.Path();
    const NList<NFileFilter> sounds = {{"Images", {"png"}}, {"Sounds", {"wav", "aif"}}};
    EXPECT_EQ(NFile::GetFileList(base, {.base = base}),
              (NStringList{".hidden", "a.aif", "b.WAV", "c.mp3", "D"}));
    EXPECT_EQ(NFile::GetFileList(base, {.hasDirectories = false, .filters = sounds, .base = base}),
              (NStringList{"a.aif", "b.WAV"}));
    EXPECT_EQ(NFile::GetFileList(base, {.hasFiles = false}), NStringList{folder.Path("D")});

    NStringList all = NFile::GetFileList(base, {.isRecursive = true, .filters = sounds, .base = base});
    all.Sort();
    EXPECT_EQ(all, (NStringList{"a.aif", "b.WAV", "D", "D/inner", "D/inner/d.wav", "D/up"}));

    EXPECT_EQ(NFile::GetFileList(folder.Path("c.mp3")), NStringList{folder.Path("c.mp3")});
    EXPECT_EQ(NFile::GetFileList(folder.Path("missing")), NStringList());
    EXPECT_EQ(NFile::GetFileList(""), NStringList{"/"});
}

TEST_F(NFileTest, DeletesAFolderButNotWhatItsLinksLeadTo) {
    NFile::CreatePath(folder.Path("top/inner"));
    NFile::CreatePath(folder.Path("other"));
    folder.Write("top/inner/file", "");
    folder.Write("other/precious", "");
    std::filesystem::create_directory_symlink("../other", folder / "top/link");
    std::filesystem::create_directory_symlink("other", folder / "link");
    std::filesystem::create_symlink("nowhere", folder / "top/dangling");

    NFile::ForEachFile(folder.Path("top"), NFile::Remove);
    NFile::ForEachFile(folder.Path("link/"), NFile::Remove);
    NFile::ForEachFile("", [](const NString& path, bool) { FAIL() << NToUTF8(path); });
    EXPECT_EQ(folder.Count(), 1);
    EXPECT_TRUE(exists(folder / "other/precious"));
}

TEST_F(NFileTest, DeletesNothingElseWhereNamesMislead) {
    folder.Write("precious", "");
    NFile::CreatePath(folder.Path("top"));
    folder.Write("top/..\\precious", "");
    NFile::ForEachFile(folder.Path("top"), NFile::Remove);
    EXPECT_EQ(folder.Count(), 1);

    NFile::CreatePath(folder.Path("top"));
    create_directory(folder / "top/.\xFF.");
    folder.Write("top/..\xC0\xAFprecious", "");
    EXPECT_EQ(MessageOf([&] { NFile::ForEachFile(folder.Path("top"), NFile::Remove); }),
              "Could not remove directory \"" + folder.Path("top") + "\". Directory not empty");
    EXPECT_TRUE(exists(folder / "precious"));
}

TEST_F(NFileTest, TakesNothingForLostThatIsOutOfReach) {
    std::filesystem::create_symlink("loop", folder / "loop");
    EXPECT_TRUE(NFile::Exists(folder.Path("loop")));
    EXPECT_FALSE(NFile::Exists(folder.Path("missing")));
}

TEST_F(NFileTest, RenamesOnlyToFreeNames) {
    const NString from = folder.Path("\u00E9"), to = folder.Path("e");
    folder.Write("\u00E9", "one");
    NFile::Rename(from, to);
    EXPECT_EQ(folder.Read("e"), "one");

    folder.Write("\u00E9", "two");
    EXPECT_EQ(MessageOf([&] { NFile::Rename(from, to); }),
              "Could not rename file \"" + from + "\" to \"" + to + "\". File exists");
    EXPECT_EQ(folder.Read("e"), "one");
    EXPECT_EQ(folder.Read("\u00E9"), "two");
}

TEST_F(NFileTest, TellsWhatItCannotDo) {
    folder.Write("file", "");
    const NString path = folder.Path("file/inner");
    const struct {
        void (*action)(const NString& path);
        NString message;
    } cases[] = {
        {NFile::Delete, "Could not delete file \"{0}\". Not a directory"},
        {NFile::RemoveDirectory, "Could not remove directory \"{0}\". Not a directory"},
        {NFile::CreatePath, "Could not create path \"{0}\". Not a directory"},
        {[](const NString& name) { NDirectoryIterator iterator(name); },
         "Could not access path \"{0}\" to list its files. Not a directory"},
    };
    for (const auto& [action, message] : cases)
        EXPECT_EQ(MessageOf([&] { action(path); }), NFormatText(message, path));
}

TEST_F(NFileTest, FindsTheFoldersThatTheUserHasNamed) {
    folder.Write("user-dirs.dirs", "# folders\nXDG_DESKTOP_DIR=\"$HOME/Plocha\"\n");
    setenv("XDG_CONFIG_HOME", (folder / "").c_str(), 1);
    const NString home = NFile::GetSystemPath(NSystemFolder::Home);
    EXPECT_EQ(NFile::GetSystemPath(NSystemFolder::Desktop), NFile::CombinePath(home, "Plocha"));
    EXPECT_EQ(NFile::GetSystemPath(NSystemFolder::Documents), home);
    unsetenv("XDG_CONFIG_HOME");

    setenv("TMPDIR", "relative", 1);
    EXPECT_EQ(NFile::GetSystemPath(NSystemFolder::Temporary), "/tmp");
    unsetenv("TMPDIR");
}

TEST_F(NFileTest, NeedsNoHomeInTheEnvironment) {
    const EnvironmentVariable home("HOME", {});
    EXPECT_EQ(NToUTF8(NFile::GetSystemPath(NSystemFolder::Home)), getpwuid(getuid())->pw_dir);
    const EnvironmentVariable data("XDG_DATA_HOME", folder / "");
    EXPECT_EQ(NFile::GetSystemPath(NSystemFolder::UserData), folder.Path("Tarvik"));
}

TEST_F(NFileTest, KnowsWhatHoldsTheHomeFolder) {
    std::filesystem::create_directories(folder / "users/me/songs");
    std::filesystem::create_directory_symlink(folder / "users", folder / "link");
    const EnvironmentVariable home("HOME", folder / "link/me");
    for (const char* const path : {"", "users", "users/me", "link", "link/me"})
        EXPECT_TRUE(NFile::HoldsHome(folder.Path(path))) << path;
    EXPECT_TRUE(NFile::HoldsHome("/"));
    for (const char* const path : {"users/me/songs", "gone"})
        EXPECT_FALSE(NFile::HoldsHome(folder.Path(path))) << path;
}

TEST_F(NFileTest, RunsPrograms) {
    const int device = dup(STDIN_FILENO);
    const struct {
        NString script;
        int result;
    } cases[] = {
        {"touch here; exit 7", 7},
        {"kill -9 $$", 128 + 9},
        {"test -e /proc/self/fd/" + NString::FromInteger(device), 1},  // stays with the host
    };
    for (const auto& [script, result] : cases)
        EXPECT_EQ(NFile::Execute("/bin/sh", {"-c", script}, folder.Path(), true), result);
    close(device);
    EXPECT_TRUE(exists(folder / "here"));

    const NString missing = folder.Path("missing");
    EXPECT_EQ(MessageOf([&] { NFile::Execute(missing); }),
              "Could not execute file \"" + missing + "\". No such file or directory");
}

TEST_F(NFileTest, StartsProgramsWithoutTheLibrariesOfTheHost) {
    folder.Write("libc.so.6", "fits no other program");
    const EnvironmentVariable libraries("LD_LIBRARY_PATH", (folder / "").native());
    EXPECT_EQ(NFile::Execute("/bin/sh", {"-c", "exit 3"}, {}, true), 3);
}

/** Stands in for the desktop: its program to open things notes what it is asked to open. */
class NFileDesktopTest : public NFileTest {
protected:
    NFileDesktopTest() {
        SetOpener("cd \"${0%/*}\" && printf %s \"$1\" > note && mv note opened");
        setenv("PATH", ((folder / "").native() + ":" + path).c_str(), 1);
    }
    ~NFileDesktopTest() override { setenv("PATH", path.c_str(), 1); }

    void SetOpener(const std::string& script) {
        folder.Write("xdg-open", "#!/bin/sh\n" + script);
        permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
    }
    void OpenPage(const NString& address) {
        NFile::ExecuteWWW(address, target, [this] { hasFailed = true; });
    }
    void OpenMail(const NString& address, const NString& subject) {
        NFile::ExecuteMail(address, subject, target, [this] { hasFailed = true; });
    }

    std::string Opened() {
        for (int tries = 0; tries < 1000 && !exists(folder / "opened"); ++tries) usleep(10'000);
        const std::string opened = folder.Read("opened");
        std::filesystem::remove(folder / "opened");
        return opened;
    }
    bool HearsOfFailure() {
        for (int tries = 0; tries < 1000 && !hasFailed; ++tries) {
            usleep(10'000);
            NLibraryEventProcessor().ProcessQueue();
        }
        return std::exchange(hasFailed, false);
    }

    const std::string path = getenv("PATH");
    NEventTarget target;
    bool hasFailed = false;
};

TEST_F(NFileDesktopTest, OpensPagesMailsAndDocuments) {
    OpenPage("example.com/a b");
    EXPECT_EQ(Opened(), "http://example.com/a b");
    OpenPage("/usr/share/help.html");
    EXPECT_EQ(Opened(), "/usr/share/help.html");
    OpenMail("a@example.com", "Question");
    EXPECT_EQ(Opened(), "mailto:a@example.com?subject=Question");

    folder.Write("manual.pdf", "touch opened");
    permissions(folder / "manual.pdf", std::filesystem::perms::owner_all);
    NFile::Execute(folder.Path("manual.pdf"));
    EXPECT_EQ(Opened(), (folder / "manual.pdf").native());

    NThread::StopAll();
    NLibraryEventProcessor().ProcessQueue();
    EXPECT_FALSE(hasFailed);
}

TEST_F(NFileDesktopTest, TellsThatNothingOpensADocument) {
    SetOpener("sleep 0.1; exit 3");
    OpenPage("example.com");
    EXPECT_TRUE(HearsOfFailure());
    OpenMail("a@example.com", "");
    EXPECT_TRUE(HearsOfFailure());

    setenv("PATH", "/nowhere", 1);
    OpenPage("example.com");
    EXPECT_TRUE(HearsOfFailure());
    folder.Write("manual.pdf", "");
    EXPECT_THROW(NFile::Execute(folder.Path("manual.pdf")), NException);
}

TEST_F(NFileDesktopTest, LeavesABrowserOpenWhenTheLibraryGoes) {
    while (waitpid(-1, nullptr, 0) > 0) continue;  // what other tests have started
    SetOpener("cd \"${0%/*}\" && echo $$ > note && mv note opened && exec sleep 60");
    OpenPage("example.com");
    const pid_t browser = std::stoi(Opened());
    NThread::StopAll();
    EXPECT_EQ(waitpid(-1, nullptr, WNOHANG), -1) << "a process of ours is left";
    EXPECT_EQ(kill(browser, SIGTERM), 0);
}
