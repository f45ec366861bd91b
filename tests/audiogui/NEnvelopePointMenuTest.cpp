#include "audiogui/NEnvelopePointMenu.h"
#include "core/NLock.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NSelector.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/graphs/NScales.h"
#include "tests/Texts.h"
#include "tests/gui/dialogs/DialogTest.h"

using Point = NEnvelope::ControlPoint;

/** The menu for points of a curve that begins and ends at fixed places. */
class NEnvelopePointMenuTest : public DialogTest {
protected:
    NEnvelopePointMenuTest() {
        envelope.AddBoundaryPoints(0, 0);
        envelope.points.insert(envelope.points.begin() + 1,
                               {{.x = 0.1, .y = 0.5, .curvature = 0.5, .smoothX1 = 0.5},
                                {.x = 0.2, .y = 0.5},
                                {.x = 0.3, .y = 0.5, .flags = Point::IsLocked}});
        graph.SetSource({envelope, lock});
        window.SetClientControl(&editor);
        editor.horizontal.marks = editor.vertical.marks = &marks;
        editor.AddGraph(graph);
        window.InvalidateStyleLayout();  // it is open already
        Pump();
    }
    NEnvelopePointMenu& Open(std::vector<int> points, bool canInsert = true) {
        menu.reset();
        menu = std::make_unique<NEnvelopePointMenu>(
            graph, NEnvelopeGraph::MenuRequest{{envelope, std::move(points)}, {50, 50}, canInsert});
        menu->Show();
        Pump();
        return *menu;
    }
    void PressButton(const NControl& parent, const NString& name) {
        Find<NButton>(parent, name).Press({});
        Pump();
    }
    void Toggle(const NString& name) {
        Find<NCheckBox>(*menu, name).Toggle();
        Pump();
    }
    NWindow& GetNewestWindow() const { return *windows.GetWindows()[windows.GetWindows().Count() - 1]; }

    NEnvelope envelope;
    NLock lock;
    NEnvelopeGraph graph;
    const NAxisRenderer marks = NPercentScale(0, 100, 20);
    NGraphEditor& editor = window.Add<NGraphEditor>("graph");
    std::unique_ptr<NEnvelopePointMenu> menu;
};

TEST_F(NEnvelopePointMenuTest, OffersWhatThePointsAllow) {
    struct Case {
        std::vector<int> points;
        bool canInsert;
        NString title;
        std::string missing;
    };
    const Case cases[] = {
        {{0, 1, 2, 3, 4}, true, "Properties of all points", ""},
        {{1, 2, 3}, true, "Properties of 3 points", ""},
        {{1, 2}, true, "Properties of 2 points", "Distribute points,"},
        {{1}, false, "Point properties", "Insert point,Distribute points,"},
    };
    for (const auto& [points, canInsert, title, missing] : cases) {
        const NWindow& opened = Open(points, canInsert);
        EXPECT_EQ(opened.GetCaption(), title);
        std::string found;
        for (const char* name :
             {"Insert point", "Step sequencer", "Distribute points", "Randomize", "Clear points"})
            if (!Has(opened, NString::Copy(name))) found += std::string(name) + ",";
        EXPECT_EQ(found, missing);
    }
    envelope.points.clear();
    const NWindow& opened = Open({});
    EXPECT_EQ(opened.GetCaption(), "Properties of all points");
    EXPECT_TRUE(Find<NCheckBox>(opened, "Locked").IsOn());
    EXPECT_FALSE(Has(opened, "Randomize"));

    editor.horizontal.marks = nullptr;
    editor.Invalidate();
    Pump();
    EXPECT_FALSE(Has(Open({}), "Snap to grid X"));
    EXPECT_TRUE(Has(*menu, "Snap to grid Y"));
}

TEST_F(NEnvelopePointMenuTest, ChangesAllItsPoints) {
    const Point other = envelope.points[1];
    Open({2, 3});
    Toggle("Lock sides");
    Toggle("Faster smoothing");
    Find<NSelector>(*menu, "Value").SetSelected(static_cast<int>(NEnvelopePointType::Saw));
    Find<NSelector>(*menu, "Value").PostNotify();
    Pump();
    for (const int index : {2, 3}) {
        const Point& point = envelope.points[index];
        EXPECT_FALSE(point.Has(Point::LocksSides));
        EXPECT_EQ(point.smoothingType, NEnvelopeSmoothingType::Mode2);
        EXPECT_EQ(point.type, NEnvelopePointType::Saw);
    }
    EXPECT_EQ(envelope.points[1], other);

    Open({1});
    PressButton(*menu, "Clear curvature");
    PressButton(*menu, "Clear smoothing");
    Toggle("Locked");
    EXPECT_EQ(envelope.points[1].curvature, 0);
    EXPECT_EQ(envelope.points[1].smoothX1, 0);
    EXPECT_TRUE(envelope.points[1].Has(Point::IsLocked));
    Toggle("Drawing mode");
    EXPECT_TRUE(envelope.isInDrawingMode);
}

/** It goes on with its own points where they have changed places. */
TEST_F(NEnvelopePointMenuTest, MovesOnlyWhatIsFree) {
    const std::vector<Point> before = envelope.points;
    Open({0, 1, 2, 3, 4});
    PressButton(*menu, "Distribute points");
    EXPECT_EQ(envelope.points[1].x, 0.25);
    EXPECT_EQ(envelope.points[2], before[3]);  // locked, at 0.3
    EXPECT_EQ(envelope.points[3].x, 0.5);

    PressButton(*menu, "Randomize");
    EXPECT_NE(envelope.points[1].y, 0.5);
    EXPECT_EQ(envelope.points[2], before[3]);
    PressButton(*menu, "Clear points");
    ASSERT_EQ(envelope.points.size(), 3);  // with both ends
    EXPECT_EQ(envelope.points[1], before[3]);
    EXPECT_FALSE(menu->IsWindowVisible());
}

TEST_F(NEnvelopePointMenuTest, ClosesWhenItsPointsAreReplaced) {
    Open({1, 2});
    envelope.points = {{.x = 0.5, .y = 0.5}};
    const NEnvelope loaded = envelope;
    PressButton(*menu, "Randomize");
    EXPECT_EQ(envelope, loaded);
    EXPECT_FALSE(menu->IsWindowVisible());
}

TEST_F(NEnvelopePointMenuTest, ChoosesGrids) {
    Open({1});
    PressButton(Find(*menu, "Snap to grid Y"), "Menu");
    TypeKey(NKey::Down);  // from "Disable" to "3"
    TypeKey(NKey::Enter);
    EXPECT_EQ(envelope.unitsX, 0);
    EXPECT_EQ(envelope.unitsY, 3);
}

TEST_F(NEnvelopePointMenuTest, MakesTheEnvelopeOfSteps) {
    Start([this] { NEnvelopePointMenu(graph, {{envelope, {1}}, {50, 50}, true}).Run(); });
    NWindow& points = GetDialog();
    PressButton(points, "Step sequencer");
    EXPECT_FALSE(points.IsWindowVisible()) << "it would lie above the steps";
    NWindow& steps = GetDialog();
    ASSERT_EQ(steps.GetName(), "EnvelopeStepSequencerEditor");
    NControlValue& count = Find<NControlValue>(steps, "Count");
    count.SetText(*count.GetValue(), "4");
    Pump();
    EXPECT_EQ(envelope.points.size(), 5);  // not before it is confirmed
    envelope.points.pop_back();            // the host loads another envelope
    PressButton(steps, "okbutton");
    ASSERT_EQ(envelope.points.size(), 4);
    EXPECT_EQ(envelope.points[3].x, 0.75);
    EXPECT_EQ(envelope.points[3].type, NEnvelopePointType::Stairs);
    EXPECT_FALSE(IsRunning());
    EXPECT_EQ(graph.steps->count, 4);
}
