#include "gui/controls/NContainer.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NKnob.h"
#include "gui/controls/NSwitcher.h"
#include "gui/controls/NTracker.h"
#include "gui/controls/NValueButton.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"
#include "values/NValueChoice.h"
#include "values/NValueNumber.h"

/** Values from 0 to 200 in steps of 1, so that a slider of 201 pixels has one for each. */
class NControlValueTest : public ControlTest {
protected:
    NControlValueTest() {
        for (auto* value : {&number, &maximum}) {
            value->increment = 1;
            value->format = "{0;.0}";
        }
        window.closesOnEscape = false;
    }

    template <class Control, class... Arguments> Control& AddControl(Arguments&&... arguments) {
        auto& control = window.Add<Control>("control", std::forward<Arguments>(arguments)...);
        control.SetSize({201, 48});
        control.OnNotify.template Connect<&Counter::Add>(&changes);
        return control;
    }

    NValueNumber<double> number{100, 0, 200};
    NValueNumber<double> maximum{150, 0, 200};
    Counter changes;
};

TEST_F(NControlValueTest, CyclesThroughAFewStepsByClicks) {
    NValueNumber<int> choice{1, 0, 2};
    auto& button = AddControl<NValueButton>(&choice);
    button.cyclesOnClick = true;
    Show();
    struct Case {
        int button;
        int result;
    };
    const Case cases[] = {{NMouseButton::Left, 2},  {NMouseButton::Left, 0},  {NMouseButton::Right, 2},
                          {NMouseButton::Right, 1}, {NMouseButton::Right, 0}, {NMouseButton::Right, 2}};
    for (const auto [mouseButton, result] : cases) {
        Click(button, {20, 10}, mouseButton);
        EXPECT_EQ(choice.Get(), result);
    }
    HoldKey(NKey::Control);
    Click(button, {20, 10}, NMouseButton::Right);
    ReleaseKey(NKey::Control);
    EXPECT_EQ(choice.Get(), 1);
}

TEST_F(NControlValueTest, MovesWithAHeldPointer) {
    auto& knob = AddControl<NKnob>(&number);
    Show();
    Press(knob, {20, 24});
    MoveMouse(knob, {20, 14});
    EXPECT_EQ(number.Get(), 140);
    HoldKey(NKey::Control);
    MoveMouse(knob, {20, 14});
    EXPECT_EQ(number.Get(), 150);
    ReleaseKey(NKey::Control);

    TypeKey(NKey::Escape);
    EXPECT_EQ(number.Get(), 100);
    MoveMouse(knob, {20, 25});
    EXPECT_EQ(number.Get(), 96);
    Release();
    EXPECT_EQ(knob.GetLocalMousePosition(), (NPoint{20, 24}));
    MoveMouse(knob, {20, 10});
    EXPECT_EQ(number.Get(), 96);
    EXPECT_EQ(changes.count, 4);

    Press(knob, {20, 24}, NMouseButton::Middle);
    MoveMouse(knob, {20, 20});
    EXPECT_EQ(number.Get(), 100);
    Release(NMouseButton::Middle);
}

TEST_F(NControlValueTest, TurnsByTheWayOfTheHandWithEveryDevice) {
    constexpr int nudge[] = {4, 34, 5, 1, 1, 1, 1, 1, 1, 1, 1};
    for (const bool isMouse : {true, false}) {
        screen.SetPointerObeys(isMouse);
        auto& knob = AddControl<NKnob>(&number);
        number.Set(0);
        Show();
        Press(knob, {20, 24});
        HoldKey(NKey::Control);
        const NPoint start = screen.GetPointer().point;
        NPoint hand = start;
        for (const int step : nudge) {
            hand = (isMouse ? screen.GetPointer().point : hand) - NPoint{0, step};
            screen.MoveMouse(hand);
            Pump();
        }
        EXPECT_EQ(number.Get(), 51) << isMouse;
        ReleaseKey(NKey::Control);
        Release();
        EXPECT_EQ(screen.GetPointer().point == start, isMouse);
        delete &knob;
    }
}

TEST_F(NControlValueTest, LetsGoWhenTheMouseIsTakenAway) {
    auto& knob = AddControl<NKnob>(&number);
    Show();
    Press(knob, {20, 24});
    windows.GetWindowSystem().ReleaseMouse();
    Pump();
    MoveMouse(knob, {20, 4});
    EXPECT_EQ(number.Get(), 100);
}

TEST_F(NControlValueTest, AnswersToWheelAndKeys) {
    struct Case {
        int key;
        double expected;
    };
    static constexpr Case cases[] = {{NKey::Up, 101},   {NKey::Right, 102}, {NKey::Down, 101},
                                     {NKey::Left, 100}, {NKey::End, 200},   {NKey::Up, 200},
                                     {NKey::Home, 0},   {NKey::Down, 0}};
    auto& tracker = AddControl<NTracker>(&number);
    Show();
    for (const auto& [key, expected] : cases) {
        TypeKey(key);
        EXPECT_EQ(number.Get(), expected);
    }
    MoveMouse(tracker, {5, 5});
    TurnWheel(2);
    EXPECT_EQ(number.Get(), 8);
    Click(tracker, {5, 5}, NMouseButton::Right);
    EXPECT_EQ(number.Get(), 100);
}

TEST_F(NControlValueTest, FollowsThePointerOnASlider) {
    auto& tracker = AddControl<NTracker>(&number);
    Show();
    Press(tracker, {30, 5});
    EXPECT_EQ(number.Get(), 30);
    MoveMouse(tracker, {500, 5});
    EXPECT_EQ(number.Get(), 200);
    MoveMouse(tracker, {60, 5});
    Click(tracker, {60, 5}, NMouseButton::Middle);  // another button does not end it
    TypeKey(NKey::Backspace);
    EXPECT_EQ(number.Get(), 100);
    Release();
}

TEST_F(NControlValueTest, KeepsTheEndsOfARangeInOrder) {
    auto& tracker = AddControl<NTracker>(&number, &maximum);
    Show();
    EXPECT_EQ(tracker.GetText(), "100 .. 150");
    Press(tracker, {120, 5});
    MoveMouse(tracker, {190, 5});
    EXPECT_EQ(number.Get(), 150);
    EXPECT_EQ(maximum.Get(), 150);
    MoveMouse(tracker, {40, 5});
    Release();
    EXPECT_EQ(number.Get(), 40);
    EXPECT_EQ(maximum.Get(), 150);

    Press(tracker, {170, 5}, NMouseButton::Right);
    Release(NMouseButton::Right);
    EXPECT_EQ(maximum.Get(), 170);
    tracker.SetText(number, "180");
    EXPECT_EQ(number.Get(), 170);
    EXPECT_EQ(maximum.Get(), 180);

    NXMLItem state;
    tracker.SaveState(state);
    number.Set(0);
    maximum.Set(1);
    tracker.LoadState(state);
    EXPECT_EQ(tracker.GetText(), "170 .. 180");
}

TEST_F(NControlValueTest, HasItsTextEdited) {
    NValue* edited = nullptr;
    windows.showValueEntry = [&](NControlValue&, NValue& value) { edited = &value; };
    auto& tracker = AddControl<NTracker>(&number, &maximum);
    Show();

    HoldKey(NKey::Shift);
    Click(tracker, {30, 5});
    EXPECT_EQ(edited, &number);
    Click(tracker, {30, 5}, NMouseButton::Right);
    EXPECT_EQ(edited, &maximum);
    EXPECT_EQ(number.Get(), 100);
    ReleaseKey(NKey::Shift);
}

TEST_F(NControlValueTest, StepsThroughChoices) {
    NValueList choice(0, {"Peak", "RMS", "Loudness"});
    auto& switcher = window.Add<NSwitcher>("switcher", &choice);
    Show();
    Click(*switcher.GetChildren()[0]);
    EXPECT_EQ(switcher.GetText(), "RMS");
    EXPECT_TRUE(switcher.IsFocused());
    TypeKey(NKey::Up);
    TypeKey(NKey::Up);
    EXPECT_EQ(switcher.GetText(), "Loudness");
    Click(*switcher.GetChildren()[1]);
    EXPECT_EQ(switcher.GetText(), "RMS");
}

TEST_F(NControlValueTest, ComesFromADefinition) {
    window.LoadFromXML(ParseDefinition(R"(
        <window><tracker><value type="percents" value="0.4"/><maxvalue type="percents" value="0.2"/></tracker>
                <knob><maxvalue type="int"/></knob></window>)"));
    const auto& tracker = dynamic_cast<NTracker&>(*window.GetChildren()[0]);
    EXPECT_EQ(tracker.GetText(), "20.0% .. 40.0%");
    auto& knob = dynamic_cast<NKnob&>(*window.GetChildren()[1]);
    EXPECT_EQ(knob.GetText(), "");
    Show();
    Click(knob);
    TurnWheel(1);
}

TEST_F(NControlValueTest, FillsAForm) {
    auto& form = window.Add<NContainer>("form");
    form.AddValueControl(NContainer::ValueControl::Tracker, "Threshold", "threshold", &number);
    form.AddValueControl(NContainer::ValueControl::Knob, "Ratio", "ratio",
                         std::make_unique<NValueNumber<int>>(4, 1, 20));
    form.AddValueControl(NContainer::ValueControl::ValueButton, "Limit", "limit", &maximum);
    Show();
    const auto& children = form.GetChildren();
    ASSERT_EQ(children.Count(), 5);
    const auto isInRow = [&](int a, int b) {
        return std::abs(children[a]->GetPosition().y - children[b]->GetPosition().y) < 5;
    };
    EXPECT_TRUE(isInRow(0, 1));
    EXPECT_FALSE(isInRow(1, 2));
    EXPECT_FALSE(isInRow(2, 3));
    EXPECT_TRUE(isInRow(3, 4));
    EXPECT_GT(children[2]->GetSize().width, children[0]->GetSize().width);
}

TEST_F(NControlValueTest, DescribesItself) {
    auto& tracker = AddControl<NTracker>(&number, &maximum);
    tracker.SetHelp("Where it begins to work.");
    NXMLItem description;
    tracker.SaveHelpInfo(description);
    EXPECT_EQ(description.GetAttribute("info"), "Where it begins to work.");
    EXPECT_EQ(description.GetAttribute("controlname"), "Interval tracker");
    EXPECT_EQ(description.subItems.size(), 7u);
    tracker.allowsTextEntry = false;
    NXMLItem shorter;
    tracker.SaveHelpInfo(shorter);
    EXPECT_EQ(shorter.subItems.size(), 5u);
}
