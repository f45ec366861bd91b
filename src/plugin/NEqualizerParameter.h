#pragma once

#include "plugin/NSpecialParameter.h"

class NEqualizer;

/**
 * Shows hosts the bands of an equalizer, with seven parameters each. After a change `update` is called under
 * the lock of the effect, which has the equalizer updated for its sample rate.
 */
NSpecialParameter NMakeEqualizerParameter(NEqualizer& equalizer, std::function<void()> update);
