#include "presets/NBackgroundExchange.h"

static NBackgroundTask::Work MakeWork(NPresetExchange exchange, std::shared_ptr<int> newPresetCount) {
    return [=](const NBackgroundTask::Progress& progress) mutable {
        exchange.onWait = progress.check;
        exchange.onProgress = progress.setStep;
        *newPresetCount = NRunOnlinePresetExchange(exchange);
    };
}

NBackgroundExchange::NBackgroundExchange(const NPresetExchange& exchange)
    : task(MakeWork(exchange, newPresetCount_)) {}

int NBackgroundExchange::GetNewPresetCount() const {
    task.CheckSuccess();
    return *newPresetCount_;
}
