#include <gtest/gtest.h>
#include <thread>
#include <vector>

#include "core/NTranslate.h"
#include "module/ModuleEntry.h"
#include "tests/Texts.h"

static std::atomic<int> moduleCount = 0;
static std::atomic<int> mostModules = 0;
static std::unique_ptr<NModule> (*createModule)();

struct CountedModule final : NModule {
    CountedModule() { mostModules = std::max<int>(mostModules, ++moduleCount); }
    ~CountedModule() override { --moduleCount; }

    void Initialize() override {
        NModule::Initialize();
        EXPECT_EQ(NEnsureModule().get(), this);
    }
};

std::unique_ptr<NModule> NCreateModuleInstance() {
    return createModule ? createModule() : std::make_unique<CountedModule>();
}

TEST(NEnsureModule, LeadsToOneModuleUntilTheLastHoldGoes) {
    for (int round = 0; round < 2; ++round) {
        NModuleHold first = NEnsureModule();
        const NModuleHold second = NEnsureModule();
        EXPECT_EQ(first, second);
        first.reset();
        EXPECT_EQ(moduleCount, 1);
    }
    EXPECT_EQ(moduleCount, 0);
}

TEST(NEnsureModule, GivesNothingWhenThereCannotBeAModule) {
    using Module = std::unique_ptr<NModule>;
    for (const auto fail :
         {+[]() -> Module { throw NException("Out of modules."); }, +[] { return Module(); }}) {
        createModule = fail;
        EXPECT_FALSE(NEnsureModule());
        createModule = nullptr;
        EXPECT_EQ(NEnsureModule()->DataFolderName(), "module-tests");
        EXPECT_EQ(moduleCount, 0);
    }
}

TEST(NEnsureModule, LeavesNoTranslatorBehind) {
    struct German : NTranslator {
        NString Translate(const NString&, const NString&) override { return "Ja"; }
    };
    NModuleHold hold = NEnsureModule();
    NInstallTranslator(std::make_unique<German>());
    EXPECT_EQ(NTranslate("Yes"), "Ja");
    hold.reset();
    EXPECT_EQ(NTranslate("Yes"), "Yes");
}

TEST(NEnsureModule, NeverMakesTwoModulesAtATime) {
    std::vector<std::thread> hosts;
    for (int host = 0; host < 8; ++host)
        hosts.emplace_back([] {
            for (int instance = 0; instance < 500; ++instance)
                EXPECT_EQ(NEnsureModule()->DataFolderName(), "module-tests");
        });
    for (std::thread& host : hosts) host.join();
    EXPECT_EQ(mostModules, 1);
    EXPECT_EQ(moduleCount, 0);
}
