/*
 * Tests both directions between numbers and the texts that users see. The first test formats
 * values and checks units, rounding and special words. The second reads typed texts with various
 * units, separators and words, and checks that useless input gives no finite number.
 */
#include <gtest/gtest.h>

#include "tests/Texts.h"
#include "values/NUnitTexts.h"

TEST(NUnitTexts, SayWhatPeopleRead) {
    // Times are in seconds, volumes are factors and angles are parts of a turn: 0.0125 gives 12.5
    // ms, shown as 13, a volume of 0.5 gives 20 * log10(0.5) = -6.02 dB, and 0.123 gives 44.28
    // degrees. Halves are rounded upwards, so 1234.5 becomes 1235, but -1234.5 becomes -1234. 1000
    // Hz lies 14.21 semitones above A4, which is B5 and 21 cents.
    const struct {
        NString (*format)(double);
        double value;
        NString text;
    } cases[] = {
        {NFormatPercentage, 0.5, "50.0%"},
        {NFormatPercentage, 0.005, "0.50%"},
        {NFormatPercentage, -0.25, "-25.0%"},
        {NFormatPercentage, 0, "0.00%"},
        {NFormatTimeMS, 0, "0 ms"},
        {NFormatTimeMS, 0.00005, "0.050 ms"},
        {NFormatTimeMSOrAuto, 0, "Auto"},
        {NFormatTimeMSOrAuto, 0.005, "5.0 ms"},
        {NFormatTimeMS, 0.0005, "0.50 ms"},
        {NFormatTimeMS, 0.005, "5.0 ms"},
        {NFormatTimeMS, 0.0125, "13 ms"},
        {NFormatTimeMS, 1.5, "1500 ms"},
        {NFormatVolume, 0, "silence"},
        {NFormatVolume, 1, "0.00 dB"},
        {NFormatVolume, 0.5, "-6.02 dB"},
        {NFormatVolume, 0.1, "-20.0 dB"},
        {NFormatVolume, 2, "6.02 dB"},
        {NFormatVolumeNumber, 0.5, "-6.02"},
        {NFormatVolumeNumber, 0, "silence"},
        {NFormatGain, 6, "+6.00 dB"},
        {NFormatPitch, 0.5, "+0.50"},
        {NFormatFrequency, 0.000001, "0 Hz"},
        {NFormatFrequency, 0.5, "0.5000 Hz"},
        {NFormatFrequency, 5, "5.00 Hz"},
        {NFormatFrequency, 50, "50.0 Hz"},
        {NFormatFrequency, 440, "440 Hz"},
        {NFormatFrequency, 1234.5, "1235 Hz"},
        {NFormatFrequency, 9999.6, "10000 Hz"},
        {NFormatFrequency, 12345, "12.3 kHz"},
        {NFormatFrequency, -1234.5, "-1234 Hz"},
        {NFormatFrequencyLog, 3, "1000 Hz"},
        {NFormatNote, 440, "A4 (0 cents)"},
        {NFormatNote, 1000, "B5 (+21 cents)"},
        {NFormatNote, 0, ""},
        {NFormatNote, -1, ""},
        {NFormatNote, INFINITY, ""},
        {NFormatPan, 0, "center"},
        {NFormatPan, 1e-60, "center"},
        {NFormatPan, -0.5, "50% left"},
        {NFormatPan, 0.29, "29% right"},
        {NFormatDegrees, 0, u"0\u00B0 (0%)"},
        {NFormatDegrees, 0.25, u"90\u00B0 (25.0%)"},
        {NFormatDegrees, 0.123, u"44\u00B0 (12.3%)"},
    };
    // The value is printed on failure, as the line number is the same for all cases.
    for (const auto& [format, value, text] : cases) EXPECT_EQ(format(value), text) << value;

    // The octave is the note divided by 12: 61 is 5 * 12 + 1, hence C#5, and 127 is 10 * 12 + 7,
    // hence G10. A negative note has no name.
    const struct {
        int note;
        NString text;
    } notes[] = {{0, "C0"}, {11, "B0"}, {61, "C#5"}, {127, "G10"}, {-1, ""}};
    for (const auto& [note, text] : notes) EXPECT_EQ(NFormatMIDINote(note), text);
}

TEST(NUnit, ReadsTypedTexts) {
    // A unit in the text counts before the usual one: "1.5 s" is 1.5, but "1'000,5" means 1000.5
    // ms. Spaces and apostrophes may separate groups of three digits. "3456" is no such group, so
    // "12 3456" is read as 12. Both the micro sign and the Greek letter mu are accepted.
    const struct {
        NUnit unit;
        NString text;
        double value;
    } cases[] = {{NPercentUnit, "40", 0.4},
                 {NTimeMSUnit, "2.5 ms", 0.0025},
                 {NTimeMSUnit, "1.5 s", 1.5},
                 {NTimeMSUnit, "500 us", 0.0005},
                 {NTimeMSUnit, u"500 \u00B5s", 0.0005},
                 {NTimeMSUnit, u"500\u03BCs", 0.0005},
                 {NTimeMSUnit, "1 000 ms", 1},
                 {NTimeMSUnit, "1'000,5", 1.0005},
                 {NFrequencyUnit, u"12\u202F345 Hz", 12345},
                 {NFrequencyUnit, "1 000 000", 1e6},
                 {NGainUnit, "12 3456", 12},
                 {NVolumeUnit, "-12", 0.25118864},
                 {NVolumeUnit, "silence", 0},
                 {NVolumeSqrtUnit, "-6 dB", 0.70794578},
                 {NFrequencyUnit, "12.3 kHz", 12300},
                 {NFrequencyUnit, "2K", 2000},
                 {NFrequencyLogUnit, "1000", 3},
                 {NPanUnit, "30", 0.3},
                 {NPanUnit, "30% left", -0.3},
                 {NPanUnit, "center", 0},
                 {NDegreesUnit, "90", 0.25}};
    // The expected volumes are rounded to eight decimals, hence the tolerance. For example, -12 dB
    // is 10^(-12/20) = 0.25118864, and the square root unit halves the exponent: -6 dB is
    // 10^(-6/40) = 0.70794578.
    for (const auto& [unit, text, value] : cases)
        EXPECT_NEAR(unit.fromText(text), value, 1e-8) << testing::PrintToString(text);
    // The logarithm of 0 is not finite, and neither is the result for a word without a meaning, so
    // a caller has to check for this before using the value.
    EXPECT_FALSE(std::isfinite(NFrequencyLogUnit.fromText("0")));
    EXPECT_FALSE(std::isfinite(NVolumeUnit.fromText("loud")));
    // The value is the root of the volume: its square, 0.5, is what gets shown in dB.
    EXPECT_EQ(NVolumeSqrtUnit.toText(std::sqrt(0.5)), "-6.02 dB");
}
