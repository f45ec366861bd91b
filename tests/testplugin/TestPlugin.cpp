/*
 * A small plug-in library for tests of loading and unloading. Each instance holds the module and
 * runs a thread that keeps using it, and it posts events when it starts and when it goes. The
 * exported functions create instances, open a sibling library and show which lock and memory
 * functions are in use.
 */
#include "tests/testplugin/TestPlugin.h"

#include <cstdio>

#include "core/NLibraryLock.h"
#include "core/NThread.h"
#include "module/NLibraryHandle.h"
#include "streams/NEncoding.h"

namespace {

class Worker final : public NThread {
public:
    Worker(const NModule& module, std::atomic<int>& threadCount)
        : module_(module), threadCount_(threadCount) {}
    // The thread uses the members of this class, so it has to end before they go.
    ~Worker() override { Stop(); }

private:
    int Thread() override {
        // CreateInstanceOf waits for this count, so the thread is known to run when an instance is
        // handed out.
        ++threadCount_;
        while (!StopRequested()) NSleep(module_.DataFolderName().IsEmpty());
        --threadCount_;
        return 0;
    }

    const NModule& module_;
    std::atomic<int>& threadCount_;
};

class Instance final : public TestInstance, public NEventTarget {
public:
    explicit Instance(std::atomic<int>& threadCount) : worker_(*module_, threadCount) {
        worker_.OnThreadNotify.Connect<&Instance::OnNotify>(this);
        worker_.Start();
        Notify();
    }
    // Posts an event just before its receiver goes.
    ~Instance() override { Notify(); }

    NModule* Module() const override { return module_.get(); }

private:
    void Notify() { worker_.OnThreadNotify.Post(NLibraryEventProcessor(), {}); }
    void OnNotify() {}

    // Must stand before worker_: it is then made first, as the worker needs the module, and
    // released only after the thread has stopped.
    NModuleHold module_ = NEnsureModule();
    Worker worker_;
};

}  // namespace

struct TestModule final : NModule {
    // Goes to stderr, where a test can see that the module was really destroyed.
    ~TestModule() override { std::fputs("The module is gone.", stderr); }
};

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<TestModule>(); }

TestInstance* CreateInstance(std::atomic<int>& threadCount) { return new Instance(threadCount); }

NModule* OpenSibling(const char* path) {
    // Only the first call opens a library. Later calls return the same module, whatever their
    // path.
    static NLibraryHandle sibling(NFromUTF8(path));
    NEnsureModule()->DLLLoaded(sibling);
    return sibling.module;
}

TestShared GetShared() { return {&NLibraryLock(), &NMemoryFunctions()}; }
