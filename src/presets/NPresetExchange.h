#pragma once

#include <functional>

#include "xml/NXMLItem.h"

/**
 * Exchanges presets with other users: adds those that are new on the service to a presets file, and sends the
 * service those that the user has made since.
 */
struct NPresetExchange {
    NString page;  // of the service
    NString kind;  // of the presets: the name of their manager
    NString file;
    NXMLItem beginning{"presets"};  // of the file, where it is still to be made

    static constexpr int stepCount = 5;
    // Both may throw to end the exchange.
    std::function<void(int step)> onProgress = [](int) {};  // from 0, the connection being 1
    std::function<void()> onWait = [] {};                   // all the time while the service is silent
};

/** Returns how many presets were new. Throws when the exchange fails, and leaves the presets as they are. */
int NRunOnlinePresetExchange(const NPresetExchange& exchange);

/**
 * Adds the presets that have new names in their folder, marked with the index of an exchange. Returns how
 * many they are.
 */
int NMergeExchangedPresets(NXMLItem& presets, const NXMLItem& received, std::int64_t exchangeIndex);
