#include <dlfcn.h>
#include <gmock/gmock.h>
#include <thread>

#include "module/NLibraryHandle.h"
#include "tests/testplugin/TestPlugin.h"

static TestShared SharedBy(const NLibraryHandle& library) {
    return reinterpret_cast<decltype(&GetShared)>(library.FindExport("GetShared"))();
}

/** Runs in a process of its own, up to the end of that. */
static void ExpectCleanEnd(void (*host)(), const testing::Matcher<const std::string&>& output) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto runHost = [host] {
        host();
        std::exit(testing::Test::HasFailure());
    };
    EXPECT_EXIT(runHost(), testing::ExitedWithCode(0), output);
}

TEST(PluginLibrary, CanBeOpenedUsedAndClosedAgainAndAgain) {
    static TestInstance* abandoned[20];
    for (TestInstance*& place : abandoned) {
        std::atomic<int> threadCount = 0;
        std::thread([&] {
            const NLibraryHandle library(TEST_PLUGIN), sameLibrary(TEST_PLUGIN);
            const auto first = CreateInstanceOf(library, threadCount);
            auto second = CreateInstanceOf(sameLibrary, threadCount);
            EXPECT_EQ(first->Module(), second->Module());
            if (&place > &abandoned[10]) place = second.release();
        }).join();
        EXPECT_EQ(threadCount, 0);
        EXPECT_FALSE(dlopen(TEST_PLUGIN, RTLD_NOW | RTLD_NOLOAD));
    }
}

TEST(PluginLibrary, ServesManyThreadsAtOnce) {
    static std::mutex openingMutex;
    std::vector<std::thread> hosts;
    for (int host = 0; host < 8; ++host)
        hosts.emplace_back([] {
            for (int round = 0; round < 50; ++round) {
                std::atomic<int> threadCount = 0;
                std::unique_lock guard(openingMutex);
                NLibraryHandle library(TEST_PLUGIN);
                guard.unlock();
                EXPECT_TRUE(CreateInstanceOf(library, threadCount)->Module());
                guard.lock();
                library = {};
            }
        });
    for (std::thread& host : hosts) host.join();
    EXPECT_FALSE(dlopen(TEST_PLUGIN, RTLD_NOW | RTLD_NOLOAD));
}

/** A host whose own objects go after those of the library. */
static struct Host {
    ~Host() {
        if (threadCount != 0) std::_Exit(2);
    }

    void Open() {
        library = NLibraryHandle(TEST_PLUGIN);
        instance = CreateInstanceOf(library, threadCount);
    }

    std::atomic<int> threadCount = 0;
    NLibraryHandle library;
    std::unique_ptr<TestInstance> instance;
} host;

TEST(PluginLibrary, LeavesLivingInstancesTheirModuleWhenTheProcessEnds) {
    const auto isModuleGone = testing::HasSubstr("The module is gone.");
    ExpectCleanEnd(
        [] {
            host.Open();
            host.instance.reset();
        },
        isModuleGone);
    ExpectCleanEnd([] { host.Open(); }, isModuleGone);
    ExpectCleanEnd(
        [] {
            host.Open();
            static const auto* library = new NLibraryHandle(std::move(host.library));
            static const TestInstance* instance = host.instance.release();
            EXPECT_TRUE(library && instance);
        },
        testing::Not(isModuleGone));
}

TEST(PluginLibrary, SharesItsModuleWithASiblingThatMayGoFirst) {
    ExpectCleanEnd(
        [] {
            std::atomic<int> threadCount = 0;
            const NLibraryHandle plugin(TEST_PLUGIN);
            const auto instance = CreateInstanceOf(plugin, threadCount);
            {
                const NLibraryHandle sibling(TEST_SIBLING);
                const auto open = reinterpret_cast<decltype(&OpenSibling)>(sibling.FindExport("OpenSibling"));
                EXPECT_EQ(open(TEST_PLUGIN), instance->Module());
                EXPECT_EQ(SharedBy(plugin).lock, SharedBy(sibling).lock);
                EXPECT_EQ(SharedBy(plugin).memoryFunctions->allocate,
                          SharedBy(sibling).memoryFunctions->allocate);
            }
            EXPECT_EQ(CreateInstanceOf(plugin, threadCount)->Module(), instance->Module());
            SharedBy(plugin).memoryFunctions->free(SharedBy(plugin).memoryFunctions->allocate(100));
        },
        testing::_);
}
