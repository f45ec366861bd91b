#include <gtest/gtest.h>

#include "tests/Texts.h"
#include "values/NValueUnits.h"

TEST(NValueUnits, AreReadAndTypedInTheirUnits) {
    NValuePercents mix;
    NValueStepPercents size;
    NValueTimeMS attack;
    NValueVolume volume;
    NValueGain gain;
    NValuePan pan;
    NValuePitch pitch;
    NValueDegreesFrom01 phase;
    NValueMIDINote note;
    NValueFrequency cutoff;
    NValueFrequencyLinear linear;
    NValueFrequencyLog band;
    NValueStepDouble position;
    const struct {
        NValue& value;
        NString atFirst, typed, shown;
    } cases[] = {
        {mix, "0.00%", "12.5", "12.5%"},
        {size, "0.00%", "12.5%", "13.0%"},
        {attack, "1000 ms", "2.5 ms", "2.5 ms"},
        {volume, "0.00 dB", "-12", "-12.0 dB"},
        {gain, "0.00 dB", "6", "+6.00 dB"},
        {pan, "center", "30", "30% right"},
        {pitch, "+1.00", "2", "+2.00"},
        {phase, u"0\u00B0 (0%)", "90", u"90\u00B0 (25.0%)"},
        {note, "C0", "60", "C5"},
        {cutoff, "1000 Hz", "440", "440 Hz"},
        {linear, "1000 Hz", "1.5 kHz", "1500 Hz"},
        {band, "100 Hz", "1000", "1000 Hz"},
        {position, "0.0000", "12.375", "12.3800"},
    };
    for (const auto& [value, atFirst, typed, shown] : cases) {
        EXPECT_EQ(value.GetText(), atFirst);
        EXPECT_TRUE(value.SetText(typed)) << testing::PrintToString(typed);
        EXPECT_EQ(value.GetText(), shown);
        EXPECT_FALSE(value.SetText("nothing"));

        for (const double place : {0.0, 0.1, 0.5, 0.9, 1.0}) {
            value.SetNormalized(place);
            const NString text = value.GetText();
            EXPECT_FALSE(value.SetText(text));
            value.SetDefault();
            value.SetText(text);
            EXPECT_EQ(value.GetText(), text);
            EXPECT_NEAR(value.GetNormalized(), place, 0.01);
        }
    }
}

TEST(NValueUnits, KeepIncrementsWithinAHundredthOfTheRange) {
    const struct {
        const NValueNumber<double>& value;
        double increment, largest;
    } cases[] = {{NValueVolume(), 0.0004f, 0.1f},
                 {NValuePitch(), 0.0375, 0.375},
                 {NValueFrequency(), 1, 100},
                 {NValueFrequency(50.0, 20, 70), 0.5, 5},
                 {NValueStepPercents(1.0, 0.8, 2), 0.012, 0.12}};
    for (const auto& [value, increment, largest] : cases) {
        EXPECT_DOUBLE_EQ(value.increment, increment);
        EXPECT_DOUBLE_EQ(value.largestIncrement, largest);
    }
}

TEST(NValueUnits, StepFrequenciesByRatio) {
    double cutoff = 200;
    NValueFrequency value(&cutoff);
    value.Increment(10);
    EXPECT_NEAR(cutoff, 200 * std::pow(1000, 0.01), 1e-9);
    value.IncrementAccelerated(1, 3);
    EXPECT_NEAR(cutoff, 200 * std::pow(1000, 0.01) + 8, 1e-9);
    EXPECT_EQ(NValueFrequency(50.0, 50, 50).GetNormalized(), 1);
    EXPECT_EQ(std::log10(20), NLog10Of20);
    EXPECT_EQ(std::log10(20000), NLog10Of20000);
}
