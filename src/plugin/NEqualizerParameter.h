#pragma once

#include "plugin/NSpecialParameter.h"

class NEqualizer;

/**
 * Shows hosts the bands of an equalizer, with seven parameters each. The effect updates the equalizer when it
 * applies its settings.
 */
NSpecialParameter NMakeEqualizerParameter(NEqualizer& equalizer);
