#include "gui/controls/NSwitcher.h"
#include "gui/controls/NValueButton.h"
#include "gui/controls/NValueMenu.h"
#include "gui/lists/NMenu.h"
#include "tests/gui/controls/ControlTest.h"
#include "values/NValueChoice.h"

class NValueMenuTest : public ControlTest {
protected:
    static std::unique_ptr<NValueList> MakeChoice(std::initializer_list<const char*> names) {
        NStringList list;
        for (const char* name : names) list.Add(NString::Borrow(name));
        return std::make_unique<NValueList>(0, std::move(list));
    }
    NWindow* GetMenu() const { return window.FindTopShownOwnedWindow(); }
};

TEST_F(NValueMenuTest, ChoosesAStep) {
    auto& button = window.Add<NValueButton>("button", MakeChoice({"Peak", "RMS", "Loudness"}));
    Counter changes;
    button.OnNotify.Connect<&Counter::Add>(&changes);
    Show();
    Click(button);
    ASSERT_NE(dynamic_cast<NMenu*>(GetMenu()), nullptr);
    TypeKey(NKey::Down);
    TypeKey(NKey::Enter);
    EXPECT_EQ(GetMenu(), nullptr);
    EXPECT_EQ(button.GetText(), "RMS");
    EXPECT_EQ(changes.count, 1);

    Click(button);
    TypeKey(NKey::Escape);
    EXPECT_EQ(button.GetText(), "RMS");
}

TEST_F(NValueMenuTest, TakesNoStepForRichText) {
    auto& button = window.Add<NValueButton>("button", MakeChoice({"Off", "<1>"}));
    Show();
    Click(button);
    auto& menu = dynamic_cast<NMenu&>(*GetMenu());
    NDrawer drawer = menu.GetMeasuringDrawer();
    const auto measure = [&](int step) {
        return menu.GetItem(step).GetContent()->CalcSizeWithBorders(drawer).width;
    };
    EXPECT_EQ(measure(1), measure(0));
}

TEST_F(NValueMenuTest, StaysClosedWhileTheEnterThatHasChosenIsHeld) {
    window.Add<NSwitcher>("switcher", MakeChoice({"Peak", "RMS", "Loudness"}));
    Show();
    TypeKey(NKey::Enter);
    EXPECT_NE(GetMenu(), nullptr);
    for (int repetition = 0; repetition < 2; ++repetition) HoldKey(NKey::Enter);
    EXPECT_EQ(GetMenu(), nullptr);
}

TEST_F(NValueMenuTest, ShowsManyOfOneKindInColumns) {
    auto& switcher = window.Add<NSwitcher>(
        "switcher",
        MakeChoice({"Sine", "Saw 1", "Saw 2", "Saw 3", "Saw 4", "Saw 5", "Noise", "1",  "2",  "3",
                    "4",    "5",     "6",     "7",     "8",     "9",     "10",    "11", "12", "13"}));
    Show();
    TypeKey(NKey::Enter);
    NWindow* const menu = GetMenu();
    ASSERT_NE(menu, nullptr);
    EXPECT_EQ(dynamic_cast<NMenu*>(menu), nullptr);
    ASSERT_EQ(menu->GetLayouts().Count(), 3);
    EXPECT_EQ(menu->GetLayouts()[1]->GetControls().Count(), 5);

    Click(*menu->GetLayouts()[1]->GetControls()[2]);
    EXPECT_EQ(switcher.GetText(), "Saw 3");
}
