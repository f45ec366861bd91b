#pragma once

#include <cmath>

#include "core/NString.h"

/** In hertz: three semitones above 440. */
inline constexpr double NFrequencyOfC5 = 523.2511306011972;

/** The ends of what people hear, as frequencies are kept on logarithmic scales. */
inline constexpr double NLog10Of20 = 1.3010299956639813;
inline constexpr double NLog10Of20000 = 4.301029995663981;

/** "25.0%" for 0.25. */
NString NFormatPercentage(double fraction);
NString NFormatTimeMS(double seconds);
/** In decibels; an amplitude of 0 is "silence". */
NString NFormatVolume(double amplitude);
/** The same without the unit. */
NString NFormatVolumeNumber(double amplitude);
/** "+6.00 dB" */
NString NFormatGain(double db);
NString NFormatFrequency(double hertz);
/** For the decimal logarithm of a frequency. */
NString NFormatFrequencyLog(double exponent);
/** The nearest note and how far off it is: "A4 (0 cents)" for 440 Hz. */
NString NFormatNote(double hertz);
/** MIDI numbers their notes from C0 on, so 60 is "C5". */
NString NFormatMIDINote(int note);
/** A ratio of frequencies: "+1.00". */
NString NFormatPitch(double ratio);
/** From -1, "100% left", to 1, "100% right". */
NString NFormatPan(double pan);
/** "90° (25.0%)" for a quarter of a turn. */
NString NFormatDegrees(double turns);

/** What people read and type for a quantity that is kept in another unit. */
struct NUnit {
    NString (*toText)(double value);
    /** The value that a typed number means; not finite where it means none. */
    double (*fromNumber)(double number);

    /** The same for a typed text. Those that `toText` gives come back as what they say. */
    double FromText(const NString& text) const;
};

inline constexpr auto NAsTyped = [](double number) { return number; };

inline constexpr NUnit NPercentUnit{NFormatPercentage, [](double percent) { return percent * 0.01; }};
inline constexpr NUnit NTimeMSUnit{NFormatTimeMS, [](double ms) { return ms * 0.001; }};
inline constexpr NUnit NVolumeUnit{NFormatVolume, [](double db) { return std::pow(10, db * 0.05); }};
/** For the square root of an amplitude. */
inline constexpr NUnit NVolumeSqrtUnit{[](double root) { return NFormatVolume(root * root); },
                                       [](double db) { return std::pow(10, db * 0.025); }};
inline constexpr NUnit NGainUnit{NFormatGain, NAsTyped};
inline constexpr NUnit NFrequencyUnit{NFormatFrequency, NAsTyped};
inline constexpr NUnit NFrequencyLogUnit{NFormatFrequencyLog, [](double hertz) { return std::log10(hertz); }};
inline constexpr NUnit NPitchUnit{NFormatPitch, NAsTyped};
inline constexpr NUnit NMIDINoteUnit{[](double note) { return NFormatMIDINote(static_cast<int>(note)); },
                                     NAsTyped};
inline constexpr NUnit NPanUnit{NFormatPan, [](double percent) { return percent * 0.01; }};
inline constexpr NUnit NDegreesUnit{NFormatDegrees, [](double degrees) { return degrees / 360; }};
