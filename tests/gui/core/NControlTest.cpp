#include "gui/core/NLayoutSide.h"
#include "gui/core/NPanel.h"
#include "tests/gui/GuiTest.h"

/** Tells what it was asked to do. */
class Recorder : public NControl {
public:
    explicit Recorder(NControl& parent, NString name = {}) : NControl(parent, std::move(name)) {
        SetControlType(NControlType::Button);
        placement.ratio = {0, 0};
    }

    std::vector<NRect> painted;
    std::vector<NSystemEvent::Type> events;
    int clickCount = 0;
    void CountClick() { ++clickCount; }

protected:
    void PaintContent(NDrawer& drawer) override { painted.push_back(drawer.GetClipRect()); }
    bool ProcessEvent(const NSystemEvent& event) override {
        events.push_back(event.type);
        return NControl::ProcessEvent(event);
    }
};

class NControlTest : public GuiTest {
protected:
    NControlTest() {
        window.autodetectsMinimalSize = false;
        window.SetSize({400, 300});
        panel.SetPosition({0, 0});
        panel.SetSize({300, 200});
        knob.SetPosition({20, 30});
        knob.SetSize({80, 22});
    }

    void Show() {
        window.Show();
        Pump();
    }
    /** Of a place in the control. */
    NColor GetPixel(const NControl& control, NPoint position) {
        const NPoint place = position + control.GetWindowOrigin();
        const std::uint32_t pixel = screen.GetPixel(window.GetSystemWindow().Id(), place);
        return {static_cast<std::uint8_t>(pixel), static_cast<std::uint8_t>(pixel >> 8),
                static_cast<std::uint8_t>(pixel >> 16), static_cast<std::uint8_t>(pixel >> 24)};
    }
    NPoint OnScreen(const NControl& control, NPoint position) {
        return position + control.GetWindowOrigin() + window.GetPosition();
    }

    NWindow window{nullptr, "main", "Main"};
    NControl& panel = window.Add<NPanel>("panel");
    Recorder& knob = panel.Add<Recorder>("knob");
};

TEST_F(NControlTest, IsPaintedAboveItsParents) {
    Show();
    EXPECT_EQ(GetPixel(window, {1, 100}), TestStyle::GetGround(NControlType::Window));
    EXPECT_EQ(GetPixel(panel, {1, 1}), TestStyle::GetGround(NControlType::Panel));
    EXPECT_EQ(GetPixel(knob, {1, 1}), TestStyle::GetGround(NControlType::Button));

    knob.SetVisible(false);
    Pump();
    EXPECT_EQ(GetPixel(knob, {1, 1}), TestStyle::GetGround(NControlType::Panel));
}

TEST_F(NControlTest, IsPaintedWhateverHappensToOthers) {
    struct Broken : NControl {
        using NControl::NControl;
        void PaintContent(NDrawer&) override { throw NException("Out of paint."); }
    };
    window.Add<Broken>("broken").SetSize({300, 250});
    Recorder& last = window.Add<Recorder>("last");
    last.SetPosition({310, 0});
    last.SetSize({50, 50});
    Show();
    EXPECT_EQ(GetPixel(last, {1, 1}), TestStyle::GetGround(NControlType::Button));
}

TEST_F(NControlTest, PaintsOnlyWhatHasChanged) {
    Recorder& other = panel.Add<Recorder>("other");
    other.SetPosition({120, 30});
    other.SetSize({80, 22});
    Show();
    knob.painted.clear();
    other.painted.clear();

    knob.InvalidateRectangle({10, 5, 19, 900});
    knob.InvalidateRectangle({15, 5, 29, 9});
    Pump();
    EXPECT_EQ(knob.painted, std::vector({NRect{10, 5, 29, 21}}));
    EXPECT_TRUE(other.painted.empty());

    panel.InvalidateRectangle({0, 0, 29, 39});
    Pump();
    EXPECT_EQ(knob.painted.back(), (NRect{0, 0, 9, 9}));
    EXPECT_TRUE(other.painted.empty());
}

TEST_F(NControlTest, IsClickedWhereItWasPressed) {
    knob.OnClick.Connect<&Recorder::CountClick>(&knob);
    Show();
    const NPoint inside = OnScreen(knob, {40, 10});
    const NPoint outside = OnScreen(knob, {150, 60});

    screen.Click(inside);
    Pump();
    EXPECT_EQ(knob.clickCount, 1);

    screen.MoveMouse(inside);
    screen.Press();
    Pump();
    EXPECT_TRUE(knob.HasMouseCapture());
    EXPECT_TRUE(knob.IsFocused());
    knob.events.clear();
    screen.MoveMouse(outside);
    Pump();
    screen.Release();
    Pump();
    EXPECT_EQ(knob.events[0], NSystemEvent::MouseMove);
    EXPECT_EQ(knob.events[1], NSystemEvent::LeftUp);
    EXPECT_FALSE(knob.HasMouseCapture());
    EXPECT_EQ(knob.clickCount, 1);
}

TEST_F(NControlTest, HoldsTheMouseUntilAllButtonsAreUp) {
    knob.followsMouse = true;
    Show();
    screen.MoveMouse(OnScreen(knob, {40, 10}));
    screen.Press();
    screen.Press(NMouseButton::Right);
    screen.MoveMouse(OnScreen(knob, {150, 60}));
    screen.Release(NMouseButton::Right);
    Pump();
    EXPECT_TRUE(knob.HasMouseCapture());
    EXPECT_TRUE(knob.GetStateFlags() & NControlState::Pressed);
    screen.Release();
    Pump();
    EXPECT_EQ(knob.GetStateFlags(), NControlState::Enabled | NControlState::Focused);
}

TEST_F(NControlTest, LeavesTheMouseToItsParentWhenItIsDisabled) {
    Recorder& outer = window.Add<Recorder>("outer");
    outer.SetPosition({0, 210});
    outer.SetSize({100, 50});
    Recorder& inner = outer.Add<Recorder>("inner");
    inner.SetSize({100, 50});
    inner.SetEnabled(false);
    outer.OnClick.Connect<&Recorder::CountClick>(&outer);
    Show();
    screen.Click(OnScreen(inner, {10, 10}));
    Pump();
    EXPECT_EQ(outer.clickCount, 1);
}

TEST_F(NControlTest, LeavesNothingBehindWhenItIsDeleted) {
    Recorder& label = panel.Add<Recorder>("label");
    label.SetLinkedControl(&knob);
    panel.AddLayout<NLayoutTop>().AddControl(knob);
    knob.AddEventHook();
    knob.StartTimer(10);
    Show();
    screen.MoveMouse(OnScreen(knob, {2, 2}));
    screen.Press();
    Pump();
    ASSERT_TRUE(knob.HasMouseCapture());
    ASSERT_TRUE(knob.HasFocus());

    knob.Invalidate();
    EXPECT_TRUE(panel.DeleteChildren(0));
    EXPECT_EQ(window.GetFocusedControl(), nullptr);
    EXPECT_EQ(panel.GetLayouts().Count(), 0);
    screen.Advance(100);
    screen.MoveMouse({300, 300});
    screen.Release();
    screen.PressKey(NKey::Tab);
    Pump();
}

TEST_F(NControlTest, MayBeDeletedByWhatItHears) {
    struct Mortal : NControl {
        using NControl::NControl;
        NSystemEvent::Type lastEvent = NSystemEvent::Hidden;
        bool ProcessEvent(const NSystemEvent& event) override {
            if (event.type != lastEvent) return NControl::ProcessEvent(event);
            delete this;
            return true;
        }
    };
    Show();
    for (const auto lastEvent :
         {NSystemEvent::MouseEnter, NSystemEvent::MouseLeave, NSystemEvent::MouseMove, NSystemEvent::LeftDown,
          NSystemEvent::LeftUp, NSystemEvent::KeyDown, NSystemEvent::FocusLost}) {
        Mortal& mortal = window.Add<Mortal>("mortal");
        mortal.SetPosition({0, 210});
        mortal.SetSize({100, 50});
        mortal.lastEvent = lastEvent;
        const int count = window.GetChildren().Count();
        screen.Advance(1000);
        screen.Click(OnScreen(mortal, {10, 10}));
        screen.PressKey('X');
        screen.Click(OnScreen(knob, {10, 10}));
        Pump();
        EXPECT_EQ(window.GetChildren().Count(), count - 1) << lastEvent;
    }
}

TEST_F(NControlTest, MayDeleteItsWindowWhenTheMouseComes) {
    struct Trap : NControl {
        using NControl::NControl;
        std::unique_ptr<NWindow>* victim = nullptr;
        void OnMouseEnter() override { victim->reset(); }
    };
    auto other = std::make_unique<NWindow>(nullptr, NString("other"), NString());
    Trap& trap = other->Add<Trap>("trap");
    trap.SetSize({100, 100});
    trap.victim = &other;
    other->Show();
    Pump();
    screen.MoveMouse(OnScreen(trap, {50, 50}) - window.GetPosition() + other->GetPosition());
    Pump();
    EXPECT_FALSE(other);
}

TEST_F(NControlTest, TabGoesThroughAllThatCanHaveTheFocus) {
    Recorder& second = panel.Add<Recorder>("second");
    Recorder& third = panel.Add<Recorder>("third");
    for (Recorder* control : {&second, &third}) control->SetSize({10, 10});
    second.SetEnabled(false);
    Show();
    EXPECT_TRUE(knob.IsFocused());
    window.GetFocusedControl()->MoveFocusAway();
    EXPECT_TRUE(third.IsFocused());
    screen.PressKey(NKey::Tab);
    Pump();
    EXPECT_TRUE(knob.IsFocused());
    knob.SetVisible(false);
    EXPECT_TRUE(third.IsFocused());
}

TEST_F(NControlTest, GetsKeysBeforeAndAfterTheFocus) {
    struct Listener : NEventTarget {
        std::vector<int> heard;
        void Hear(const NOnKeyboardShortcutParams& params) { heard.push_back(params.value); }
    } listener;
    const auto listen = [&](NControl& control, NKeyboardShortcut shortcut) {
        control.OnKeyboardShortcut.Connect<&Listener::Hear>(&listener, shortcut);
    };
    listen(window, {.key = 'S', .isPreview = true, .value = 1});
    listen(panel, {.key = NKey::Tab, .value = 2});
    listen(panel, {.key = 'U', .value = 3});
    Show();
    for (const int key : {int{'S'}, int{NKey::Tab}, int{'U'}, int{'X'}}) {
        screen.PressKey(key);
        screen.ReleaseKey(key);
        Pump();
    }
    EXPECT_EQ(listener.heard, (std::vector{1, 3}));  // the focus has used Tab
}

TEST_F(NControlTest, TakesFilesThatAreDroppedOnItOrInside) {
    struct Player : NControl {
        using NControl::NControl;
        NStringList files;
        bool OnFilesDropped(const NStringList& dropped) override {
            files = dropped;
            return true;
        }
    };
    Player& player = window.Add<Player>("player");
    player.acceptsFiles = true;
    player.SetPosition({0, 210});
    player.SetSize({100, 50});
    player.Add<Recorder>("button").SetSize({50, 50});
    Show();
    NStringList files;
    files.Add("/music/take.wav");
    const NPoint place = OnScreen(player, {10, 10});
    screen.MoveMouse(place);
    screen.DropFiles(files);
    Pump();
    EXPECT_EQ(player.files.Count(), 1);
}

TEST_F(NControlTest, PresetsHoldWhatIsInsideButNoPlace) {
    window.savesChildrenState = false;
    window.movesToScreenCenter = false;
    panel.isCollapsable = true;
    Show();
    panel.SetCollapsed(true);
    NXMLItem preset;
    window.PrepareNewPreset(preset);

    panel.SetCollapsed(false);
    window.SetWindowRectangle({50, 60, 549, 459});
    window.LoadStateFromItem(preset);
    EXPECT_TRUE(panel.IsCollapsed());
    EXPECT_EQ(NRect::Of(window.GetScreenOrigin(), window.GetSize()), (NRect{50, 60, 549, 459}));
    EXPECT_FALSE(window.savesChildrenState);
}

TEST_F(NControlTest, KnowsItsPath) {
    EXPECT_EQ(knob.GetPath(), "main_panel_knob");
    EXPECT_EQ(knob.GetPath(3), "mai_pan_kno");
}
