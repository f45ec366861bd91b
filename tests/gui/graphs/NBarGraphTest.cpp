#include <gmock/gmock.h>

#include "gui/graphs/NBarGraph.h"
#include "gui/graphs/NGraphEditor.h"
#include "tests/gui/controls/ControlTest.h"

using testing::ElementsAre;
using testing::FloatNear;

class NBarGraphTest : public ControlTest {
protected:
    NBarGraphTest() {
        editor.SetSize({400, 300});
        editor.AddGraph(graph);
        Show();
    }

    NPoint At(double x, double y) const { return editor.GetMapping(graph.GetRange()).ToNearestPixel({x, y}); }

    std::vector<float> values = {0, 0, 0, 0};
    NBarGraph graph{
        {.get = [this] { return values; },
         .replace = [this](int first, auto drawn) { std::ranges::copy(drawn, values.begin() + first); },
         .minimum = -1,
         .baseline = 0.25}};
    NGraphEditor& editor = window.Add<NGraphEditor>("bars");
};

TEST_F(NBarGraphTest, IsDrawnWithTheMouse) {
    constexpr float pixel = 0.01f;
    const auto isNear = [](float value) { return FloatNear(value, pixel); };
    Press(editor, At(0.5, 0.8));
    EXPECT_THAT(values, ElementsAre(isNear(0.8f), 0, 0, 0));
    MoveMouse(editor, At(2.5, 0.2));  // so quickly that it skips one
    EXPECT_THAT(values, ElementsAre(isNear(0.8f), isNear(0.5f), isNear(0.2f), 0));
    MoveMouse(editor, At(2.5, 0.2) + NPoint{0, 900});
    MoveMouse(editor, At(0.5, -1) + NPoint{-900, 0});
    Release();
    EXPECT_THAT(values, ElementsAre(-1, -1, -1, 0));
    MoveMouse(editor, At(3.5, 1));
    EXPECT_EQ(values[3], 0) << "the button is up";

    Press(editor, At(1.5, 1), NMouseButton::Right);
    MoveMouse(editor, At(2.5, 1));
    Release(NMouseButton::Right);
    EXPECT_THAT(values, ElementsAre(-1, 0.25f, 0.25f, 0));
}

/** 2000 bars in some 350 columns: one that reaches high is seen wherever it is. */
TEST_F(NBarGraphTest, ShowsTheHighestWhereBarsAreNarrow) {
    const auto getRow = [this] {
        editor.Invalidate();
        Pump();
        const NPoint start = At(0, 0.9) + editor.GetWindowOrigin();
        const NColor* const row = window.GetPicture().GetRow(start.y) + start.x;
        return std::vector(row, row + 340);
    };
    values.assign(2000, 0.25f);
    const std::vector<NColor> before = getRow();
    values[1003] = 1;
    const std::vector<NColor> after = getRow();
    int changes = 0;
    for (std::size_t column = 0; column < before.size(); ++column) changes += after[column] != before[column];
    EXPECT_EQ(changes, 1);
}
