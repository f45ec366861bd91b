#include <csignal>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/NDateTime.h"
#include "presets/NPresetFolder.h"
#include "presets/NPresetItems.h"
#include "tests/Texts.h"
#include "tests/presets/TestPresets.h"

/** The names of presets and folders, like "A Drums( B )". */
static std::string Outline(const NXMLItem& folder) {
    std::string outline;
    for (const NXMLItem& item : folder.subItems) {
        if (!outline.empty()) outline += ' ';
        outline += NToUTF8(item.GetAttribute("name"));
        if (item.IsNamed("Directory")) outline += '(' + Outline(item) + ')';
    }
    return outline;
}

/** What a new instance finds. */
static std::string OutlineOfFile() { return Outline(TestInstance().library.Presets()); }

TEST(NPresetLibrary, KeepsPresetsInFolders) {
    const TestHome home;
    TestInstance instance;
    NPresetLibrary& library = instance.library;
    instance.Add(library.Presets(), "A", 1);
    const NXMLItem& drums = library.AddFolder(library.Presets(), "Drums");
    instance.Add(library.AddFolder(drums, "Loud"), " B\t& ", 2);
    EXPECT_EQ(OutlineOfFile(), "A Drums(Loud( B\t& ))");
    EXPECT_EQ(instance.lastPreset.Get().number, 1);

    instance.value = 3;
    const NXMLItem* replaced = library.ReplacePreset(*library.GetCurrentPreset());
    ASSERT_TRUE(replaced);
    instance.value = 0;
    library.LoadPreset(*replaced);
    EXPECT_EQ(instance.value, 3);

    library.RenameFolder(instance.Folder(), "Bass");
    const NXMLItem* parent = library.Delete(*library.GetCurrentPreset());
    ASSERT_TRUE(parent);
    EXPECT_EQ(parent->GetAttribute("Name"), "Loud");
    EXPECT_EQ(OutlineOfFile(), "A Bass(Loud())");
    EXPECT_EQ(library.Delete(instance.Folder()), &library.Presets());
    EXPECT_EQ(OutlineOfFile(), "A");
    EXPECT_FALSE(library.Delete(library.Presets())) << "the topmost folder stays";
    EXPECT_EQ(OutlineOfFile(), "A");
}

TEST(NPresetLibrary, LosesNothingThatOthersDoMeanwhile) {
    const TestHome home(R"(<presets><Directory Name="X"><preset name="A" value="1"/></Directory>
        <Directory Name="X"><preset name="B" value="2"/></Directory></presets>)");
    TestInstance mine, theirs;

    theirs.Add(theirs.Folder(1), "C", 3);
    EXPECT_FALSE(mine.library.Delete(mine.Folder(1))) << "it holds a preset that the user has not seen";
    EXPECT_EQ(Outline(mine.library.Presets()), "X(A) X(B C)");

    theirs.value = 4;
    theirs.library.ReplacePreset(*NListPresets(theirs.library.Presets())[2]);
    EXPECT_FALSE(mine.library.ReplacePreset(*NListPresets(mine.library.Presets())[2]));
    theirs.library.ReplaceContents(theirs.Folder(), NXMLItem());

    theirs.library.Delete(theirs.Folder(1));
    mine.Add(mine.Folder(1), "D", 5);
    EXPECT_EQ(OutlineOfFile(), "X() D") << "the preset goes where the folder was";
}

TEST(NPresetLibrary, LeavesADamagedFileAsItIs) {
    const std::string damaged = R"(<presets><preset name="A" value="1"/><preset name="B)";
    const TestHome home(damaged);
    TestInstance instance;
    EXPECT_EQ(Outline(instance.library.Presets()), "A");
    EXPECT_NE(instance.library.Problem(), "");
    EXPECT_THROW(instance.Add(instance.library.Presets(), "C", 3), NException);
    EXPECT_EQ(home.Read(TestHome::file), damaged);
    EXPECT_TRUE(instance.presets.LoadPresetByOffset(1));
    EXPECT_EQ(instance.value, 1);
}

TEST(NPresetLibrary, KeepsWhatItShowsWhenTheDiskIsGone) {
    const TestHome home;
    std::filesystem::create_directory(home / "disk");
    home.Write("disk/presets.xml", R"(<presets><preset name="A" value="1"/></presets>)");
    std::filesystem::create_symlink("../disk/presets.xml", home / TestHome::file);
    TestInstance instance;
    std::filesystem::rename(home / "disk", home / "elsewhere");
    instance.library.Refresh();
    EXPECT_NE(instance.library.Problem(), "");
    instance.library.LoadPreset(instance.library.Presets().subItems.front());
    EXPECT_EQ(instance.value, 1);
    instance.library.ExportFolder(instance.library.Presets(), home.Path("A.npresets"));
    EXPECT_EQ(Outline(instance.library.ImportFolder(home.Path("A.npresets"))), "A");
    std::filesystem::rename(home / "elsewhere", home / "disk");
    instance.library.Refresh();
    EXPECT_EQ(instance.library.Problem(), "");
}

TEST(NPresetLibrary, IsAsBeforeWhenTheDiskIsFull) {
    const TestHome home(R"(<presets><preset name="A" value="1"/></presets>)");
    const std::string before = home.Read(TestHome::file);
    TestInstance instance;
    const NXMLItem& preset = instance.library.Presets().subItems.front();

    std::signal(SIGXFSZ, SIG_IGN);
    rlimit unlimited;
    getrlimit(RLIMIT_FSIZE, &unlimited);
    const rlimit full{.rlim_cur = 100, .rlim_max = unlimited.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_THROW(instance.Add(instance.library.Presets(), "B", 2), NException);
    setrlimit(RLIMIT_FSIZE, &unlimited);

    EXPECT_EQ(home.Read(TestHome::file), before);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(home / "Tarvik"), {}), 1);
    EXPECT_EQ(&preset, &instance.library.Presets().subItems.front());
    instance.Add(instance.library.Presets(), "B", 2);
    EXPECT_EQ(OutlineOfFile(), "A B");
}

/** Kills two hosts while they add presets, some time after the first one. Returns how many were saved. */
static std::size_t KillSavingHosts(int delayUs) {
    int saved[2];
    if (pipe(saved) != 0) return 0;
    pid_t hosts[2];
    for (pid_t& host : hosts) {
        host = fork();
        if (host != 0) continue;
        for (TestInstance instance;;) {
            instance.Add(instance.library.Presets(), "A", 1);
            std::ignore = write(saved[1], "A", 1);
        }
    }
    close(saved[1]);
    std::size_t savedCount = 0;
    char preset;
    if (read(saved[0], &preset, 1) == 1) ++savedCount;
    usleep(delayUs);
    for (const pid_t host : hosts) {
        kill(host, SIGKILL);
        waitpid(host, nullptr, 0);
    }
    while (read(saved[0], &preset, 1) == 1) ++savedCount;
    close(saved[0]);
    return savedCount;
}

TEST(NPresetLibrary, KeepsWhatWasSavedWhenHostsAreKilled) {
    const TestHome home;
    std::size_t savedCount = 0;
    for (int round = 0; round < 20; ++round) savedCount += KillSavingHosts(round * 500);
    const TestInstance instance;
    EXPECT_EQ(instance.library.Problem(), "");
    EXPECT_GE(savedCount, 20);
    EXPECT_GE(instance.library.Presets().subItems.size(), savedCount);
}

TEST(NPresetLibrary, HandsFoldersToOthers) {
    const TestHome home(
        R"(<presets><Directory Name="X"><preset name="A" value="1"/><Directory Name="Y"/></Directory>
        <Directory Name="Z"><preset name="B" value="2"/></Directory></presets>)");
    TestInstance instance;
    const NString path = home.Path("X.npresets");
    instance.library.ExportFolder(instance.Folder(), path);
    instance.library.ReplaceContents(instance.Folder(1), instance.library.ImportFolder(path));
    EXPECT_EQ(OutlineOfFile(), "X(A Y()) Z(A Y())");

    for (const char* other :
         {"", "rubbish", "<svg width='3'/>", "<svg><g/></svg>", "<presets><preset name='A'/>",
          "<ncolorpresets><preset name='A'/></ncolorpresets>", "<ncolorpresets/>",
          "<Directory Name='Colours'><Directory Name='Red'><preset/></Directory></Directory>",
          "<Directory Name='X' Kind='Other'><preset name='A'/></Directory>"}) {
        home.Write("X.npresets", other);
        EXPECT_THROW(instance.library.ImportFolder(path), NException) << other;
    }
    for (const char* empty : {"<Directory Name='X'/>", "<Testpresets/>"}) {
        home.Write("X.npresets", empty);
        EXPECT_TRUE(instance.library.ImportFolder(path).subItems.empty()) << empty;
    }
    EXPECT_THROW(instance.library.ImportFolder(home.Path("missing")), NException);
}

TEST(NPresetLibrary, ExportsWhatOthersHaveAdded) {
    const TestHome home(R"(<presets><Directory Name="X"><preset name="A" value="1"/></Directory></presets>)");
    TestInstance mine, theirs;
    theirs.Add(theirs.Folder(), "B", 2);
    const NString path = home.Path("X.npresets");
    mine.library.ExportFolder(mine.Folder(), path);
    EXPECT_EQ(Outline(mine.library.ImportFolder(path)), "A B");
}

TEST(NPresetLibrary, SendsNoPresetsOfOthersAsTheUsersOwn) {
    const TestHome home(R"(<presets><preset name="Received" value="1" ExchangeIndex="7"/>
        <preset name="Sent" value="1" ExchangeIndex="0"/><preset name="New" value="1"/></presets>)");
    TestInstance instance;
    const auto indices = [&](const NXMLItem* (NPresetLibrary::*replace)(const NXMLItem&)) {
        std::string list;
        for (int number = 0; number < 3; ++number) {
            const NXMLItem* replaced =
                (instance.library.*replace)(*NListPresets(instance.library.Presets())[number]);
            list += NToUTF8(replaced->GetAttribute("ExchangeIndex", "none")) + ' ';
        }
        return list;
    };
    const NString path = home.Path("X.npresets");
    instance.library.ExportFolder(instance.library.Presets(), path);
    const NXMLItem imported = instance.library.ImportFolder(path);
    EXPECT_EQ(imported.subItems.back().GetAttribute("ExchangeIndex"), "0") << "another user may have made it";

    EXPECT_EQ(indices(&NPresetLibrary::AdjustPreset), "7 0 none ");
    EXPECT_EQ(indices(&NPresetLibrary::ReplacePreset), "7 none none ") << "the user has made them anew";
}

TEST(NPresetLibrary, ChangesPresetsThatWereSentMeanwhile) {
    const TestHome home;
    TestInstance instance;
    instance.library.AddFolder(instance.library.Presets(), "X");
    instance.Add(instance.Folder(), "A", 1);
    const auto markAsSent = [&] {
        instance.presets.File().Update([](NXMLItem& presets) {
            presets.subItems.front().subItems.front().SetAttribute(NExchangeIndex, 0);
        });
    };
    markAsSent();
    const NXMLItem* const adjusted = instance.library.AdjustPreset(instance.Folder().subItems.front());
    ASSERT_TRUE(adjusted);
    EXPECT_EQ(adjusted->GetAttribute(NExchangeIndex), "0") << "it would be sent again";
    EXPECT_TRUE(instance.library.ReplacePreset(*adjusted));
    markAsSent();
    EXPECT_TRUE(instance.library.Delete(instance.Folder()));
}

TEST(NPresetLibrary, ExchangesPresetsOnceAWeek) {
    const auto daysAgo = [](int days) {
        NDateTime time = NDateTime::LocalTime();
        time.DayNumberToDate(time.DateToDayNumber() - days);
        return NToUTF8(time.ToString());
    };
    const std::pair<std::string, bool> cases[] = {{daysAgo(0), false},
                                                  {daysAgo(6), false},
                                                  {daysAgo(8), true},
                                                  {daysAgo(-30), true},
                                                  {"rubbish", true}};
    for (const auto& [last, isDue] : cases) {
        const TestHome home("<presets LastOnlineExchange=\"" + last + "\"/>");
        EXPECT_EQ(TestInstance().library.IsExchangeDue(), isDue) << last;
    }
}

TEST(NPresetFolder, ShowsTheFoldersOfADocument) {
    const TestHome home(R"(<presets><preset name="A"/><Directory Name="X"><Directory Name="Y"/></Directory>
        <Directory/></presets>)");
    const TestInstance instance;
    NPresetFolder root(instance.library.Presets());
    EXPECT_EQ(root.GetText(), "Default");
    EXPECT_EQ(root.GetChildren().Count(), 2);
    const NXMLItem& inside = instance.Folder().subItems.front();
    ASSERT_TRUE(root.Find(inside));
    EXPECT_EQ(root.Find(inside)->GetText(), "Y");
    EXPECT_EQ(root.Find(inside)->GetParent(), root.Find(instance.Folder()));
    EXPECT_EQ(root.Find(instance.library.Presets().subItems.front()), &root);
    EXPECT_FALSE(root.Find(NXMLItem()));
}
