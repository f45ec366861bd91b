#include "core/NThread.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/graphs/NLineGraph.h"
#include "gui/graphs/NScales.h"
#include "tests/gui/controls/ControlTest.h"
#include "xml/NXMLItem.h"

/** An editor whose area is 101 pixels wide and high, with a line that can be dragged. */
class NGraphEditorTest : public ControlTest {
protected:
    NGraphEditorTest() {
        editor.horizontal.marks = &scale;
        editor.AddGraph(line);
        editor.SetSize({200, 200});
        Show();
        const NSize area = editor.GetArea().Size();
        editor.SetSize(editor.GetSize() + NSize{101, 101} - area);
        Pump();
    }

    /** Pixels from the lower left corner of the area. */
    NPoint At(int x, int y) const {
        const NRect area = editor.GetArea();
        return {area.left + x, area.bottom - y};
    }
    void ExpectView(double left, double right, double bottom, double top) {
        constexpr double tolerance = 1e-6;
        EXPECT_NEAR(editor.GetView(NAxis::X).start, left, tolerance);
        EXPECT_NEAR(editor.GetView(NAxis::X).end, right, tolerance);
        EXPECT_NEAR(editor.GetView(NAxis::Y).start, bottom, tolerance);
        EXPECT_NEAR(editor.GetView(NAxis::Y).end, top, tolerance);
    }
    void Drag(NPoint from, NPoint to) {
        Press(editor, from);
        MoveMouse(editor, to);
        Release();
    }

    const NAxisRenderer scale = NIntegerScale(0, 2, 1);
    double place = 0.5;
    NLineGraph line{NAxis::Y,
                    NStdColor::Green,
                    {[this] { return place; }, [this](double moved) { place = moved; },
                     [this] { return NString::FromDouble(place, 2); }}};
    NGraphEditor& editor = window.Add<NGraphEditor>("graph");
};

TEST_F(NGraphEditorTest, RepaintsLiveGraphsAlone) {
    struct PaintedGraph : NGraph {
        void Paint(NDrawer&) override { ++count; }
        int count = 0;
    };
    PaintedGraph live, still;
    live.isLive = true;
    editor.AddGraph(live);
    editor.AddGraph(still);
    Pump();
    const int before = still.count, liveBefore = live.count;
    editor.InvalidateLiveGraphs();
    for (int wait = 0; wait < 500 && live.count == liveBefore; ++wait) {
        NSleep(10);
        Pump();
    }
    EXPECT_EQ(live.count, liveBefore + 1);
    EXPECT_EQ(still.count, before);
    Drag(At(50, 50), At(50, 75));
    EXPECT_NEAR(place, 0.75, 0.01) << "the mouse goes through to the line";
}

TEST_F(NGraphEditorTest, ZoomsAndScrolls) {
    MoveMouse(editor, At(0, 100));
    TurnWheel(1);
    ExpectView(0, 0.8, 0.2, 1);
    TurnWheel(-1);
    ExpectView(0, 1, 0, 1);

    HoldKey(NKey::Alt);
    Drag(At(75, 25), At(25, 50));
    ExpectView(0.25, 0.75, 0.25, 0.5);
    HoldKey(NKey::Control);
    Drag(At(50, 0), At(0, 100));
    ExpectView(0.5, 1, 0, 0.25);
    ReleaseKey(NKey::Control);
    ReleaseKey(NKey::Alt);

    Click(editor, At(50, 10));
    screen.Type("1");
    Pump();
    ExpectView(0, 1, 0, 1);
    screen.Type("3");
    Pump();
    TypeKey(NKey::Right);
    TypeKey(NKey::Up);
    const double size = 0.75 * 0.75, start = (1 - size) / 2 + 0.15 * size;
    ExpectView(start, start + size, start, start + size);
}

TEST_F(NGraphEditorTest, LabelsStayBesideTheArea) {
    const auto getCorner = [&] {  // before the labels below the area
        constexpr int labelHeight = 20;
        const NBitmap& picture = window.GetPicture();
        const NPoint edge = editor.GetWindowOrigin() + At(0, 0);
        std::vector<NColor> pixels;
        for (int y = edge.y + 1; y <= edge.y + labelHeight; ++y)
            for (int x = editor.GetWindowOrigin().x; x < edge.x; ++x)
                pixels.push_back(picture.GetPixels()[y * picture.GetSize().width + x]);
        return pixels;
    };
    const auto before = getCorner();
    MoveMouse(editor, At(100, 100));
    TurnWheel(1);
    ExpectView(0.2, 1, 0.2, 1);  // the first mark lies beyond it
    EXPECT_TRUE(getCorner() == before);
}

TEST_F(NGraphEditorTest, LinesAreDragged) {
    Drag(At(10, 54), At(10, 80));  // too far away
    EXPECT_EQ(place, 0.5);
    Press(editor, At(10, 53));
    MoveMouse(editor, At(10, 80));
    EXPECT_DOUBLE_EQ(place, 0.8);
    EXPECT_EQ(line.GetHint(), "0.80");
    MoveMouse(editor, At(10, 300));
    EXPECT_EQ(place, 1);
    Release();
    MoveMouse(editor, At(10, 10));
    EXPECT_EQ(place, 1);
    EXPECT_EQ(line.GetHint(), "");
}

TEST_F(NGraphEditorTest, DragsEndWhenTheMouseIsTakenAway) {
    Press(editor, At(10, 50));
    windows.GetWindowSystem().ReleaseMouse();
    MoveMouse(editor, At(10, 80));
    EXPECT_EQ(place, 0.5);
    Release();

    for (const bool scrolls : {false, true}) {
        HoldKey(NKey::Alt);
        if (scrolls) HoldKey(NKey::Control);
        MoveMouse(editor, At(50, 20));
        TurnWheel(1);
        const auto before = editor.GetView(NAxis::X).start;
        Press(editor, At(50, 20));
        windows.GetWindowSystem().ReleaseMouse();
        MoveMouse(editor, At(20, 70));
        Release();
        EXPECT_EQ(editor.GetView(NAxis::X).start, before);
        if (scrolls) ReleaseKey(NKey::Control);
        ReleaseKey(NKey::Alt);
    }
}

TEST_F(NGraphEditorTest, LeavesDigitsToOthersWhenNothingCanBeZoomed) {
    Click(editor, At(50, 10));
    const auto isUsed = [&](char16_t digit) {
        return editor.DispatchEvent({.type = NSystemEvent::Character, .character = digit});
    };
    EXPECT_TRUE(isUsed('1'));
    editor.SetZoomable(false, false);
    EXPECT_FALSE(isUsed('1'));
}

TEST_F(NGraphEditorTest, SnapsToItsGrid) {
    EXPECT_DOUBLE_EQ(editor.SnapToGrid(NAxis::X, 0.47), 0.5);
    EXPECT_DOUBLE_EQ(editor.SnapToGrid(NAxis::X, 0.36), 0.375);
    EXPECT_EQ(editor.SnapToGrid(NAxis::X, 0.99), 1);
    EXPECT_TRUE(editor.HasGrid(NAxis::X));
    EXPECT_EQ(editor.SnapToGrid(NAxis::Y, 0.47), 0.47);  // which has no marks
    EXPECT_FALSE(editor.HasGrid(NAxis::Y));

    // A small part shows finer lines.
    MoveMouse(editor, At(47, 50));
    for (int notch = 0; notch < 12; ++notch) TurnWheel(1);
    EXPECT_NEAR(editor.SnapToGrid(NAxis::X, 0.47), 0.47, 0.01);
    EXPECT_FALSE(editor.HasGrid(NAxis::Y));
}
