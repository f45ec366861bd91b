#include <gtest/gtest.h>

#include "dsp/NADSR.h"
#include "dsp/NEnvelope.h"
#include "dsp/NEqualizer.h"
#include "dsp/NSignalGenerator.h"
#include "plugin/NADSRParameter.h"
#include "plugin/NEnvelopeParameter.h"
#include "plugin/NEqualizerParameter.h"
#include "plugin/NSignalGeneratorParameter.h"
#include "plugin/NSpecialParameter.h"
#include "tests/Texts.h"
#include "tests/plugin/TestEffect.h"

TEST(NSpecialParameter, ShowsHostsTheSettingsOfObjects) {
    TestEffect effect;
    NADSR adsr;
    NSpecialParameter notes = NMakeADSRParameter("Notes", adsr);
    NSpecialParameterAdapter noteAdapter(notes, effect);
    noteAdapter.SetValue(1, 0.5);
    EXPECT_EQ(adsr.attack, 0.625);
    EXPECT_EQ(adsr.Envelope().points[1].x, 0.625);
    EXPECT_EQ(noteAdapter.GetValueName(1), "625 ms");
    EXPECT_EQ(noteAdapter.ParseValueName(1, "625"), 0.5);
    EXPECT_EQ(noteAdapter.GetValueNameFrom01(7, 0), "-100.0%");
    EXPECT_EQ(noteAdapter.GetValueName(10), "0.500000");

    NEnvelope envelope;
    envelope.AddBoundaryPoints(0, 1);
    NSpecialParameter curve = NMakeEnvelopeParameter("Curve", envelope);
    NSpecialParameterAdapter curveAdapter(curve, effect);
    curveAdapter.SetValue(5, 0.3);
    EXPECT_EQ(envelope.points[1].y, 0.3);
    EXPECT_EQ(curveAdapter.GetName(5), "Point 2 Y");
    EXPECT_EQ(curveAdapter.GetValueName(5), "30.0%");
    curveAdapter.SetValue(9, 0.3);
    EXPECT_EQ(curveAdapter.GetValueName(9), "") << "there is no third point";
}

TEST(NSpecialParameter, ShowsHostsTheBandsOfAnEqualizer) {
    TestEffect effect;
    NEqualizer equalizer;
    NSpecialParameter bands = NMakeEqualizerParameter(equalizer);
    NSpecialParameterAdapter adapter(bands, effect);
    EXPECT_EQ(adapter.count, 42);
    EXPECT_EQ(adapter.GetName(7), "Equalizer band 2 - Enable 2");
    adapter.SetValue(7, 1);
    EXPECT_TRUE(equalizer.bands[1].isEnabled);
    adapter.SetValue(11, 0.0625);
    EXPECT_EQ(static_cast<int>(equalizer.bands[1].type), 1);
    EXPECT_EQ(adapter.GetValueNameFrom01(9, 0.75), "+12.00 dB");
    EXPECT_TRUE(effect.NeedsToApplySettings());
}

TEST(NSpecialParameter, ShowsHostsASignalGenerator) {
    TestEffect effect;
    NSignalGenerator generator;
    std::vector<NSpecialParameter> objects =
        NMakeSignalGeneratorParameters("LFO", generator, NHarmonicsParameters::Shown, 5);
    const struct {
        std::size_t object;
        int setting, settingCount;
        const char* name;
        double position;
        const char* text;
        std::function<double()> value;
        double expected;
    } cases[] = {
        {0, 0, 4, "Shape", 1.0 / 3, "Sine", [&] { return generator.shape; }, 5},
        {1, 2, 32, "Value 3", 0.75, "50.0%", [&] { return generator.steps.levels[2]; }, 0.5},
        {2, 31, 32, "Shape 32", 0.5, "Sine saw", [&] { return generator.steps.shapes[31]; }, 19},
        {2, 0, 32, "Shape 1", 1, "Wobble 4 mirror", [&] { return generator.steps.shapes[0]; }, 36},
        {3, 3, 4, "Halve", 0, "-100.0%", [&] { return generator.halve; }, -1},
        {4, 3, 14, "Phase 2", 0.5, "50.0%", [&] { return generator.harmonicPhases[1]; }, 0.5},
        {5, 137, 138, "Harmonics - Phase 64", 0.25, "25.0%", [&] { return generator.phases[63]; }, 0.25},
    };
    ASSERT_EQ(objects.size(), 6u);
    for (const auto& test : cases) {
        NSpecialParameterAdapter adapter(objects[test.object], effect);
        EXPECT_EQ(adapter.order, test.object == 0 ? 5 : 78);
        EXPECT_EQ(objects[test.object].settings.size(), static_cast<std::size_t>(test.settingCount));
        EXPECT_EQ(adapter.GetName(test.setting), NString::Borrow(test.name));
        adapter.SetValue(test.setting, test.position);
        EXPECT_EQ(adapter.GetValueName(test.setting), NString::Borrow(test.text));
        EXPECT_NEAR(test.value(), test.expected, 1e-12) << test.name;
    }

    NSpecialParameterAdapter harmonics(objects[5], effect);
    const auto before = generator.magnitudes;
    // A draw may well give the same again.
    for (int draw = 0; draw < 100 && generator.magnitudes == before; ++draw) harmonics.Randomize(1);
    EXPECT_NE(generator.magnitudes, before);
}
