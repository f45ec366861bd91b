#include <gtest/gtest.h>

#include "module/ModuleEntry.h"
#include "module/NHelpText.h"
#include "module/NModule.h"
#include "resources/embedded/NEmbeddedPackage.h"
#include "streams/NFile.h"
#include "tests/Texts.h"
#include "tests/streams/TemporaryFolder.h"
#include "tests/testplugin/TestPlugin.h"

TEST(NModule, KeepsItsFilesInTheUsersData) {
    const TemporaryFolder data;
    setenv("XDG_DATA_HOME", (data / "").c_str(), 1);
    const NModuleHold module = NEnsureModule();

    EXPECT_EQ(GetGlobalConfigurationPath(), data.Path("Tarvik/module-tests/GlobalConfiguration.xml"));
    EXPECT_TRUE(NFile::DirectoryExists(data.Path("Tarvik/module-tests")));
    EXPECT_EQ(NModule::LoadDocumentation("Missing"), "");
    EXPECT_TRUE(NModule::LoadDocumentation("FPresets").StartsWith("<name>Presets button</name>"));
    EXPECT_EQ(NHelpText("NBrevane", "Knee"),
              "<name>Knee</name> defines how gradually the compression sets "
              "in around the threshold. At 0%, it sets in all at once.");
    EXPECT_TRUE(NHelpText("NBrevane").EndsWith("always seems better at first."));
    EXPECT_EQ(NHelpText("NBrevane", "Missing"), "");

    NFile::CreatePath(NFile::CombinePath(NModule::GetGlobalDataPath(), "Doc"));
    data.Write("Tarvik/Data/Doc/FPresets.txt", "Wählt ein Preset.");
    EXPECT_EQ(NModule::LoadDocumentation("FPresets"), u"Wählt ein Preset.");

    data.Write("file", "");
    setenv("XDG_DATA_HOME", (data / "file").c_str(), 1);
    EXPECT_EQ(NModule::GetDataPath("Presets"), data.Path("file/Tarvik/Presets"));
}

TEST(NModule, TakesItsNameAndResourcesFromWhereItsLibraryLies) {
    const TemporaryFolder folder;
    std::filesystem::copy_file(TEST_PLUGIN, folder / "Other.so");
    const auto countResources = [&] {
        std::atomic<int> threadCount = 0;
        const NLibraryHandle library(folder.Path("Other.so"));
        const auto instance = CreateInstanceOf(library, threadCount);
        EXPECT_EQ(instance->Module()->Path(), folder.Path("Other.so"));
        EXPECT_EQ(instance->Module()->DataFolderName(), "Other");
        return instance->Module()->Resources().definition.subItems.size();
    };
    EXPECT_EQ(countResources(), 0);
    folder.Write("Other.nrf", "no package");
    EXPECT_EQ(countResources(), 0);
    folder.Write("Other.nrf", NCharactersOf(NEmbeddedPackage()));
    EXPECT_EQ(countResources(), 1);
}

TEST(NModule, KnowsItsFileWhenTheHostMovesToAnotherFolder) {
    const TemporaryFolder folder;
    std::filesystem::copy_file(TEST_PLUGIN, folder / "Relative.so");
    const auto before = std::filesystem::current_path();
    std::filesystem::current_path(folder / "");
    const NLibraryHandle library("./Relative.so");
    std::filesystem::current_path(before);
    std::atomic<int> threadCount = 0;
    EXPECT_EQ(CreateInstanceOf(library, threadCount)->Module()->Path(), folder.Path("Relative.so"));
}

struct Registrar final : NModule {
    Registrar() {
        services_.Add(
            {"Add", [](NModule&, NHostCallParams& params) { return params[0].value + params[1].value; }});
    }
    void RegisterAllPlugins(const NString& text) override { registered = text; }

    NString registered = "nothing";
};

TEST(NModule, OffersServicesByName) {
    Registrar module;
    NHostCallParams numbers{{{2}, {3}}};
    EXPECT_EQ(module.CallService("Add", numbers), 5);
    EXPECT_EQ(module.CallService("add", numbers), -1);

    NHostCallParams text{{{reinterpret_cast<std::intptr_t>("Dynamics")}}};
    EXPECT_EQ(module.CallService("nregisterallplugins", text), 0);
    EXPECT_EQ(module.registered, "Dynamics");
    NHostCallParams nothing;
    EXPECT_EQ(module.CallService("NRegisterAllPlugins", nothing), 0);
    EXPECT_EQ(module.registered, "");
}

TEST(NLibraryHandle, SaysWhatIsMissing) {
    NHostCallParams params;
    EXPECT_EQ(MessageOf([&] { NLibraryHandle("/nowhere.so").CallService("Add", params); }),
              "Dynamic link library has not been loaded.");
    EXPECT_EQ(MessageOf([&] { NLibraryHandle(TEST_PLUGIN).CallService("Add", params); }),
              "The library does not support Tarvik service access.");
}

TEST(NMemoryFunctions, RefuseWhatTheyCannotDo) {
    const NLibraryMemoryFunctions& memory = NMemoryFunctions();
    void* block = memory.reallocate(memory.reallocate(nullptr, 16), 1 << 20);
    EXPECT_FALSE(memory.reallocate(block, 0));
    EXPECT_FALSE(memory.reallocate(nullptr, 0));
    EXPECT_EQ(MessageOf([&] { memory.free(nullptr); }), "NULL cannot be released.");
}
