#pragma once

#include "core/NString.h"

class NPresetSource;

/** An object of an effect that hosts see as several parameters: a signal generator, an envelope and the like.
 */
struct NSpecialParameter {
    NPresetSource* presets = nullptr;  // of a signal generator
    int randomizeChance = 1;           // such a generator gets other settings once in so many times
};
