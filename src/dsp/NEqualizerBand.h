#pragma once

#include "dsp/NAudioFilters.h"
#include "values/NUnitTexts.h"
#include "xml/NXMLStoreContext.h"

/** One filter of an equalizer, with harmonics: copies of it at higher frequencies. */
struct NEqualizerBand {
    static constexpr int harmonicCount = 16;
    static constexpr double highestDynamicGain = 24;

    double x = 3;  // the decimal logarithm of the frequency in hertz
    double y = 0;  // the gain in decibels
    bool isEnabled = true;
    double width = WidthOf(std::numbers::sqrt2 / 2);  // from 0 to 1
    NAudioFilters::FilterType type = NAudioFilters::FilterType::Peak;
    int order = 0;  // how many more sections make the slope of a pass or notch steeper, up to 9
    bool isOnLeft = true, isOnRight = true;

    double harmonicsDepth = 0;  // the gain of each in that of the one before it, from -1 to 1
    int harmonicsLimit = harmonicCount;
    double harmonicsSemitones = 12;
    bool areHarmonicsLinear = false;  // at even distances in hertz
    std::array<std::int8_t, harmonicCount> harmonicSwitches = AllOn();

    double dynamicGain = 0;  // in decibels, for effects whose bands move with the sound

    /** Whether it has a gain, and so harmonics. Types without one may have several equal sections. */
    bool HasGain() const { return type <= NAudioFilters::FilterType::HighShelf; }
    bool HasWidth() const {
        return type != NAudioFilters::FilterType::LowPass6 && type != NAudioFilters::FilterType::HighPass6;
    }

    double Frequency() const { return std::pow(10, x); }
    double Q() const { return 20 - 19.95 * std::pow(width, 0.25); }
    static double WidthOf(double q) { return std::pow(std::clamp((20 - q) / 19.95, 0.0, 1.0), 4); }

    void Store(const NXMLStoreContext& context);

private:
    static constexpr std::array<std::int8_t, harmonicCount> AllOn() {
        std::array<std::int8_t, harmonicCount> switches;
        switches.fill(1);
        return switches;
    }
};

/** A setting of a band that hosts may automate, as a position from 0 to 1. */
struct NEqualizerParameter {
    double GetPosition(const NEqualizerBand& band) const {
        return (get(band) - minimum) / (maximum - minimum);
    }
    void SetPosition(NEqualizerBand& band, double position) const {
        set(band, std::lerp(minimum, maximum, std::clamp(position, 0.0, 1.0)));
    }

    NString name;
    bool isInterpolated;
    double minimum, maximum;
    NUnit unit;  // for the texts
    double (*get)(const NEqualizerBand& band);
    void (*set)(NEqualizerBand& band, double value);
};
std::span<const NEqualizerParameter> NGetEqualizerParameters();

/** "Equalizer band 2 - Gain 2" for the second band. */
NString NGetEqualizerParameterName(const NEqualizerParameter& parameter, int band);
