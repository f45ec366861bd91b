#include <csignal>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "streams/NFile.h"
#include "tests/Texts.h"
#include "tests/streams/TemporaryFolder.h"
#include "xml/NUpdateXMLFile.h"

static void AddPreset(NXMLItem& presets) {
    presets.name = "presets";
    presets.AddSubItem("preset");
}

/** False when others have kept the folder locked for too long. */
static bool TryToAddPreset(const NString& path) {
    return NGuard(false, [&] {
        NUpdateXMLFile(path, AddPreset);
        return true;
    });
}

TEST(NUpdateXMLFile, LosesNoChangeOfAnyInstance) {
    constexpr int processes = 4, threads = 2, changes = 10;
    const TemporaryFolder folder;
    const NString path = folder.Path("new/presets.xml");
    for (int process = 0; process < processes; ++process) {
        if (fork() != 0) continue;
        alarm(100);  // where no change ever succeeds
        {
            std::vector<std::jthread> instances;
            for (int instance = 0; instance < threads; ++instance)
                instances.emplace_back([&] {
                    for (int change = 0; change < changes; change += TryToAddPreset(path)) continue;
                });
        }
        _exit(0);
    }
    while (wait(nullptr) > 0) continue;

    NXMLItem presets;
    presets.LoadFromFile(path);
    EXPECT_EQ(presets.subItems.size(), processes * threads * changes);
    EXPECT_EQ(NFile::GetFileList(folder.Path("new")).Count(), 1);
}

TEST(NUpdateXMLFile, LeavesADamagedFileAsItIs) {
    const TemporaryFolder folder;
    const std::string damaged = "<presets><preset/>";
    folder.Write("presets.xml", damaged);
    const NString path = folder.Path("presets.xml");
    EXPECT_EQ(
        MessageOf([&] { NUpdateXMLFile(path, AddPreset); }),
        "File \"" + path + "\" is damaged and was left as it is. Invalid file contents. The end is missing.");
    EXPECT_EQ(folder.Read("presets.xml"), damaged);
}

TEST(NUpdateXMLFile, BeginsAfreshWhenAnotherProgramReplacesTheFile) {
    const TemporaryFolder folder;
    const NString path = folder.Path("presets.xml");
    int versions = 0;
    const NXMLItem saved = NUpdateXMLFile(path, [&](NXMLItem& presets) {
        EXPECT_EQ(presets.GetAttribute("version", "0").ToInteger(), versions);
        if (versions < 3) {
            folder.Write("new", "<presets version=\"" + std::to_string(++versions) + "\"/>");
            std::filesystem::rename(folder / "new", folder / "presets.xml");
        }
        AddPreset(presets);
    });
    EXPECT_EQ(saved.GetAttribute("version"), "3");
    EXPECT_EQ(saved.subItems.size(), 1);
}

TEST(NUpdateXMLFile, SharesTheLockOfTheFolderThatALinkLeadsTo) {
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder / "host");
    std::filesystem::create_directories(folder / "sandbox");
    std::filesystem::create_symlink("../host/presets.xml", folder / "sandbox/presets.xml");
    folder.Write("host/presets.xml", "");
    NUpdateXMLFile(folder.Path("sandbox/presets.xml"), [&](NXMLItem& presets) {
        const int host = open((folder / "host").c_str(), O_RDONLY);
        EXPECT_NE(flock(host, LOCK_EX | LOCK_NB), 0);
        close(host);
        AddPreset(presets);
    });
    EXPECT_TRUE(is_symlink(folder / "sandbox/presets.xml"));
    EXPECT_NE(folder.Read("host/presets.xml"), "");
}

TEST(NUpdateXMLFile, GivesUpSoonWhenAnotherProgramHangs) {
    const TemporaryFolder folder;
    const int other = open((folder / "").c_str(), O_RDONLY);
    flock(other, LOCK_EX);
    const auto start = std::chrono::steady_clock::now();
    const NString message = MessageOf([&] { NUpdateXMLFile(folder.Path("presets.xml"), AddPreset); });
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(1500));
    EXPECT_GE(message.Find("If one of your hosts hangs, close it."), 0);
    EXPECT_FALSE(exists(folder / "presets.xml"));
    close(other);
}

TEST(NUpdateXMLFile, IsNotHeldUpByTheChildrenOfAHost) {
    const TemporaryFolder folder;
    const NString path = folder.Path("presets.xml");
    pid_t child = 0;
    const auto forkMeanwhile = [&](NXMLItem& presets) {
        AddPreset(presets);
        child = fork();
        if (child == 0) pause();
    };
    NUpdateXMLFile(path, forkMeanwhile);
    EXPECT_NO_THROW(NUpdateXMLFile(path, AddPreset));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
}
