#include "editor/NSettingsWindow.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/plugin/TestHost.h"
#include "tests/streams/TemporaryFolder.h"

struct NSettingsWindowTest : ControlTest {
    NWindow& Front() { return *NWindows::Get().GetWindows().end()[-1]; }

    const TemporaryFolder home;
};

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
