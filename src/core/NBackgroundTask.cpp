#include "core/NBackgroundTask.h"

#include <atomic>

#include "core/NException.h"
#include "core/NThread.h"
#include "core/NTranslate.h"

/** What the thread keeps until it ends. */
struct NBackgroundTask::State {
    const Work work;
    std::atomic<bool> isWanted = true;
    std::atomic<int> step = 0;
    std::atomic<bool> hasEnded = false;
    NString problem = NTranslate("The task could not be completed.");
    NEvent<NOnNotifyParams> onProgress = {};
};

class NBackgroundTask::Worker final : public NThread {
public:
    explicit Worker(std::shared_ptr<State> state) : state_(std::move(state)) {}
    ~Worker() override { Stop(); }

private:
    int Thread() override {
        NGuard([this] { Work(); });
        state_->hasEnded = true;
        state_->onProgress.Post({});
        return 0;
    }

    void Work() {
        try {
            state_->work({.check = [this] { Check(); }, .setStep = [this](int step) { SetStep(step); }});
            state_->problem = {};
        } catch (const NException& exception) {
            state_->problem = exception.Message();
        }
    }

    void Check() const {
        if (StopRequested() || !state_->isWanted) throw NException("Nobody waits for the task any more.");
    }

    void SetStep(int step) {
        Check();
        state_->step = step;
        state_->onProgress.Post({});
    }

    const std::shared_ptr<State> state_;
};

NBackgroundTask::NBackgroundTask(Work work) : state_(std::make_shared<State>(std::move(work))) {
    NStartLooseThread(std::make_unique<Worker>(state_));
}

NBackgroundTask::~NBackgroundTask() { state_->isWanted = false; }

int NBackgroundTask::GetStep() const { return state_->step; }

bool NBackgroundTask::HasEnded() const { return state_->hasEnded; }

void NBackgroundTask::CheckSuccess() const {
    if (!state_->problem.IsEmpty()) throw NException(state_->problem);
}

NEvent<NOnNotifyParams>& NBackgroundTask::OnProgress() const { return state_->onProgress; }
