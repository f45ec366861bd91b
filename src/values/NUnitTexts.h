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

/** What typed texts mean, with the words that are shown. Not finite for those that mean nothing. */
double NReadNumber(const NString& text);
double NReadPercentage(const NString& text);
double NReadTimeMS(const NString& text);
double NReadVolume(const NString& text);
double NReadFrequency(const NString& text);
double NReadPan(const NString& text);
double NReadDegrees(const NString& text);

/** What people read and type for a quantity that is kept in another unit. */
struct NUnit {
    NString (*toText)(double value);
    double (*fromText)(const NString& text);
};

inline constexpr NUnit NPercentUnit{NFormatPercentage, NReadPercentage};
inline constexpr NUnit NTimeMSUnit{NFormatTimeMS, NReadTimeMS};
inline constexpr NUnit NVolumeUnit{NFormatVolume, NReadVolume};
/** For the square root of an amplitude. */
inline constexpr NUnit NVolumeSqrtUnit{[](double root) { return NFormatVolume(root * root); },
                                       [](const NString& text) { return std::sqrt(NReadVolume(text)); }};
inline constexpr NUnit NGainUnit{NFormatGain, NReadNumber};
inline constexpr NUnit NFrequencyUnit{NFormatFrequency, NReadFrequency};
inline constexpr NUnit NFrequencyLogUnit{
    NFormatFrequencyLog, [](const NString& text) { return std::log10(NReadFrequency(text)); }};
inline constexpr NUnit NPitchUnit{NFormatPitch, NReadNumber};
/** Typed by number. */
inline constexpr NUnit NMIDINoteUnit{[](double note) { return NFormatMIDINote(static_cast<int>(note)); },
                                     NReadNumber};
inline constexpr NUnit NPanUnit{NFormatPan, NReadPan};
inline constexpr NUnit NDegreesUnit{NFormatDegrees, NReadDegrees};
