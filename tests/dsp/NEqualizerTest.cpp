#include <complex>
#include <gmock/gmock.h>

#include "dsp/NSideChainFilter.h"
#include "tests/Texts.h"

using NAudioFilters::FilterType;
using testing::ElementsAre;

static constexpr double sampleRate = 48000;

static double ToDb(double level) { return 20 * std::log10(level); }

/** The response of sections in a row, from their taps. */
template <int capacity>
static double GainDb(const NAudioFilters::FilterBank<capacity>& bank, double frequency) {
    const std::complex<double> z = std::polar(1.0, -2 * std::numbers::pi * frequency / sampleRate);
    std::complex<double> response = 1;
    for (int i = 0; i < bank.count; ++i) {
        const NBiquadTaps& taps = bank.sections[i].Taps();
        response *= (taps.b0 + z * (taps.b1 + z * taps.b2)) / (taps.a0 + z * (taps.a1 + z * taps.a2));
    }
    return ToDb(std::abs(response));
}

class NEqualizerTest : public testing::Test {
protected:
    NEqualizerTest() {
        for (NEqualizerBand& band : equalizer_.bands) band.isEnabled = false;
    }

    int CountSections(const NEqualizerBand& band) {
        equalizer_.bands[2] = band;
        equalizer_.Update(sampleRate);
        return equalizer_.BandSections().count;
    }
    double GainDb(double frequency) const { return ::GainDb(equalizer_.BandSections(), frequency); }

    NEqualizer equalizer_;
};

TEST_F(NEqualizerTest, AddsHarmonics) {
    EXPECT_EQ(CountSections({.y = 12, .width = 0, .harmonicsDepth = 0.5}), 5);
    EXPECT_NEAR(GainDb(1000), 12, 0.1);
    EXPECT_NEAR(GainDb(4000), 3, 0.1);
    EXPECT_NEAR(GainDb(16000), 0.75, 0.1);

    EXPECT_EQ(CountSections({.y = 12, .width = 0, .harmonicsDepth = -1, .areHarmonicsLinear = true}), 17);
    EXPECT_NEAR(GainDb(2000), -12, 0.1);
    EXPECT_NEAR(GainDb(3000), 12, 0.2);
    EXPECT_EQ(CountSections({.y = 12, .harmonicsDepth = 1, .harmonicsLimit = 2, .harmonicSwitches = {0, 1}}),
              2);
    EXPECT_EQ(CountSections({.y = 12}), 1);
    EXPECT_EQ(CountSections({.y = 12, .isEnabled = false}), 0);
    EXPECT_EQ(CountSections({.y = 0}), 0);
}

TEST_F(NEqualizerTest, ScalesTheGainsOfAllBands) {
    equalizer_.lowCut = {2};
    equalizer_.gainScale = 0.5;
    CountSections({.y = 12});
    EXPECT_NEAR(GainDb(1000), 6, 0.01);
    equalizer_.gainScale = 0;
    EXPECT_EQ(CountSections({.type = FilterType::LowPass}), 0);
    EXPECT_EQ(equalizer_.LowCutSections().count, 1);
}

TEST_F(NEqualizerTest, SteepensSlopes) {
    EXPECT_EQ(CountSections({.type = FilterType::LowPass, .order = 3}), 4);
    EXPECT_NEAR(GainDb(1000), -12, 0.1);
}

TEST_F(NEqualizerTest, PlaysABandAlone) {
    equalizer_.autoListens = true;
    equalizer_.selectedBand = 2;
    equalizer_.bands[5].isEnabled = true;
    equalizer_.lowCut = {3};
    for (const double gain : {0, 6, -6}) {
        EXPECT_EQ(CountSections({.y = gain}), gain != 0);  // for who else hears the equalizer
        EXPECT_NEAR(equalizer_.GetGainDb(1000), gain, 0.01);
        EXPECT_LT(equalizer_.GetGainDb(50), gain - 10);
    }
    CountSections({.isEnabled = false});
    EXPECT_EQ(equalizer_.GetGainDb(50), 0);
    equalizer_.listening = {500, 0};
    CountSections({});
    EXPECT_NEAR(equalizer_.GetGainDb(500), 0, 0.01);
    EXPECT_LT(equalizer_.GetGainDb(1000), -20);
}

TEST_F(NEqualizerTest, CutsUpToTheOtherEndOfWhatPeopleHear) {
    equalizer_.lowCut = {NLog10Of20};
    equalizer_.highCut = {NLog10Of20000};
    CountSections({.isEnabled = false});
    EXPECT_EQ(equalizer_.LowCutSections().count + equalizer_.HighCutSections().count, 0);
    std::swap(equalizer_.lowCut->x, equalizer_.highCut->x);
    CountSections({.isEnabled = false});
    EXPECT_GT(equalizer_.LowCutSections().count, 0);
    EXPECT_GT(equalizer_.HighCutSections().count, 0);
}

TEST_F(NEqualizerTest, LoadsWhatItSaves) {
    NEqualizer saved;
    saved.bands[1] = {
        .x = 2, .y = -3, .width = 0.5, .type = FilterType::Notch, .order = 2, .isOnLeft = false};
    saved.bands[1].dynamicGain = -6;
    saved.bands[1].harmonicSwitches[4] = 0;
    saved.highCut = {3.5, NLowPassSlope::LP48};
    saved.areas.AddSubItem("Item");
    NXMLItem item;
    saved.Store(NSaveTo(item));
    EXPECT_EQ(item.FindSubItem("Graph")->subItems.size(), 6u);

    equalizer_.highCut = {4};
    equalizer_.Store(NLoadFrom(item));
    EXPECT_EQ(equalizer_.bands[1].type, FilterType::Notch);
    EXPECT_EQ(equalizer_.bands[1].order, 2);
    EXPECT_NEAR(equalizer_.bands[1].width, 0.5, 1e-6);
    EXPECT_FALSE(equalizer_.bands[1].isOnLeft);
    EXPECT_EQ(equalizer_.bands[1].dynamicGain, -6);
    EXPECT_EQ(equalizer_.bands[1].harmonicSwitches, saved.bands[1].harmonicSwitches);
    EXPECT_EQ(equalizer_.highCut->slope, NLowPassSlope::LP48);
    EXPECT_EQ(equalizer_.areas.subItems.size(), 1u);
}

TEST_F(NEqualizerTest, LimitsWhatDamagedFilesSay) {
    NXMLItem item;
    NXMLItem& point = item.AddSubItem("Graph").AddSubItem("point");
    point.SetAttribute("Order", 1000);
    point.SetAttribute("Harmonics.MaxCount", 99999);
    point.SetAttribute("x", 5);
    point.SetAttribute("y", 30);
    point.SetAttribute("q", "rubbish");
    point.SetAttribute("type", "allpass");
    equalizer_.Store(NLoadFrom(item));
    const NEqualizerBand& band = equalizer_.bands[0];
    EXPECT_EQ(band.order, 9);
    EXPECT_EQ(band.harmonicsLimit, 16);
    EXPECT_EQ(band.x, NLog10Of20000);
    EXPECT_EQ(band.y, 24);
    EXPECT_EQ(band.width, 1);
    EXPECT_EQ(band.type, FilterType::Peak);
    EXPECT_FALSE(equalizer_.bands[3].isEnabled);  // the item has no such point
    equalizer_.Update(sampleRate);
}

TEST(NEqualizerParameter, MapsPositionsAndTexts) {
    const struct {
        int parameter;
        double position;
        NString text;
    } cases[] = {{0, 1, "On"},
                 {1, 2.0 / 3, "2000 Hz"},
                 {2, 0.75, "+12.00 dB"},
                 {3, 0, "20.000000"},
                 {3, 1, "0.050000"},
                 {4, 1, "Notch"},
                 {4, 0.375, "Low-pass (12 dB/oct)"},
                 {5, 0.25, "-50.0%"},
                 {6, 11.0 / 47, "12.00"}};
    for (const auto& test : cases) {
        const NEqualizerParameter& parameter = NGetEqualizerParameters()[test.parameter];
        NEqualizerBand band;
        parameter.SetPosition(band, test.position);
        EXPECT_NEAR(parameter.GetPosition(band), test.position, 1e-12);
        EXPECT_EQ(parameter.unit.toText(parameter.get(band)), test.text);
        parameter.set(band, parameter.unit.fromText(test.text));
        EXPECT_NEAR(parameter.GetPosition(band), test.position, 1e-4);
    }
    EXPECT_EQ(NGetEqualizerParameterName(NGetEqualizerParameters()[6], 6),
              "Equalizer band 6 - Harmonics semitones 6");
}

TEST_F(NEqualizerTest, TellsItsGain) {
    equalizer_.bands[3] = {.x = 3, .y = 12};
    equalizer_.Update(sampleRate);
    EXPECT_NEAR(equalizer_.GetGainDb(1000), 12, 1e-9);
    EXPECT_NEAR(equalizer_.GetGainDb(20), 0, 0.1);

    equalizer_.bands[3].isEnabled = false;
    equalizer_.lowCut = {3};
    equalizer_.Update(sampleRate);
    EXPECT_NEAR(equalizer_.GetGainDb(1000), -3.01, 0.01);
    EXPECT_NEAR(equalizer_.GetGainDb(125) - equalizer_.GetGainDb(62.5), 12, 0.1);
}

/** With three phases, a sine has nearly the same level all the time. */
TEST(NSideChainFilter, GivesTheEnvelopeOfASine) {
    NSideChainFilter filter;
    filter.isThreePhase = true;
    filter.Update(44100);
    NSideChainFilter::State state;
    for (const double frequency : {100, 1000, 5000}) {
        std::vector<float> sound(44100);
        for (int i = 0; i < 44100; ++i)
            sound[i] = static_cast<float>(std::sin(2 * std::numbers::pi * frequency * i / 44100));
        filter.Process(state, sound.data(), sound.data(), 44100);
        const auto [lowest, highest] = std::minmax_element(sound.begin() + 22050, sound.end());
        EXPECT_GT(*lowest, 0.84) << frequency;
        EXPECT_LT(*highest, 0.94) << frequency;
    }
}
