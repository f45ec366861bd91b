#include <gmock/gmock.h>

#include "audiogui/NEqualizerEditor.h"
#include "plugin/NEqualizerParameter.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/plugin/TestHost.h"

using testing::DoubleNear;
using testing::ElementsAre;
using testing::Pair;

/** Has an equalizer that hosts can automate. */
class EqualizerEffect : public TestEffect {
public:
    static std::int64_t Interface(NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments) {
        return NCallEffect<EqualizerEffect>(effect, opcode, arguments);
    }
    EqualizerEffect() { description_.specialParameters = {&bands, 1}; }

    void ApplySettings() override {
        TestEffect::ApplySettings();
        equalizer.Update(48000);
    }

    NEqualizer equalizer;
    NSpecialParameter bands = NMakeEqualizerParameter(equalizer);
};

struct EqualizerAutomationTest : ControlTest {
    ~EqualizerAutomationTest() override { window.DeleteChildren(); }  // before the equalizer that they show

    int FindParameter(const NString& name) const {
        int index = 0;
        while (host.plugin->GetParameterName(index) != name) ++index;
        return index;
    }

    void Edit(const std::function<void()>& change) {
        host.plugin->EditSettings(change);
        host.Effect().RequestApplySettings();
    }

    TestHost host{EqualizerEffect::Interface};
    NEqualizer& equalizer = static_cast<EqualizerEffect&>(host.Effect()).equalizer;
    const NEditSource<NEqualizer> source = {equalizer, host.Effect().Lock(),
                                            [this](const auto& change) { Edit(change); }};
    NEqualizerEditor& editor = window.Add<NEqualizerEditor>("editor", source);
};

TEST_F(EqualizerAutomationTest, TellsTheHostWhatIsDragged) {
    editor.SetSize({400, 400});
    Show();
    const NEqualizerBand& band = equalizer.bands[3];
    const NGraphMapping mapping = editor.GetMapping(NEqualizerResponseGraph::range);
    HoldKey(NKey::Shift);
    Press(editor, mapping.ToNearestPixel({band.x, 0}));
    MoveMouse(editor, mapping.ToNearestPixel({band.x, 12}));
    Release();
    ReleaseKey(NKey::Shift);
    const int gain = FindParameter("Equalizer band 4 - Gain 4");
    EXPECT_THAT(host.automation, ElementsAre(Pair(gain, DoubleNear(0.75, 0.01))));

    host.Process(64);
    EXPECT_NEAR(equalizer.GetGainDb(band.Frequency()), band.y, 1e-6);
}
