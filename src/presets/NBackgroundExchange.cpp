#include "presets/NBackgroundExchange.h"

#include "core/NException.h"
#include "core/NThread.h"

class NBackgroundExchange::Task final : public NThread {
public:
    explicit Task(std::shared_ptr<State> state) : state_(std::move(state)) {}
    ~Task() override { Stop(); }

private:
    int Thread() override {
        state_->Run();
        return 0;
    }

    std::shared_ptr<State> state_;
};

NBackgroundExchange::NBackgroundExchange(NPresetExchange exchange)
    : state_(std::make_shared<State>(std::move(exchange))) {
    NStartLooseThread(std::make_unique<Task>(state_));
}

void NBackgroundExchange::State::Run() {
    exchange.onProgress = [this](int newStep) {
        if (isCancelled) throw NException("Nobody waits for the exchange any more.");
        step = newStep;
    };
    try {
        newPresetCount = NRunOnlinePresetExchange(exchange);
    } catch (const NException& exception) {
        problem = exception.Message();
    }
    step = stepCount;
    onEnd.Post({});
}

int NBackgroundExchange::GetNewPresetCount() const {
    if (!state_->problem.IsEmpty()) throw NException(state_->problem);
    return state_->newPresetCount;
}
