#include <set>

#include "editor/NSettingsWindow.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/plugin/TestHost.h"
#include "tests/streams/TemporaryFolder.h"

struct NSettingsWindowTest : ControlTest {
    NWindow& Front() { return *NWindows::Get().GetWindows().end()[-1]; }

    const TemporaryFolder home;
};

TEST_F(NSettingsWindowTest, ReachesAllOptionsOnASmallScreen) {
    const NRect workArea = NRect::Of({0, 30}, {1366, 400});
    screen.SetMonitors({workArea});
    const TestHost host;
    NSettingsWindow settings(window, *host.plugin, {});
    settings.savesStateFile = false;
    settings.Show();
    Pump();
    EXPECT_EQ(NRect::Of(settings.GetPosition(), settings.GetSize()) & workArea,
              NRect::Of(settings.GetPosition(), settings.GetSize()));

    const NControl& first = Find(settings, "showconfirmations");
    const NControl& last = *Find(settings, "Modulator").GetChildren().end()[-1];
    const auto isSeen = [](const NControl& control) {
        return control.GetVisibleRectangle() == NRect::Of(control.GetSize());
    };
    EXPECT_FALSE(isSeen(last));
    screen.MoveMouse(first.GetScreenOrigin() + NPoint{5, 5});
    TurnWheel(-100);
    EXPECT_TRUE(isSeen(last));
    EXPECT_FALSE(isSeen(first));

    std::set<const NControl*> reached;
    for (TypeKey(NKey::Tab); reached.insert(settings.GetFocusedControl()).second; TypeKey(NKey::Tab))
        EXPECT_TRUE(isSeen(*settings.GetFocusedControl()));
    EXPECT_TRUE(reached.contains(&first));
    EXPECT_TRUE(reached.contains(&last));
}

TEST_F(NSettingsWindowTest, WhoClosesItWithEnterSharesNoPresets) {
    const TestHost host;
    NSettingsWindow settings(window, *host.plugin, {});
    settings.savesStateFile = false;
    settings.Show();
    Pump();
    TypeKey(NKey::Enter);
    EXPECT_FALSE(NPluginConfiguration::Get(NPluginConfiguration::Switch::OnlinePresetExchange));
}

TEST_F(NSettingsWindowTest, ShowsWhatHoldsWhenNothingCanBeSaved) {
    home.Write("file", "in the way of folders");
    TestHost host;
    setenv("XDG_DATA_HOME", (home / "file").c_str(), 1);
    Show();
    NSettingsWindow settings(window, *host.plugin, {});
    settings.savesStateFile = false;
    settings.Show();
    Pump();
    auto& confirmations = Find<NCheckBox>(settings, "showconfirmations");
    const bool before = confirmations.IsOn();
    confirmations.Toggle();
    Pump();
    EXPECT_NE(&Front(), &settings) << "a message says why";
    Front().CloseWindow(NModalValue::Ok);
    Pump();
    EXPECT_EQ(confirmations.IsOn(), before);
}
