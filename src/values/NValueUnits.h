#pragma once

#include "values/NValueNumber.h"

/** The initial value, range and steps of a type of number. */
struct NNumberDefaults {
    double value = 0;
    double minimum = 0;
    double maximum = 1;
    double increment = 0;  // 0: a thousandth of the range
    double largestIncrement = 0;
    NValueScale scale = NValueScale::Linear;
    double grid = 0;
};

/**
 * A number with a unit for its texts, which may differ from the unit that it is stored in.
 *
 *     NValueTimeMS attack(&follower.attack);    // from 0 to 1 second, "2.5 ms"
 *     NValuePercents depth(&band.depth, -1, 1);
 */
template <const NUnit& shownUnit, NNumberDefaults defaults = NNumberDefaults{}, class T = double>
class NValueInUnit : public NValueNumber<T> {
public:
    explicit NValueInUnit(NValueStorage<T> storage = T(defaults.value), T from = T(defaults.minimum),
                          T to = T(defaults.maximum))
        : NValueNumber<T>(storage, from, to) {
        this->unit = &shownUnit;
        if (defaults.increment > 0) this->SetIncrements(T(defaults.increment), T(defaults.largestIncrement));
        if (defaults.grid > 0) this->grid = defaults.grid;
        this->scale = defaults.scale;
    }
};

// Stored units: times in seconds, volumes as amplitudes, gains in decibels, pitches as ratios of frequencies.

using NValuePercents = NValueInUnit<NPercentUnit>;
using NValueStepPercents =
    NValueInUnit<NPercentUnit, NNumberDefaults{.increment = 0.1, .largestIncrement = 1, .grid = 0.01}>;
using NValueTimeMS = NValueInUnit<NTimeMSUnit, NNumberDefaults{1, 0, 1, 0.001f, 0.01f}>;
using NValueVolume = NValueInUnit<NVolumeUnit, NNumberDefaults{1, 0, 1, 0.0004f, 0.1f}>;
using NValueGain = NValueInUnit<NGainUnit, NNumberDefaults{0, -24, 24}>;
using NValuePan = NValueInUnit<NPanUnit, NNumberDefaults{0, -1, 1, 0.01f, 0.1f}>;
using NValuePitch = NValueInUnit<NPitchUnit, NNumberDefaults{1, 0.25, 4, 0.1f, 1}>;
using NValueDegreesFrom01 = NValueInUnit<NDegreesUnit>;
using NValueMIDINote = NValueInUnit<NMIDINoteUnit, NNumberDefaults{0, 0, 127}, int>;

using NValueFrequency =
    NValueInUnit<NFrequencyUnit, NNumberDefaults{1000, 20, 20000, 1, 100, NValueScale::Logarithmic}>;
using NValueFrequencyLinear = NValueInUnit<NFrequencyUnit, NNumberDefaults{1000, 20, 20000}>;
/** Stored as the decimal logarithm of the frequency. */
using NValueFrequencyLog = NValueInUnit<NFrequencyLogUnit, NNumberDefaults{2, NLog10Of20, NLog10Of20000}>;

/** A number without a unit that snaps to hundredths. */
struct NValueStepDouble : NValueNumber<double> {
    explicit NValueStepDouble(NValueStorage<double> storage = 0.0, double from = 0, double to = 100)
        : NValueNumber(storage, from, to) {
        grid = 0.01;
    }
};
