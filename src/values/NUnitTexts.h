#pragma once

#include <cmath>

#include "core/NString.h"

/** The frequency of the note C5, in hertz. */
inline constexpr double NFrequencyOfC5 = 523.2511306011972;

// The limits of hearing, as decimal logarithms of hertz.

inline constexpr double NLog10Of20 = 1.3010299956639813;
inline constexpr double NLog10Of20000 = 4.301029995663981;

/** "25.0%" for 0.25 */
NString NFormatPercentage(double fraction);
/** "2.5 ms" for 0.0025 */
NString NFormatTimeMS(double seconds);
/** "Auto" for 0, and otherwise as NFormatTimeMS */
NString NFormatTimeMSOrAuto(double seconds);
/** The level of an amplitude: "-6.02 dB" for 0.5, "silence" for 0 */
NString NFormatVolume(double amplitude);
/** The level of an amplitude without its unit: "-6.02" for 0.5, "silence" for 0 */
NString NFormatVolumeNumber(double amplitude);
/** "+6.00 dB" for 6 */
NString NFormatGain(double db);
/** "440 Hz", "12.3 kHz" */
NString NFormatFrequency(double hertz);
/** "1000 Hz" for 3, the decimal logarithm of the frequency */
NString NFormatFrequencyLog(double exponent);
/** The nearest note and the distance from it: "A4 (0 cents)" for 440 Hz */
NString NFormatNote(double hertz);
/** "C5" for 60: the octaves of MIDI notes are counted from C0. */
NString NFormatMIDINote(int note);
/** "+1.00" for 1, a ratio of frequencies */
NString NFormatPitch(double ratio);
/** "100% left" for -1, "center" for 0, "100% right" for 1 */
NString NFormatPan(double pan);
/** "90° (25.0%)" for 0.25, a quarter of a turn */
NString NFormatDegrees(double turns);

/** Numbers as programs write them: "1000.5 Hz" for "1 000,5 Hz" and "1'000.5 Hz". */
NString NNormalizeNumbers(const NString& typed);
/** The number that a typed text begins with: -18.2 for "-18,2 dB". NaN without one. */
double NReadNumber(const NString& text);

// These read typed texts, with or without the unit. The result is not finite when there is no number.

double NReadPercentage(const NString& text);
double NReadTimeMS(const NString& text);
double NReadVolume(const NString& text);
double NReadFrequency(const NString& text);
/** "C#5" as well as its number, 61 */
double NReadMIDINote(const NString& text);
double NReadPan(const NString& text);
double NReadDegrees(const NString& text);

/** Converts between the number that a program works with and the text that people read and type. */
struct NUnit {
    NString (*toText)(double value);
    double (*fromText)(const NString& text);
};

inline constexpr NUnit NPercentUnit{NFormatPercentage, NReadPercentage};
inline constexpr NUnit NTimeMSUnit{NFormatTimeMS, NReadTimeMS};
inline constexpr NUnit NVolumeUnit{NFormatVolume, NReadVolume};
/** Decibels, for numbers that are square roots of amplitudes. */
inline constexpr NUnit NVolumeSqrtUnit{[](double root) { return NFormatVolume(root * root); },
                                       [](const NString& text) { return std::sqrt(NReadVolume(text)); }};
inline constexpr NUnit NGainUnit{NFormatGain, NReadNumber};
inline constexpr NUnit NFrequencyUnit{NFormatFrequency, NReadFrequency};
inline constexpr NUnit NFrequencyLogUnit{
    NFormatFrequencyLog, [](const NString& text) { return std::log10(NReadFrequency(text)); }};
inline constexpr NUnit NPitchUnit{NFormatPitch, NReadNumber};
inline constexpr NUnit NMIDINoteUnit{[](double note) { return NFormatMIDINote(static_cast<int>(note)); },
                                     NReadMIDINote};
inline constexpr NUnit NPanUnit{NFormatPan, NReadPan};
inline constexpr NUnit NDegreesUnit{NFormatDegrees, NReadDegrees};
