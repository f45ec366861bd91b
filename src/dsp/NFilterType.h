/*
 * Lists filter types and slopes along with their names. The order carries meaning: names are
 * listed in the order of the values, NEqualizerBand takes types up to HighShelf for those with a
 * gain, and NEqualizer passes slopes on as numbers.
 */
#pragma once

#include "core/NEnumNames.h"

namespace NAudioFilters {
/** All-passes have no names: no user chooses them, and no file holds them. */
enum class FilterType {
    Peak,
    LowShelf,
    HighShelf,
    LowPass,
    HighPass,
    LowPass6,
    HighPass6,
    BandPass,
    Notch,
    // New types with names belong before this one, as the names end with Notch.
    AllPass,
    AllPass6
};
}  // namespace NAudioFilters
template <>
inline constexpr const char* NEnumNames<NAudioFilters::FilterType>[] = {
    "Peak", "LowShelf", "HighShelf", "LowPass", "HighPass", "LowPass6", "HighPass6", "BandPass", "Notch"};

/** In decibels an octave. */
enum class NLowPassSlope { LP6, LP12, LP24, LP36, LP48, LP60, LP72, LP84, LP96, LP108, LP120 };
template <>
inline constexpr const char* NEnumNames<NLowPassSlope>[] = {
    "LP 6", "LP 12", "LP 24", "LP 36", "LP 48", "LP 60", "LP 72", "LP 84", "LP 96", "LP 108", "LP 120"};

// Keeps the same order as NLowPassSlope, since one function casts both to a number.
enum class NHighPassSlope { HP6, HP12, HP24, HP36, HP48, HP60, HP72, HP84, HP96, HP108, HP120 };
template <>
inline constexpr const char* NEnumNames<NHighPassSlope>[] = {
    "HP 6", "HP 12", "HP 24", "HP 36", "HP 48", "HP 60", "HP 72", "HP 84", "HP 96", "HP 108", "HP 120"};
