#include "gui/dialogs/NAwaitTask.h"

#include "core/NBackgroundTask.h"
#include "gui/dialogs/NProgressWindow.h"

namespace {

class NTaskWindow final : public NProgressWindow {
public:
    NTaskWindow(NControl& owner, const NBackgroundTask& task, std::vector<NString> steps, int stepCount)
        : NProgressWindow(&owner), task_(task), steps_(std::move(steps)) {
        SetStep(steps_[0], 0, stepCount);
        task_.OnProgress().Connect<&NTaskWindow::ShowProgress>(this);
    }

    void Await() {
        if (!task_.HasEnded()) ShowModal();
        if (!task_.HasEnded()) ThrowCancelled();
        task_.CheckSuccess();
    }

private:
    void ShowProgress() {
        if (GetModalResult() != NModalValue::None) return;  // it is about to close
        if (task_.HasEnded()) return CancelWindow();        // with the question whether to cancel the task
        const int step = task_.GetStep();
        SetInfoText(steps_[std::min<std::size_t>(step, steps_.size() - 1)]);
        SetProgress(step);
    }
    void KeepWindowsAlive() override {}  // they are, while it is modal

    const NBackgroundTask& task_;
    const std::vector<NString> steps_;
};

}  // namespace

void NAwaitTask(NControl& owner, const NBackgroundTask& task, std::vector<NString> steps, int stepCount) {
    NTaskWindow(owner, task, std::move(steps), stepCount).Await();
}
