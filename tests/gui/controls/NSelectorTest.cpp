#include "gui/controls/NSelector.h"
#include "tests/gui/controls/ControlTest.h"
#include "values/NValueChoice.h"

using NSelectorTest = ControlTest;

TEST_F(NSelectorTest, GoesWithItsValue) {
    NValueList shape(0, {"A", "B", "C", "D", "E"});
    auto& selector = window.Add<NSelector>("selector", &shape);
    Counter changes;
    selector.OnNotify.Connect<&Counter::Add>(&changes);
    selector.SetSize({102, 20});
    Show();
    Click(selector, {61, 5});  // the cells are 20, 20, 20, 21 and 21 wide
    EXPECT_EQ(shape.Get(), 3);
    Click(selector, {80, 5});
    EXPECT_EQ(changes.count, 1);
    TypeKey(NKey::Left);
    EXPECT_EQ(shape.Get(), 2);
    for (int i = 0; i < 4; ++i) TypeKey(NKey::Left);
    EXPECT_EQ(shape.Get(), 0);

    shape.Set(4);
    selector.Actualise();
    EXPECT_EQ(selector.GetSelected(), 4);
    NXMLItem state;
    state.SetAttribute("selected", 77);
    selector.LoadState(state);
    EXPECT_EQ(selector.GetSelected(), 4);
    selector.SetValue(nullptr);
    EXPECT_EQ(selector.GetContentSize(), (NSize{0, 2}));
}
