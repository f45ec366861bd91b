#include <sstream>

#include "audiogui/NEnvelopeGraph.h"
#include "core/NLock.h"
#include "gui/controls/NZoomer.h"
#include "gui/graphs/NScales.h"
#include "tests/gui/controls/ControlTest.h"

using Point = NEnvelope::ControlPoint;
using Type = NEnvelopePointType;

/** A plot with 400 pixels across and 200 up, whose grid has lines at each 5 %. */
class NEnvelopeGraphTest : public ControlTest {
protected:
    NEnvelopeGraphTest() {
        editor.horizontal.marks = editor.vertical.marks = &marks;
        editor.SetSize({500, 300});
        graph.SetSource({envelope, lock});
        editor.AddGraph(graph);
        Show();
        editor.SetSize(editor.GetSize() - editor.GetArea().Size() + NSize{401, 201});
        Pump();
    }

    NPoint At(NPointF place) const { return editor.GetMapping(graph.GetRange()).ToNearestPixel(place); }

    /** All that a user sees of the points: "0.5,1 *" is a selected one. */
    std::string Describe() const {
        std::ostringstream text;
        const auto add = [&text](const std::string& name, double value) {
            const double rounded = std::round(value * 1000) / 1000;
            if (name.size() < 3 || rounded != 0) text << name << rounded;
        };
        for (const Point& point : envelope.points) {
            add(text.view().empty() ? "" : "  ", point.x);
            add(",", point.y);
            add(" bent ", point.curvature);
            add(" to ", point.curvatureX);
            add(" round ", point.smoothX1);
            if (point.Has(Point::IsSelected)) text << " *";
        }
        return text.str();
    }

    struct Gesture {
        std::vector<NPointF> path;  // from the press to the release
        int key = 0;                // that is held
        int button = NMouseButton::Left;
    };
    void Make(const Gesture& gesture) {
        if (gesture.key) HoldKey(gesture.key);
        Press(editor, At(gesture.path.front()), gesture.button);
        for (const NPointF place : gesture.path) MoveMouse(editor, At(place));
        Release(gesture.button);
        if (gesture.key) ReleaseKey(gesture.key);
    }
    void DoubleClick(NPointF place) {
        Click(editor, At(place));
        screen.Press();
        Pump();
        Release();
    }

    NEnvelope envelope;
    NLock lock;
    const NAxisRenderer marks = NPercentScale(0, 100, 20);
    NEnvelopeGraph graph;
    NGraphEditor& editor = window.Add<NGraphEditor>("envelope");
};

TEST_F(NEnvelopeGraphTest, ChangesWithTheMouse) {
    constexpr std::uint8_t plain = Point().flags, selected = plain | Point::IsSelected,
                           locked = plain | Point::IsLocked, onEdge = plain | Point::FixesX;
    constexpr int right = NMouseButton::Right, middle = NMouseButton::Middle;
    const std::vector<Point> hill = {{.x = 0.2, .y = 0.2}, {.x = 0.5, .y = 0.5}, {.x = 0.8, .y = 0.2}};
    const std::vector<Point> pair = {{.x = 0.2, .y = 0.2},
                                     {.x = 0.6, .y = 0.5, .flags = selected},
                                     {.x = 0.8, .y = 0.6, .flags = selected}};
    const std::vector<Point> slope = {{.x = 0.2, .y = 0.9}, {.x = 0.6, .y = 0.5}};
    const std::vector<Point> crowd = {{.x = 0, .y = 0.1}, {.x = 0.3, .y = 0.2}, {.x = 0.6, .y = 0.3}};
    const std::vector<Point> kept = {{.x = 0, .y = 0, .flags = onEdge},
                                     {.x = 0.4, .y = 0.5, .flags = locked},
                                     {.x = 0.6, .y = 0.5},
                                     {.x = 1, .y = 0, .flags = onEdge}};
    const struct {
        const char* name;
        std::vector<Point> before;
        Gesture gesture;
        const char* after;
    } cases[] = {
        {"point", hill, {{{0.5, 0.5}, {0.6, 0.8}}}, "0.2,0.2  0.6,0.8  0.8,0.2"},
        {"point past another", hill, {{{0.5, 0.5}, {0.9, 0.5}}}, "0.2,0.2  0.8,0.2  0.9,0.5"},
        {"point slowly", hill, {{{0.5, 0.5}, {0.75, 1}}, NKey::Shift}, "0.2,0.2  0.51,0.51  0.8,0.2"},
        {"point on the edge", kept, {{{0, 0}, {0.2, 0.3}}}, "0,0.3  0.4,0.5  0.6,0.5  1,0"},
        {"point onto the edge", crowd, {{{0.3, 0.2}, {-0.1, 0.2}}}, "0,0.1  0,0.2  0.6,0.3"},
        {"selection", pair, {{{0.6, 0.5}, {0.7, 0.6}}}, "0.2,0.2  0.7,0.6 *  0.9,0.7 *"},
        {"selection to the end", pair, {{{0.6, 0.5}, {0.95, 0.5}}}, "0.2,0.2  0.8,0.5 *  1,0.6 *"},
        {"and back", pair, {{{0.6, 0.5}, {1, 1}, {0.6, 0.5}}}, "0.2,0.2  0.6,0.5 *  0.8,0.6 *"},
        {"line", hill, {{{0.3, 0.3}, {0.3, 0.5}}}, "0.2,0.4  0.5,0.7  0.8,0.2"},
        {"line slowly", hill, {{{0.3, 0.3}, {0.3, 0.8}}, NKey::Shift}, "0.2,0.21  0.5,0.51  0.8,0.2"},
        {"line to the top", slope, {{{0.3, 0.8}, {0.3, 1}}}, "0.2,1  0.6,0.6"},
        {"and back", slope, {{{0.3, 0.8}, {0.3, 1}, {0.3, 0.8}}}, "0.2,0.9  0.6,0.5"},
        {"line with a locked end", kept, {{{0.45, 0.5}, {0.45, 0.9}}}, "0,0  0.4,0.5  0.6,0.5  1,0"},
        {"circle", hill, {{{0.35, 0.35}, {0.35, 0.55}}}, "0.2,0.2 bent -0.2  0.5,0.5  0.8,0.2"},
        {"circle of a falling line",
         hill,
         {{{0.65, 0.35}, {0.65, 0.55}}},
         "0.2,0.2  0.5,0.5 bent 0.2  0.8,0.2"},
        {"free circle",
         {{.x = 0.2, .y = 0.2, .type = Type::Free1}, {.x = 0.6, .y = 0.6}},
         {{{0.4, 0.4}, {0.3, 0.5}}},
         "0.2,0.2 bent 0.5 to -0.5  0.6,0.6"},
        {"circle of a level line",
         {{.x = 0.2, .y = 0.5, .type = Type::Free1, .curvature = 0.1}, {.x = 0.6, .y = 0.5}},
         {{{0.4, 0.5}, {0.4, 0.9}}},
         "0.2,0.5 bent 0.1  0.6,0.5"},
        {"controller", hill, {{{0.515, 0.5}, {0.575, 0.5}}}, "0.2,0.2  0.5,0.5 round 0.5  0.8,0.2"},
        {"left controller", hill, {{{0.485, 0.5}, {0.1, 0.5}}}, "0.2,0.2  0.5,0.5 round 1  0.8,0.2"},
        {"rectangle", pair, {{{0.1, 0.1}, {0.65, 0.55}}}, "0.2,0.2 *  0.6,0.5 *  0.8,0.6"},
        {"another one", pair, {{{0.3, 0.1}, {0.1, 0.3}}, NKey::Shift}, "0.2,0.2 *  0.6,0.5 *  0.8,0.6 *"},
        {"a locked point", kept, {{{0.4, 0.5}, {0.5, 0.8}}}, "0,0  0.4,0.5 *  0.6,0.5  1,0"},
        {"pen",
         hill,
         {{{0.3, 0.5}, {0.4, 0.8}, {0.7, 0.8}}, NKey::Control},
         "0.2,0.2  0.3,0.5  0.4,0.8  0.7,0.8  0.8,0.2"},
        {"middle button", hill, {{{0.7, 0.8}, {0.4, 0.8}}, 0, middle}, "0.2,0.2  0.4,0.8  0.7,0.8  0.8,0.2"},
        {"straight pen",
         hill,
         {{{0.3, 0.1}, {0.4, 0.2}, {0.5, 0.3}, {0.6, 0.4}}, NKey::Control},
         "0.2,0.2  0.3,0.1  0.6,0.4  0.8,0.2"},
        {"pen over all", kept, {{{0, 0.8}, {1, 0.8}}, NKey::Control}, "0,0.8  0.4,0.5  1,0.8"},
        {"eraser", hill, {{{0.4, 0.9}, {0.9, 0.9}}, NKey::Control, right}, "0.2,0.2"},
        {"eraser over all", kept, {{{0, 0.8}, {1, 0.8}}, NKey::Control, right}, "0,0  0.4,0.5  1,0"},
    };
    for (const auto& [name, before, gesture, after] : cases) {
        SCOPED_TRACE(name);
        envelope.points = before;
        Make(gesture);
        EXPECT_EQ(Describe(), after);
    }
}

TEST_F(NEnvelopeGraphTest, DrawsAnEnvelopeOfItsOwnWithoutAnother) {
    graph.ClearSource();
    DoubleClick({0.5, 0.5});
    EXPECT_EQ(graph.GetEnvelope().points.size(), 1u);
    EXPECT_EQ(envelope, NEnvelope());
    graph.ClearSource();
    EXPECT_EQ(graph.GetEnvelope(), NEnvelope());
}

TEST_F(NEnvelopeGraphTest, ShowsControllersOfPointsOutOfSight) {
    envelope.points = {{.x = 0.2, .y = 0.5}, {.x = 0.5, .y = 0.5, .smoothX1 = 1}, {.x = 0.8, .y = 0.5}};
    Find<NZoomer>(editor, "ZoomerX").SetVisible({0.55, 0.4});
    Make({{{0.6, 0.5}, {0.575, 0.5}}});
    EXPECT_EQ(Describe(), "0.2,0.5  0.5,0.5 round 0.5  0.8,0.5");
}

TEST_F(NEnvelopeGraphTest, SnapsToTheGrid) {
    envelope.points = {{.x = 0.5, .y = 0.5}};
    envelope.snapsToGridX = envelope.snapsToGridY = true;
    Make({{{0.5, 0.5}, {0.62, 0.73}}});
    EXPECT_EQ(Describe(), "0.6,0.75");
    Make({{{0.6, 0.75}, {0.7, 0.75}}, NKey::Shift});
    EXPECT_EQ(Describe(), "0.604,0.75");

    envelope.unitsX = 16;
    editor.Invalidate();
    Pump();
    Make({{{0.604, 0.75}, {0.68, 0.75}}});
    EXPECT_DOUBLE_EQ(envelope.points[0].x, 10 / 15.0);

    // A point for each line that the pen passes.
    envelope.unitsX = 5;
    envelope.points.clear();
    Make({{{0.1, 0.2}, {0.8, 0.9}}, NKey::Control});
    EXPECT_EQ(Describe(), "0,0.2  0.25,0.45  0.5,0.7  0.75,0.9");
}

/** Whether the mouse is slow or quick, the curve stays with it, and needs few points. */
TEST_F(NEnvelopeGraphTest, FollowsThePen) {
    const auto wave = [](double x) { return 0.5 + 0.4 * std::sin(8 * x); };
    for (const double step : {0.0025, 0.01, -0.0025, -0.02}) {
        SCOPED_TRACE(step);
        envelope.points.clear();
        HoldKey(NKey::Control);
        double x = step > 0 ? 0 : 1;
        Press(editor, At({x, wave(x)}));
        for (; x >= 0 && x <= 1; x += step) MoveMouse(editor, At({x, wave(x)}));
        Release();
        ReleaseKey(NKey::Control);

        double farthest = 0;
        for (int column = 10; column < 390; ++column) {
            const double place = column / 400.0;
            farthest = std::max(farthest, std::abs(envelope.GetValueAt(place) - wave(place)));
        }
        EXPECT_LE(farthest * 200, 2);  // pixels
        EXPECT_LE(envelope.points.size(), 40);
    }
}

TEST_F(NEnvelopeGraphTest, AnswersToDoubleClicks) {
    const std::vector<Point> points = {{.x = 0.2, .y = 0.2, .curvature = 0.4},
                                       {.x = 0.6, .y = 0.5, .smoothX1 = 0.5, .smoothX2 = 0.5},
                                       {.x = 0.9, .y = 0.2, .flags = Point().flags | Point::IsLocked}};
    const struct {
        const char* name;
        NPointF place;
        const char* after;
    } cases[] = {
        {"point", {0.6, 0.5}, "0.2,0.2 bent 0.4  0.9,0.2"},
        {"locked point", {0.9, 0.2}, "0.2,0.2 bent 0.4  0.6,0.5 round 0.5  0.9,0.2 *"},
        {"controller", {0.64, 0.5}, "0.2,0.2 bent 0.4  0.6,0.5  0.9,0.2"},
        {"elsewhere", {0.4, 0.8}, "0.2,0.2 bent 0.4  0.4,0.8  0.6,0.5 round 0.5  0.9,0.2"},
    };
    for (const auto& [name, place, after] : cases) {
        SCOPED_TRACE(name);
        envelope.points = points;
        DoubleClick(place);
        EXPECT_EQ(Describe(), after);
    }

    envelope.points.clear();
    Click(editor, At({0.5, 0.5}));
    screen.Press();
    Pump();
    MoveMouse(editor, At({0.6, 0.7}));
    Release();
    EXPECT_EQ(Describe(), "0.6,0.7");

    // There may be no more points, and no fewer.
    graph.fewestPoints = graph.mostPoints = 1;
    DoubleClick({0.2, 0.2});
    DoubleClick({0.6, 0.7});
    EXPECT_EQ(Describe(), "0.6,0.7");
}

/** In drawing mode the pen is all that there is. */
TEST_F(NEnvelopeGraphTest, AsksForTheMenuOfWhatIsUnderTheMouse) {
    constexpr std::uint8_t selected = Point().flags | Point::IsSelected;
    const std::vector<Point> points = {{.x = 0.2, .y = 0.2},
                                       {.x = 0.4, .y = 0.8, .flags = selected},
                                       {.x = 0.6, .y = 0.2},
                                       {.x = 0.8, .y = 0.8, .flags = selected}};
    const struct {
        const char* name;
        NPointF place;
        std::vector<int> indices;
        bool canInsert = true;
    } cases[] = {{"point", {0.2, 0.2}, {0}, false}, {"selected point", {0.4, 0.8}, {1, 3}, false},
                 {"circle", {0.3, 0.5}, {0}},       {"controller", {0.615, 0.2}, {2}},
                 {"line", {0.45, 0.65}, {1, 2}},    {"elsewhere", {0.1, 0.9}, {1, 3}}};
    std::optional<NEnvelopeGraph::MenuRequest> request;
    graph.showMenu = [&](const NEnvelopeGraph::MenuRequest& asked) { request = asked; };
    envelope.points = points;
    for (const auto& [name, place, indices, canInsert] : cases) {
        SCOPED_TRACE(name);
        Click(editor, At(place), NMouseButton::Right);
        ASSERT_TRUE(request);
        EXPECT_EQ(request->targets.indices, indices);
        EXPECT_EQ(request->canInsert, canInsert);
        EXPECT_EQ(request->position, At(place));
        request.reset();
    }
    envelope.isInDrawingMode = true;
    Click(editor, At({0.2, 0.2}), NMouseButton::Right);
    EXPECT_EQ(request->targets.indices, (std::vector{1, 3}));
    EXPECT_TRUE(request->canInsert);
}

TEST_F(NEnvelopeGraphTest, ChangesSelectedPointsWithWheelAndKeys) {
    constexpr std::uint8_t plain = Point().flags, selected = plain | Point::IsSelected;
    envelope.points = {{.x = 0, .y = 0.2, .flags = selected | Point::FixesX},
                       {.x = 0.3, .y = 0.5, .flags = selected},
                       {.x = 0.5, .y = 0.2, .flags = selected | Point::IsLocked},
                       {.x = 0.8, .y = 0.5}};
    MoveMouse(editor, At({0.3, 0.5}));
    TurnWheel(2);
    EXPECT_EQ(Describe(), "0,0.2 round 0.1 *  0.3,0.5 round 0.1 *  0.5,0.2 *  0.8,0.5");
    EXPECT_EQ(envelope.points[1].smoothX2, envelope.points[1].smoothX1) << "where the sides are locked";
    MoveMouse(editor, At({0.8, 0.5}));
    TurnWheel(1);
    TurnWheel(-3);
    EXPECT_EQ(Describe(), "0,0.2 round 0.1 *  0.3,0.5 round 0.1 *  0.5,0.2 *  0.8,0.5");

    Click(editor, At({0.8, 0.5}));
    HoldKey(NKey::Delete);  // what its release does is up to the host
    EXPECT_EQ(Describe(), "0,0.2 round 0.1 *  0.5,0.2 *  0.8,0.5");
    ReleaseKey(NKey::Delete);
    HoldKey(NKey::Control);
    HoldKey('A');
    EXPECT_EQ(Describe(), "0,0.2 round 0.1 *  0.5,0.2 *  0.8,0.5 *");
}

/** A preset or the host may come between the moves of a drag, and so may the user. */
TEST_F(NEnvelopeGraphTest, LeavesAloneWhatOthersHaveChanged) {
    const std::vector<Point> others = {{.x = 0.1, .y = 0.1}};
    for (const int key : {0, int{NKey::Control}, int{NKey::Shift}}) {
        envelope.points = {{.x = 0.2, .y = 0.2}, {.x = 0.5, .y = 0.5}};
        if (key) HoldKey(key);
        Press(editor, At({0.5, 0.5}));
        MoveMouse(editor, At({0.6, 0.6}));
        envelope.points = others;
        MoveMouse(editor, At({0.7, 0.7}));
        MoveMouse(editor, At({0.8, 0.8}));
        Release();
        if (key) ReleaseKey(key);
        EXPECT_EQ(envelope.points, others);
    }

    envelope.points = {{.x = 0.2, .y = 0.2}, {.x = 0.5, .y = 0.5}};
    NEnvelopeGraph::Targets targets = {envelope, {0, 1}};
    const auto lockPoint = [](Point& point) { point.Set(Point::IsLocked, true); };
    EXPECT_TRUE(graph.EditPoints(targets, lockPoint));
    envelope.points = others;
    EXPECT_FALSE(graph.EditPoints(targets, lockPoint));
    EXPECT_EQ(envelope.points, others);
}

TEST_F(NEnvelopeGraphTest, FollowsTheTargetsOfAChange) {
    envelope.points = {
        {.x = 0.1, .y = 0.1}, {.x = 0.2, .y = 0.2}, {.x = 0.5, .y = 0.3}, {.x = 0.9, .y = 0.4}};
    NEnvelopeGraph::Targets targets = {envelope, {0, 1, 3}};
    graph.Edit(targets, &NEnvelope::Distribute);
    EXPECT_EQ(Describe(), "0.1,0.1  0.5,0.2  0.5,0.3  0.9,0.4");
    graph.EditPoints(targets, [](Point& point) { point.y = 1; });
    EXPECT_EQ(Describe(), "0.1,1  0.5,1  0.5,0.3  0.9,1");
}
