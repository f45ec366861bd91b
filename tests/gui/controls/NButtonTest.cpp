#include "gui/controls/NButton.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NRepeaterButton.h"
#include "gui/core/NPanel.h"
#include "platform/Desktop.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

class NButtonTest : public ControlTest {
protected:
    template <class Button = NButton> Button& AddButton(const char* name) {
        auto& button = window.Add<Button>(NString::Borrow(name), NString::Borrow(name));
        layout.AddControl(button);
        return button;
    }

    NLayout& layout = window.AddLayout<NLayoutTop>();
    Counter clicks;
};

TEST_F(NButtonTest, IsPressedWhereItWasHeld) {
    NButton& button = AddButton("button");
    button.OnClick.Connect<&Counter::Add>(&clicks);
    Show();
    Click(button);
    EXPECT_EQ(clicks.count, 1);

    Press(button, {3, 3});
    EXPECT_TRUE(button.GetStateFlags() & NControlState::Pressed);
    MoveMouse(button, {3, 100});
    Release();
    EXPECT_EQ(clicks.count, 1);
    EXPECT_FALSE(button.GetStateFlags() & NControlState::Pressed);
}

/** As when the window manager gives it to the window that was clicked. */
TEST_F(NButtonTest, IsPressedThoughTheFocusComesLate) {
    NButton& button = AddButton("button");
    button.OnClick.Connect<&Counter::Add>(&clicks);
    window.closesOnDeactivation = false;
    Show();
    Press(button, {3, 3});
    const NWindowId id = window.GetSystemWindow().Id();
    for (const bool isGained : {false, true}) {
        Desktop::Get().FocusChanged(id, isGained);
        Pump();
    }
    Release();
    EXPECT_EQ(clicks.count, 1);
}

TEST_F(NButtonTest, IsPressedByEnterOnce) {
    NButton& button = AddButton("button");
    NButton& other = AddButton("other");
    button.OnClick.Connect<&Counter::Add>(&clicks);
    Show();
    ReleaseKey(NKey::Enter);  // of a menu that Enter has closed
    EXPECT_EQ(clicks.count, 0);
    for (int repetition = 0; repetition < 3; ++repetition) HoldKey(NKey::Enter);
    ReleaseKey(NKey::Enter);
    EXPECT_EQ(clicks.count, 1);

    other.TakeFocus();
    HoldKey(NKey::Enter);
    button.TakeFocus();
    for (int repetition = 0; repetition < 3; ++repetition) HoldKey(NKey::Enter);
    ReleaseKey(NKey::Enter);
    EXPECT_EQ(clicks.count, 1) << "it was not pressed for this button";
}

TEST_F(NButtonTest, TellsWhatWasHeldWhenItWasClicked) {
    NButton& button = AddButton("button");
    bool wasHeld = false;
    button.OnClick.Connect(
        clicks, [&](const NOnClickParams& click) { wasHeld = click.HoldsAll(NInputState::Control); });
    Show();
    screen.PressKey(NKey::Control);
    screen.Click(button.GetScreenOrigin() + NPoint{3, 3});
    screen.ReleaseKey(NKey::Control);
    Pump();
    EXPECT_TRUE(wasHeld);
}

TEST_F(NButtonTest, SwitchesAVariable) {
    bool isBypassed = false;
    NButton& button = AddButton("button");
    button.isSwitchable = true;
    button.BindState(&isBypassed);
    button.SetSecondText("Bypassed");
    button.OnNotify.Connect<&Counter::Add>(&clicks);
    Show();
    Click(button);
    EXPECT_TRUE(isBypassed);
    EXPECT_EQ(button.GetText(), "Bypassed");
    NXMLItem state;
    EXPECT_TRUE(button.SaveState(state));

    Click(button);
    EXPECT_FALSE(isBypassed);
    EXPECT_EQ(button.GetText(), "button");
    EXPECT_EQ(clicks.count, 2);
    button.LoadState(state);
    EXPECT_TRUE(isBypassed);
}

TEST_F(NButtonTest, SharesANumberWithItsGroup) {
    int mode = 0;
    NButton* buttons[3];
    for (int i = 0; i < 3; ++i) {
        auto& panel = window.Add<NPanel>("panel", false);
        layout.AddControl(panel);
        buttons[i] = &panel.Add<NButton>("mode", "mode");
        panel.SetClientControl(buttons[i]);
        buttons[i]->isSwitchable = true;
        buttons[i]->SetGroupValue(&mode);
        buttons[i]->SetOwnValue(i);
    }
    Show();
    Click(*buttons[2]);
    EXPECT_EQ(mode, 2);
    EXPECT_FALSE(buttons[0]->IsSwitched());
    const auto getGround = [&](const NButton& button) {
        const NPoint place = button.GetWindowOrigin() + NPoint{1, 1};
        return screen.GetPixel(window.GetSystemWindow().Id(), place);
    };
    MoveMouse(window, {0, 0});
    EXPECT_EQ(getGround(*buttons[0]), getGround(*buttons[1]));  // it was painted anew

    Click(*buttons[2]);
    EXPECT_EQ(mode, 2);
    buttons[2]->isUnswitchable = true;
    Click(*buttons[2]);
    EXPECT_EQ(mode, -1);
}

TEST_F(NButtonTest, RepeatsFasterAndFaster) {
    auto& button = AddButton<NRepeaterButton>("up");
    button.OnClick.Connect<&Counter::Add>(&clicks);
    Show();
    Press(button, {3, 3});
    Wait(1000);
    EXPECT_EQ(clicks.count, 7);
    HoldKey(NKey::Enter);
    EXPECT_EQ(clicks.count, 7);
    Release();
    Wait(1000);
    EXPECT_EQ(clicks.count, 7);
}

TEST_F(NButtonTest, StopsRepeatingWhenTheMouseIsTakenAway) {
    auto& button = AddButton<NRepeaterButton>("up");
    button.OnClick.Connect<&Counter::Add>(&clicks);
    Show();
    Press(button, {3, 3});
    windows.GetWindowSystem().ReleaseMouse();
    Pump();
    Wait(1000);
    EXPECT_EQ(clicks.count, 1);
}

TEST_F(NButtonTest, ClosesADialog) {
    const NOkCancelButtons buttons(window);
    auto& name = window.Add<NControl>("name");
    name.SetSize({10, 10});
    Show();
    Click(*buttons.cancelButton);
    EXPECT_FALSE(window.IsWindowVisible());
    EXPECT_EQ(window.GetModalResult(), NModalValue::Cancel);

    Show();
    name.TakeFocus();
    buttons.okButton.SetEnabled(false);
    TypeKey(NKey::Enter);
    EXPECT_TRUE(window.IsWindowVisible());
    buttons.okButton.SetEnabled(true);
    TypeKey(NKey::Enter);
    EXPECT_EQ(window.GetModalResult(), NModalValue::Ok);
}

TEST_F(NButtonTest, ComesFromADefinition) {
    window.LoadFromXML(ParseDefinition(R"(
        <window><button id="ok" text="Fine" modalvalue="yes" showbackground="0" switchable="1" switched="1"
                        alignment="left,center"/></window>)"));
    const auto& button = dynamic_cast<NButton&>(*window.GetChildren()[0]);
    EXPECT_EQ(button.GetText(), "Fine");
    EXPECT_EQ(button.modalValue, NModalValue::Yes);
    EXPECT_EQ(button.GetControlType(), NControlType::NoBackground);
    EXPECT_TRUE(button.IsSwitched());
    EXPECT_EQ(button.GetContent()->alignment, NAlignment::Left);
}
