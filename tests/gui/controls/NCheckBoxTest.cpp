#include "gui/controls/NCheckBox.h"
#include "tests/gui/controls/ControlTest.h"

class NCheckBoxTest : public ControlTest {
protected:
    NCheckBox& AddBox(int row, NValueStorage<bool> isOn = {}) {
        auto& box = window.Add<NCheckBox>("box", "Box", isOn);
        box.SetPosition({0, 30 * row});
        return box;
    }
};

TEST_F(NCheckBoxTest, GoesRoundItsStates) {
    NCheckBox& box = AddBox(0);
    NCheckBox& other = AddBox(1);
    Counter changes;
    box.OnNotify.Connect<&Counter::Add>(&changes);
    box.isThreeState = true;
    Show();
    for (const auto expected : {NCheckBoxState::On, NCheckBoxState::Grayed, NCheckBoxState::Off}) {
        Click(box);
        EXPECT_EQ(box.GetState(), expected);
    }
    for (int repetition = 0; repetition < 3; ++repetition) HoldKey(NKey::Enter);
    EXPECT_EQ(box.GetState(), NCheckBoxState::On);
    EXPECT_EQ(changes.count, 4);
    other.TakeFocus();
    box.TakeFocus();
    HoldKey(NKey::Enter);
    EXPECT_EQ(changes.count, 4) << "it was not pressed for this box";

    box.isThreeState = false;
    box.SetState(NCheckBoxState::Grayed);
    Click(box);
    EXPECT_EQ(box.GetState(), NCheckBoxState::Off);
}

TEST_F(NCheckBoxTest, SwitchesAVariable) {
    bool isOn = true;
    NCheckBox& box = AddBox(0, &isOn);
    Show();
    EXPECT_TRUE(box.IsOn());
    Click(box);
    EXPECT_FALSE(isOn);

    NCheckBoxState state = NCheckBoxState::On;
    box.BindState(&state);
    box.isThreeState = true;
    Click(box);
    EXPECT_EQ(state, NCheckBoxState::Grayed);
    state = NCheckBoxState::Off;
    EXPECT_FALSE(box.IsOn());
}

TEST_F(NCheckBoxTest, IsAloneInItsGroup) {
    NCheckBoxGroup group;
    NCheckBox* boxes[] = {&AddBox(0, true), &AddBox(1, true), &AddBox(2)};
    for (NCheckBox* box : boxes) group.Add(*box);
    Show();
    EXPECT_FALSE(boxes[1]->IsOn());
    for (int click = 0; click < 2; ++click) {
        Click(*boxes[2]);
        EXPECT_EQ(group.GetChecked(), boxes[2]);
        EXPECT_FALSE(boxes[0]->IsOn());
        EXPECT_TRUE(boxes[2]->IsOn());
    }
}

TEST_F(NCheckBoxTest, TakesAnyNumber) {
    NCheckBox& box = AddBox(0, true);
    const auto load = [&box](const char* state) {
        NXMLItem item;
        if (state) item.SetAttribute("check", NString::Borrow(state));
        box.LoadState(item);
        return box.GetState();
    };
    EXPECT_EQ(load("9"), NCheckBoxState::Grayed);
    EXPECT_EQ(load("-1"), NCheckBoxState::Off);
    EXPECT_EQ(load(nullptr), NCheckBoxState::On);

    auto state = static_cast<NCheckBoxState>(7);
    box.BindState(&state);
    EXPECT_EQ(box.GetState(), NCheckBoxState::Grayed);
}
