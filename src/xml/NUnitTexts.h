#pragma once

#include <cmath>

#include "core/NString.h"

/** In hertz: three semitones above 440. */
inline constexpr double NFrequencyOfC5 = 523.2511306011972;

/** "25.0%" for 0.25. */
NString NFormatPercentage(double fraction);
NString NFormatTimeMS(double seconds);
/** In decibels; an amplitude of 0 is "silence". */
NString NFormatVolume(double amplitude);
/** The same without the unit. */
NString NFormatVolumeNumber(double amplitude);
NString NFormatFrequency(double hertz);
/** For the decimal logarithm of a frequency. */
NString NFormatFrequencyLog(double exponent);
/** The nearest note and how far off it is: "A4 (0 cents)" for 440 Hz. */
NString NFormatNote(double hertz);
/** MIDI numbers their notes from C0 on, so 60 is "C5". */
NString NFormatMIDINote(int note);
/** From -1, "100% left", to 1, "100% right". */
NString NFormatPan(double pan);
/** "90° (25.0%)" for a quarter of a turn. */
NString NFormatDegrees(double turns);

/** What people read and type for a quantity that is kept in another unit. */
struct NUnit {
    NString (*toText)(double value);
    /** The value that a typed number means; not finite where it means none. */
    double (*fromNumber)(double number);
};

inline constexpr NUnit NPercentUnit{NFormatPercentage, [](double percent) { return percent * 0.01; }};
inline constexpr NUnit NTimeMSUnit{NFormatTimeMS, [](double ms) { return ms * 0.001; }};
inline constexpr NUnit NVolumeUnit{NFormatVolume, [](double db) { return std::pow(10, db * 0.05); }};
inline constexpr NUnit NFrequencyUnit{NFormatFrequency, [](double hertz) { return hertz; }};
inline constexpr NUnit NFrequencyLogUnit{NFormatFrequencyLog, [](double hertz) { return std::log10(hertz); }};
inline constexpr NUnit NPanUnit{NFormatPan, [](double percent) { return percent * 0.01; }};
inline constexpr NUnit NDegreesUnit{NFormatDegrees, [](double degrees) { return degrees / 360; }};
