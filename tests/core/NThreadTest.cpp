#include <dlfcn.h>
#include <gtest/gtest.h>
#include <list>
#include <sys/resource.h>
#include <thread>

#include "core/NThread.h"
#include "tests/Texts.h"

/** Runs whatever a test wants. */
class Worker final : public NThread {
public:
    explicit Worker(std::function<int(Worker&)> body) : body_(std::move(body)) {}
    ~Worker() override { Stop(); }

    using NThread::Sleep;
    using NThread::staysAwake;
    using NThread::StopRequested;

private:
    int Thread() override { return body_(*this); }

    std::function<int(Worker&)> body_;
};

TEST(NThread, SleepsUntilItIsStoppedAndCanStartAgain) {
    std::atomic<int> runs = 0;
    Worker worker([&](Worker& self) {
        ++runs;
        while (!self.StopRequested()) self.Sleep(60'000);
        return 7;
    });
    EXPECT_TRUE(worker.WaitFor());
    for (int run = 1; run <= 2; ++run) {
        worker.Start();
        worker.Start();
        while (runs < run) NSleep(1);
        EXPECT_FALSE(worker.WaitFor(1));
        worker.Stop();
        EXPECT_EQ(runs, run);
        EXPECT_EQ(worker.ExitCode(), 7);
    }
}

TEST(NThread, GoesOnWhenItIsStartedWhileItEnds) {
    NSemaphore isWorking;
    Worker worker([&](Worker& self) {
        for (; !self.StopRequested(); self.Sleep(60'000)) {
            isWorking.Release();
            NSleep(10);
        }
        return 0;
    });
    worker.Start();
    isWorking.Acquire();
    worker.RequestStop();
    worker.Start();
    EXPECT_FALSE(worker.WaitFor(50));
}

TEST(NThread, MakesNobodyWaitAsLongAsOthersDo) {
    std::atomic<int> runs = 0;
    Worker worker([&](Worker& self) {
        self.Sleep(300);
        return ++runs;
    });
    worker.Start();
    const std::jthread waiting([&] { worker.WaitFor(); });
    NSleep(20);
    EXPECT_FALSE(worker.WaitFor(5));
    worker.Start();
    EXPECT_EQ(runs, 0);
}

TEST(NThread, ContainsWhatItsBodyThrowsAndTellsOfItsEnd) {
    struct Owner : NEventTarget {
        void OnEnd(const NOnThreadNotifyParams& params) { ended = params.thread; }
        NThread* ended = nullptr;
    } owner;
    NEventProcessor processor;
    Worker worker([](Worker&) -> int { throw NException("Out of work."); });
    worker.OnThreadNotify.Connect<&Owner::OnEnd>(&owner);
    worker.completionProcessor = &processor;

    worker.Start();
    worker.WaitFor();
    EXPECT_EQ(worker.ExitCode(), NThread::noExitCode);
    processor.ProcessQueue();
    EXPECT_EQ(owner.ended, &worker);
}

TEST(NThread, StaysAwakeWhenToldToUntilItStartsAgain) {
    Worker worker([](Worker& self) {
        self.staysAwake = true;
        for (int sleep = 0; sleep < 3; ++sleep) self.Sleep(60'000);
        return 0;
    });
    worker.Start();
    worker.Wake();
    EXPECT_TRUE(worker.WaitFor());
    worker.Start();
    EXPECT_FALSE(worker.WaitFor(5));
}

TEST(NThread, RunsAtItsPriorityOrNotAtAll) {
    constexpr int notRun = -100;
    std::atomic<int> niceness = notRun;
    Worker worker([&](Worker&) { return niceness = getpriority(PRIO_PROCESS, 0); });
    const int own = getpriority(PRIO_PROCESS, 0);
    worker.Start(NThread::Priority::Low);
    worker.WaitFor();
    EXPECT_EQ(niceness, std::min(own + 5, 19));

    niceness = notRun;
    const NString refusal = MessageOf([&] { worker.Start(NThread::Priority::High); });
    worker.WaitFor();
    EXPECT_EQ(niceness, refusal == "Could not set thread priority." ? notRun : std::max(own - 5, -20));
}

TEST(NThread, EndsWhenItsLibraryIsClosed) {
    for (int opened = 0; opened < 20; ++opened) {
        std::atomic<int> ticks = 0;
        void* module = dlopen(TICKING_MODULE, RTLD_LAZY | RTLD_LOCAL);
        ASSERT_TRUE(module) << dlerror();
        const auto start = reinterpret_cast<void (*)(std::atomic<int>&)>(dlsym(module, "StartTicking"));
        start(ticks);
        if (opened % 2 == 0) NSleep(1);
        EXPECT_EQ(dlclose(module), 0);
        EXPECT_FALSE(dlopen(TICKING_MODULE, RTLD_LAZY | RTLD_NOLOAD));
    }
}

static int SleepUntilStopped(Worker& self) {
    while (!self.StopRequested()) self.Sleep(60'000);
    return 0;
}

TEST(NThread, StopsWithAllOthersAndIsNotMissedByAForkedProcess) {
    std::list<Worker> workers;
    for (int count = 0; count < 2; ++count) workers.emplace_back(SleepUntilStopped).Start();
    EXPECT_FALSE(workers.back().WaitFor(5));
    const auto endFork = [&] {
        NThread::EndAll();
        int exitCode = 0;
        Worker late([&](Worker&) { return exitCode = 1; });
        late.Start();
        late.WaitFor();
        workers.clear();
        std::_Exit(exitCode);
    };
    EXPECT_EXIT(endFork(), testing::ExitedWithCode(0), "");

    NThread::StopAll();
    for (const Worker& worker : workers) EXPECT_EQ(worker.ExitCode(), 0);
}

TEST(NThread, StopsWhileOthersWaitForItsEnd) {
    Worker worker(SleepUntilStopped);
    worker.Start();
    std::thread waiting([&] { EXPECT_TRUE(worker.WaitFor()); });
    NSleep(5);
    worker.Stop();
    waiting.join();
}

TEST(NThread, MayBeDeletedWhileAllAreStopped) {
    for (int round = 0; round < 100; ++round) {
        std::list<Worker> workers;
        for (int count = 0; count < 4; ++count) workers.emplace_back(SleepUntilStopped).Start();
        std::thread owner([&] { workers.clear(); });
        NThread::StopAll();
        owner.join();
    }
}
