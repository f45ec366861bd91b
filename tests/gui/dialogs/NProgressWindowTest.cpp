#include "core/NBackgroundTask.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NProgressBar.h"
#include "gui/dialogs/NAwaitTask.h"
#include "gui/dialogs/NProgressWindow.h"
#include "tests/gui/dialogs/DialogTest.h"

class NProgressWindowTest : public DialogTest {
protected:
    static double GetPosition(const NWindow& progress, int row) {
        for (const NControl* const child : progress.GetChildren())
            if (child->GetName() == "progress" && row-- == 0)
                return static_cast<const NProgressBar*>(child)->GetNormalized();
        return -1;
    }
};

TEST_F(NProgressWindowTest, AddsUpNestedSteps) {
    NProgressWindow progress(&window, "Batch", true, 2);
    progress.SetStep("Files", 0, 4);
    progress.SetStep("Blocks", 10, 20, 1);
    progress.SetProgress(2);
    progress.SetProgress(15, 1);
    EXPECT_DOUBLE_EQ(GetPosition(progress, 0), 2.5 / 4);
    EXPECT_DOUBLE_EQ(GetPosition(progress, 1), 0.5);
    progress.AddProgress(1);
    EXPECT_DOUBLE_EQ(GetPosition(progress, 0), 3.0 / 4);
    EXPECT_DOUBLE_EQ(GetPosition(progress, 1), 0);
    progress.AddProgress(100);
    EXPECT_DOUBLE_EQ(GetPosition(progress, 0), 1);
}

TEST_F(NProgressWindowTest, TellsTheTimeThatIsLeft) {
    NProgressWindow progress(&window);
    const auto getTimes = [&] { return Find<NControlContent>(progress, "Statistics").GetText(); };
    progress.SetStep("Analysis", 0, 4);
    progress.Show();
    Wait(1000);
    EXPECT_EQ(getTimes(), "Elapsed: 0 min, 1 sec\nEstimated: \nRemaining: ");
    screen.Advance(29000);
    progress.SetProgress(1);
    EXPECT_EQ(getTimes(), "Elapsed: 0 min, 30 sec\nEstimated: 2 min, 0 sec\nRemaining: 1 min, 30 sec");
}

TEST_F(NProgressWindowTest, EndsTheTaskWhenTheUserCancels) {
    int stepCount = 0;
    NString end;
    Start([&] {
        NProgressWindow progress(&window);
        progress.SetStep("Endless", 0, 1e9);
        progress.Show();
        try {
            for (;; ++stepCount) {
                if (stepCount == 3) Find(progress, "cancel").OnClick.Post({});
                screen.Advance(100);
                progress.AddProgress(1);
            }
        } catch (const NException& exception) {
            end = exception.Message();
        }
    });
    EXPECT_TRUE(IsRunning());
    TypeKey(NKey::Tab);
    TypeKey(NKey::Enter);
    EXPECT_EQ(end, "Processing has been cancelled.");
    EXPECT_EQ(stepCount, 4);
}

TEST_F(NProgressWindowTest, AsksNoLongerWhenTheTaskHasEnded) {
    std::atomic<bool> mayEnd = false;
    const NBackgroundTask task([&](const auto&) {
        while (!mayEnd) NSleep(1);
    });
    Start([&] { NAwaitTask(window, task, {"Analysis"}); });
    ClickOn("cancel");
    EXPECT_EQ(AwaitMessage(), "Are you sure you want to cancel the operation?");
    mayEnd = true;
    for (int wait = 0; wait < 2000 && IsRunning(); ++wait) {
        NSleep(1);
        Pump();
    }
    EXPECT_FALSE(IsRunning());
}
