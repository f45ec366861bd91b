#pragma once

#include "core/NBackgroundTask.h"
#include "presets/NPresetManager.h"

/** Exchanges presets with other users while the GUI goes on. */
class NBackgroundExchange {
    const std::shared_ptr<int> newPresetCount_ = std::make_shared<int>(0);  // before the task, which sets it

public:
    /** With the service on a page. */
    NBackgroundExchange(const NPresetManager& presets, const NString& page);

    const NBackgroundTask task;

    /** After its end. Throws when the exchange has failed. */
    int GetNewPresetCount() const;
};
