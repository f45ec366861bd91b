#include "gui/controls/NVector2DEditor.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

using NVector2DEditorTest = ControlTest;

TEST_F(NVector2DEditorTest, PointsToTheMouse) {
    NPointF direction = {3, 4};
    auto& editor = window.Add<NVector2DEditor>("editor");
    editor.SetSize({65, 65});
    editor.BindVector(&direction);
    EXPECT_EQ(direction, (NPointF{0.6, 0.8}));
    Show();
    Press(editor, {50, 32});
    EXPECT_EQ(direction, (NPointF{1, 0}));
    MoveMouse(editor, {32, 200});
    EXPECT_EQ(direction, (NPointF{0, 1}));
    editor.isUpwards = true;
    MoveMouse(editor, {32, 201});
    EXPECT_EQ(direction, (NPointF{0, -1}));
    MoveMouse(editor, {32, 32});
    EXPECT_EQ(direction, (NPointF{0, 0}));
    Release();
    MoveMouse(editor, {50, 32});
    EXPECT_EQ(direction, (NPointF{0, 0}));
    editor.BindVector(nullptr);
}

TEST_F(NVector2DEditorTest, ReadsEitherSeparator) {
    window.LoadFromXML(
        ParseDefinition(R"(<window><vector2deditor value="3,4"/><vector2deditor value="3;4"/></window>)"));
    for (const NControl* child : window.GetChildren()) {
        EXPECT_EQ(dynamic_cast<const NVector2DEditor&>(*child).GetVector(), (NPointF{0.6, 0.8}));
    }
}
