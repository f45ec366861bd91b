#pragma once

#include "plugin/NSpecialParameter.h"

class NSignalGenerator;

enum class NHarmonicsParameters { Hidden, Shown };

/**
 * Shows hosts the settings of a signal generator, as several objects. The effect has to render its generator
 * when its parameters have changed.
 */
std::vector<NSpecialParameter> NMakeSignalGeneratorParameters(
    const NString& name, NSignalGenerator& generator,
    NHarmonicsParameters harmonics = NHarmonicsParameters::Hidden, int order = 0);
