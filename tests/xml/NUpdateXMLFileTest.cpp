#include <gtest/gtest.h>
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

TEST(NUpdateXMLFile, LosesNoChangeOfAnyInstance) {
    constexpr int processes = 4, threads = 2, changes = 10;
    const TemporaryFolder folder;
    const NString path = folder.Path("new/presets.xml");
    for (int process = 0; process < processes; ++process) {
        if (fork() != 0) continue;
        {
            std::vector<std::jthread> instances;
            for (int instance = 0; instance < threads; ++instance)
                instances.emplace_back([&] {
                    for (int change = 0; change < changes; ++change) NUpdateXMLFile(path, AddPreset);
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
