#include "presets/NBackgroundExchange.h"

#include "presets/NPresetExchange.h"

static NBackgroundTask::Work MakeWork(NPresetExchange exchange, std::shared_ptr<int> newPresetCount) {
    return [=](const NBackgroundTask::Progress& progress) mutable {
        exchange.onWait = progress.check;
        exchange.onProgress = progress.setStep;
        *newPresetCount = NRunOnlinePresetExchange(exchange);
    };
}

NBackgroundExchange::NBackgroundExchange(const NPresetManager& presets, const NString& page)
    : task(MakeWork({.page = page,
                     .kind = presets.Kind(),
                     .file = presets.File().Path(),
                     .beginning = presets.File().Beginning()},
                    newPresetCount_)) {}

int NBackgroundExchange::GetNewPresetCount() const {
    task.CheckSuccess();
    return *newPresetCount_;
}
