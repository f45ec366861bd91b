/*
 * Checks that edits in the signal generator's editor reach the host as automation, and that host
 * parameter changes reach the editor. The fixture is itself the plugin's editor: control edits go
 * through EditSettings, while parameter notifications come back to ShowParameter or ShowAll, which
 * refresh the controls.
 */
#include <gmock/gmock.h>

#include "audiogui/NSignalGeneratorEditor.h"
#include "dsp/NSignalGenerator.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NControlValue.h"
#include "plugin/NSignalGeneratorParameter.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/plugin/TestHost.h"

/** Has an oscillator that hosts can automate. */
class OscillatorEffect : public TestEffect {
public:
    static std::int64_t Interface(NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments) {
        return NCallEffect<OscillatorEffect>(effect, opcode, arguments);
    }
    OscillatorEffect() { description_.specialParameters = objects; }

    NSignalGenerator generator;
    // Built from generator, so it must stay declared after it.
    std::vector<NSpecialParameter> objects = NMakeSignalGeneratorParameters("LFO", generator);
};

class SignalGeneratorAutomationTest : public ControlTest, public NPluginEditor {
protected:
    SignalGeneratorAutomationTest() {
        editor.edit = [this](const auto& change) { host.plugin->EditSettings(change); };
        editor.SetSize({600, 400});
        host.plugin->SetEditor(this);
        Show();
    }
    // Detaches the fixture while host still exists, since members are destroyed only after this
    // body.
    ~SignalGeneratorAutomationTest() override { host.plugin->SetEditor(nullptr); }

    void ShowParameter(int) override { editor.Actualise(); }
    void ShowAll() override { editor.Actualise(); }
    void ShowMIDI(const NMIDIEvent&) override {}

    // The id must exist, because only a match ends the search.
    int FindParameter(const NString& id) const {
        int index = 0;
        while (host.plugin->GetParameterID(index) != id) ++index;
        return index;
    }

    // Declared before generator and editor, whose initialisers depend on it.
    TestHost host{OscillatorEffect::Interface};
    NSignalGenerator& generator = static_cast<OscillatorEffect&>(host.Effect()).generator;
    NSignalGeneratorEditor& editor = window.Add<NSignalGeneratorEditor>("editor", &generator);
};

TEST_F(SignalGeneratorAutomationTest, TellsTheHostWhichStepIsDrawn) {
    Find<NButton>(editor, "EditSteps").Press({});
    Pump();
    NWindow& steps = *window.GetOwnedWindows()[0];
    auto& graph = Find<NGraphEditor>(steps, "graph");
    // Discards anything recorded so far, as the final check accepts exactly one entry.
    host.automation.clear();
    // On axes of 0 to 8 and -1 to 1, x = 2.5 falls inside the third step, and y = 0.5 normalises
    // to (0.5 + 1) / 2 = 0.75. The tolerance below absorbs pixel rounding.
    const NPoint place = steps.GetPosition() + graph.GetWindowOrigin() +
                         graph.GetMapping({{0, -1}, {8, 1}}).ToNearestPixel({2.5, 0.5});
    screen.MoveMouse(place);
    screen.Press(NMouseButton::Left);
    Pump();
    screen.Release(NMouseButton::Left);
    Pump();
    const int thirdStep = FindParameter("LFO - Step sequencer - Value 3");
    EXPECT_THAT(host.automation,
                testing::ElementsAre(testing::Pair(thirdStep, testing::DoubleNear(0.75, 0.01))));
}

TEST_F(SignalGeneratorAutomationTest, ShowsWhatTheHostMoves) {
    const NControlValue& shape = Find<NControlValue>(editor, "Main shape");
    EXPECT_EQ(shape.GetValue()->GetText(), "Sine");
    host.plugin->SetParameter(FindParameter("LFO - Shape"), 12.0 / 15);
    // Polls for at least two seconds before giving up, so a missing update fails the check below
    // instead of hanging.
    for (int wait = 0; wait < 200 && shape.GetValue()->GetText() == "Sine"; ++wait) {
        NSleep(10);
        Pump();
    }
    EXPECT_EQ(shape.GetValue()->GetText(), "Saw");
}
