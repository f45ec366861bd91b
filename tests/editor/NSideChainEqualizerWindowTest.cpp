#include "audiogui/NEqualizerEditor.h"
#include "editor/NSideChainEqualizerWindow.h"
#include "tests/gui/controls/ControlTest.h"

struct NSideChainEqualizerWindowTest : ControlTest {
    void SwitchEqualizer(NWindow& settings, bool isOn) {
        NCaptionButton& enabled = *settings.GetCaptionButtons()[0];
        enabled.state.Set(isOn);
        enabled.OnClick.Fire({});
        Pump();
    }
};

TEST_F(NSideChainEqualizerWindowTest, ChangesWhatTheDetectorHears) {
    NBrevane compressor;
    compressor.Prepare(1, 48000);
    const NSideChainFilter& filter = compressor.Processor().options.sideChain;
    constexpr NSize laptop = {1366, 768};
    screen.SetMonitors({NRect::Of(laptop)});
    Show();
    NSideChainEqualizerWindow settings(window, compressor);
    settings.savesStateFile = false;
    settings.Show();
    Pump();
    EXPECT_TRUE(settings.IsCollapsed());
    SwitchEqualizer(settings, true);
    EXPECT_TRUE(filter.isEqualized);
    EXPECT_FALSE(settings.IsCollapsed());
    EXPECT_LE(settings.GetPosition().y + settings.GetSize().height, laptop.height) << "there is an \"Ok\"";

    auto& editor = static_cast<NEqualizerEditor&>(*settings.GetClientControl());
    const NPoint point = settings.GetPosition() + editor.GetWindowOrigin() +
                         editor.GetMapping(NEqualizerResponseGraph::range)
                             .ToNearestPixel({filter.equalizer.bands[3].x, filter.equalizer.bands[3].y});
    screen.MoveMouse(point);
    Pump();
    screen.Press(NMouseButton::Left);
    Pump();
    screen.MoveMouse({point.x, point.y - 40});
    Pump();
    Release();
    const double gain = filter.equalizer.bands[3].y;
    EXPECT_GT(gain, 2);
    EXPECT_NEAR(filter.equalizer.GetGainDb(filter.equalizer.bands[3].Frequency()), gain, 1e-6);

    SwitchEqualizer(settings, false);
    EXPECT_FALSE(filter.isEqualized);
    EXPECT_TRUE(settings.IsCollapsed());
}
