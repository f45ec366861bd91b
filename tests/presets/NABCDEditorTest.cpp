#include "presets/NABCDEditor.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/plugin/TestHost.h"

/** A plug-in whose first four slots have other gains, and the dialog that mixes them. */
class NABCDEditorTest : public ControlTest, public NEventTarget {
protected:
    static constexpr int gain = 0;
    static constexpr double gains[] = {0.1, 0.3, 0.5, 0.9};

    NABCDEditorTest() {
        for (int slot = 0; slot < 4; ++slot) {
            host.plugin->SelectSlot(slot);
            host.plugin->SetParameter(gain, gains[slot]);
        }
        host.plugin->SelectSlot(1);
        host.automation.clear();
        start.Connect<&NABCDEditorTest::Mix>(this);
        Show();
        start.Post({});
        Pump();
        pad = NWindows::Get().GetWindows().end()[-1]->GetClientControl();
    }
    void Mix() { NABCDEditor(window, *host.plugin).Run(); }

    double GetGain() const { return host.plugin->GetParameter(gain); }
    /** To a place from {0, 0} at A to {1, 1} at D. */
    void DragTo(double x, double y) {
        const NPoint corner = pad->GetScreenOrigin();
        const NSize size = pad->GetSize();
        screen.MoveMouse({corner.x + static_cast<int>(x * (size.width - 1)),
                          corner.y + static_cast<int>(y * (size.height - 1))});
        Pump();
    }

    TestHost host;
    NEvent<NOnNotifyParams> start;
    NControl* pad = nullptr;
};

TEST_F(NABCDEditorTest, MixesWhatIsHeard) {
    EXPECT_EQ(GetGain(), gains[1]);
    EXPECT_TRUE(host.automation.empty()) << "until the user has moved something";
    DragTo(0.5, 0.5);
    screen.Press();
    const std::pair<NPointF, double> cases[] = {{{0.5, 0.5}, 0.45}, {{0, 0}, 0.1}, {{2, -1}, 0.3},
                                                {{0, 1}, 0.5},      {{1, 1}, 0.9}, {{1, 0.5}, 0.6}};
    for (const auto& [place, expected] : cases) {
        DragTo(place.x, place.y);
        EXPECT_NEAR(GetGain(), expected, 0.005) << place.x << ", " << place.y;
        EXPECT_EQ(host.automation.back(), std::pair(gain, GetGain()));
        EXPECT_EQ(host.touched, std::set{gain}) << "while the user holds the pad";
    }
    screen.Release();
    Pump();
    EXPECT_TRUE(host.touched.empty());
    TypeKey(NKey::Escape);
    EXPECT_EQ(GetGain(), gains[1]);
}

TEST_F(NABCDEditorTest, KeepsTheMixWhileAnotherWindowIsUsed) {
    DragTo(0, 0);
    screen.Press();
    screen.Release();
    NWindow second(nullptr, "second", "", NWindowKind::Application, {1500, 800}, {100, 100});
    second.autodetectsMinimalSize = second.movesToScreenCenter = false;
    second.ShowWindow();
    screen.Click({1550, 850});
    Pump();
    EXPECT_EQ(GetGain(), gains[0]);
    pad->GetWindow().CloseWindow(NModalValue::Cancel);
    Pump();
}

TEST_F(NABCDEditorTest, LeavesAloneWhatMIDISelectsMeanwhile) {
    DragTo(0, 0);
    screen.Press();
    host.plugin->SelectSlot(2);
    DragTo(1, 1);
    host.plugin->SelectSlot(3);
    screen.Release();
    TypeKey(NKey::Escape);
    EXPECT_EQ(host.plugin->ActiveSlot(), 3);
    for (const int slot : {1, 2, 3}) {
        host.plugin->SelectSlot(slot);
        EXPECT_EQ(GetGain(), gains[slot]);
    }
}

TEST_F(NABCDEditorTest, LeavesAloneWhatTheHostLoadsMeanwhile) {
    host.plugin->SetParameter(gain, 0.7);
    const NXMLItem state = host.plugin->SaveState();
    DragTo(0, 0);
    screen.Press();
    screen.Release();
    Pump();
    host.plugin->LoadState(state);
    TypeKey(NKey::Escape);
    EXPECT_EQ(GetGain(), 0.7);
}

TEST_F(NABCDEditorTest, KeepsItsSourcesWhenTheUserLikes) {
    DragTo(0, 0);
    screen.Press();
    screen.Release();
    TypeKey(NKey::Enter);
    EXPECT_EQ(host.plugin->ActiveSlot(), 1);
    host.plugin->SelectSlot(2);
    NWindows::Get().GetWindows().end()[-1]->CloseWindow(NModalValue::Yes);
    Pump();
    EXPECT_EQ(host.plugin->ActiveSlot(), 4);
    EXPECT_EQ(GetGain(), gains[0]);
    for (const int slot : {1, 2}) {
        host.plugin->SelectSlot(slot);
        EXPECT_EQ(GetGain(), gains[slot]);
    }
    host.plugin->SelectSlot(4);
    EXPECT_EQ(GetGain(), gains[0]);
}

TEST_F(NABCDEditorTest, ReplacesNoSlotThatIsInUse) {
    host.plugin->SelectSlot(4);
    host.plugin->SetParameter(gain, 0.7);
    host.plugin->SelectSlot(1);
    DragTo(0, 0);
    screen.Press();
    screen.Release();
    TypeKey(NKey::Enter);
    NWindows::Get().GetWindows().end()[-1]->CloseWindow(NModalValue::Yes);
    Pump();
    EXPECT_EQ(host.plugin->ActiveSlot(), 5);
    host.plugin->SelectSlot(4);
    EXPECT_EQ(GetGain(), 0.7);
}
