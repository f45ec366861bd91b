#include <gtest/gtest.h>

#include "dsp/NADSR.h"
#include "dsp/NEnvelope.h"
#include "plugin/NADSRParameter.h"
#include "plugin/NEnvelopeParameter.h"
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
