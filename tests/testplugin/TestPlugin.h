#pragma once

#include <atomic>
#include <thread>

#include "module/ModuleEntry.h"
#include "module/NLibraryHandle.h"

/** An instance of the plug-in, with a thread of its own. */
struct TestInstance {
    virtual ~TestInstance() = default;
    virtual NModule* Module() const = 0;
};

/** What modules that know each other have in common. */
struct TestShared {
    NSynchronizer* lock;
    NLibraryMemoryFunctions* memoryFunctions;
};

extern "C" {
/** Counts the threads that are at work. */
[[gnu::visibility("default")]] TestInstance* CreateInstance(std::atomic<int>& threadCount);

/** Opens another library until this one goes, and returns its module. */
[[gnu::visibility("default")]] NModule* OpenSibling(const char* path);
[[gnu::visibility("default")]] TestShared GetShared();
}

/** As a host does it. Returns when the thread is at work. */
inline std::unique_ptr<TestInstance> CreateInstanceOf(const NLibraryHandle& library,
                                                      std::atomic<int>& threadCount) {
    const auto create = reinterpret_cast<decltype(&CreateInstance)>(library.FindExport("CreateInstance"));
    std::unique_ptr<TestInstance> instance(create(threadCount));
    while (threadCount == 0) std::this_thread::yield();
    return instance;
}
