#pragma once

#include <cstdint>

#include "core/NEvent.h"
#include "core/NPoint.h"
#include "platform/NInputState.h"

/** What is told of a click. Handlers are called later, when the user may have let go of the keys. */
struct NOnClickParams {
    NEventProcessor* sender = nullptr;
    NObject* source = nullptr;
    NPoint position = {};  // in the window
    std::uint8_t inputState = 0;

    /** Whether all of these NInputState keys were held. */
    bool HoldsAll(int keys) const { return (inputState & keys) == keys; }
};
