#include <gtest/gtest.h>

#include "core/NBackgroundTask.h"
#include "core/NException.h"
#include "core/NThread.h"
#include "tests/Texts.h"

using Progress = NBackgroundTask::Progress;

static NString AwaitEnd(const NBackgroundTask& task) {
    while (!task.HasEnded()) NSleep(1);
    return MessageOf([&] { task.CheckSuccess(); });
}

TEST(NBackgroundTask, EndsWithSuccessOrAProblem) {
    EXPECT_EQ(AwaitEnd(NBackgroundTask([](const Progress&) {})), "(nothing was thrown)");
    EXPECT_EQ(AwaitEnd(NBackgroundTask([](const Progress&) { throw NException("No answer."); })),
              "No answer.");
    EXPECT_EQ(AwaitEnd(NBackgroundTask([](const Progress&) { throw std::bad_alloc(); })),
              "The task could not be completed.");
}

TEST(NBackgroundTask, EndsWhenNobodyWantsItAnyMore) {
    for (const bool isDestroyed : {true, false}) {
        const auto hasEnded = std::make_shared<std::atomic<bool>>(false);
        auto task = std::make_unique<NBackgroundTask>([hasEnded](const Progress& progress) {
            NGuard([&] {
                for (;; NSleep(1)) progress.setStep(1);
            });
            *hasEnded = true;
        });
        while (task->GetStep() == 0) NSleep(1);
        isDestroyed ? task.reset() : NThread::StopAll();
        while (!*hasEnded) NSleep(1);
    }
}
