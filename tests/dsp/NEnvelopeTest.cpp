#include <gmock/gmock.h>

#include "dsp/NEnvelopeComputer.h"

using testing::DoubleEq;

using testing::Pointwise;
using Point = NEnvelope::ControlPoint;
using Type = NEnvelopePointType;

static NEnvelope Through(std::vector<Point> points) {
    NEnvelope envelope;
    envelope.points = std::move(points);
    return envelope;
}

TEST(NEnvelope, HasACurveForEachType) {
    const struct {
        Type type;
        double curvature, curvatureX;
        double atFifth, atHalf, atEnd;  // a little before the end
    } cases[] = {
        {Type::Mode1, 0.5, 0, 0.12, 0.375, 1},
        {Type::Mode2, 0.5, 0, 0.1008, 0.28125, 1},
        {Type::Mode2, -0.5, 0, 0.3952, 0.71875, 1},
        {Type::Mode3, 0, 0, 0.2, 0.5, 1},
        {Type::Free1, 0, 0, 0.2, 0.5, 1},
        {Type::Free1, -1, 0, 0.04, 0.25, 1},
        {Type::Free1, 1, -1, 0.6944271, 0.9142136, 1},
        {Type::Double1, 0.5, 0, 0.1064, 0.5, 1},
        {Type::Smooth1, 0, 0, 0.104, 0.5, 1},
        {Type::Smooth2, 0, 0, 0.104, 0.5, 1},
        {Type::Stairs, 0.25, 0, 0, 0.5, 0.75},
        {Type::Pulses, 0, 0, 0, 1, 1},
        {Type::Pulses, 1, 0, 0, 1, 0},
        {Type::Saw, 0.25, 0, 0.8, 0, 1},
        {Type::Saw, -0.25, 0, 0.2, 1, 0},
        {Type::Triangles, 0, 0, 0.2, 0.5, 1},
        {Type::Sines, 0, 0, 0.0954915, 0.5, 1},
    };
    for (const auto& test : cases) {
        const NEnvelope envelope =
            Through({{.type = test.type, .curvature = test.curvature, .curvatureX = test.curvatureX},
                     {.x = 1, .y = 1}});
        EXPECT_NEAR(envelope.GetValueAt(0.2), test.atFifth, 1e-6) << static_cast<int>(test.type);
        EXPECT_NEAR(envelope.GetValueAt(0.5), test.atHalf, 1e-6) << static_cast<int>(test.type);
        EXPECT_NEAR(envelope.GetValueAt(1 - 1e-12), test.atEnd, 1e-5) << static_cast<int>(test.type);
        EXPECT_EQ(envelope.GetValueAt(1e300), 1);
    }
}

TEST(NEnvelope, ComputesSamplesAsSinglePositions) {
    const NEnvelope envelope = Through({{.x = 0.1, .y = 0.3, .type = Type::Stairs, .curvature = 0.4},
                                        {.x = 0.35, .y = 1, .curvature = 0.7, .smoothX1 = 0.5},
                                        {.x = 0.35, .y = 0.2, .type = Type::Smooth1},
                                        {.x = 0.8, .y = 0, .smoothX1 = 1},
                                        {.x = 0.9, .y = 0}});
    NEnvelopeComputer computer;
    computer.Prepare(envelope);
    EXPECT_DOUBLE_EQ(computer.SilenceStart(), 0.85);

    std::vector<double> samples(1000), expected;
    computer.Compute(samples.data(), -0.2, 0.0013, 1000);
    for (int i = 999; i >= 0; --i) expected.insert(expected.begin(), computer.GetValue(-0.2 + i * 0.0013));
    EXPECT_THAT(samples, Pointwise(DoubleEq(), expected));
}

TEST(NEnvelope, IsSilentAfterItsLastSoundWithPointsOfAnyType) {
    for (int type = 0; type <= static_cast<int>(NEnvelopePointType::Sines); ++type) {
        const NEnvelope::ControlPoint silent{.x = 0.5, .y = 0, .type = static_cast<NEnvelopePointType>(type)};
        if (silent.type == NEnvelopePointType::Smooth1) continue;  // swings below 0 first
        NEnvelopeComputer computer;
        computer.Prepare(Through({{.x = 0, .y = 1}, silent, {.x = 1, .y = 0}}));
        EXPECT_EQ(computer.SilenceStart(), 0.5) << type;
    }
}

TEST(NEnvelope, RoundsCornersByBezierCurves) {
    const NEnvelope envelope =
        Through({{.x = 0, .y = 0}, {.x = 0.4, .y = 0.4, .smoothX1 = 0.5}, {.x = 1, .y = 0.5}});
    const double start = 0.3, end = 0.5, endY = 0.4 + 0.1 / 6;
    for (const double t : {0.0, 0.1, 0.5, 0.9, 1.0}) {
        const auto bezier = [t](double a, double b, double c) {
            return (1 - t) * (1 - t) * a + 2 * t * (1 - t) * b + t * t * c;
        };
        EXPECT_NEAR(envelope.GetValueAt(bezier(start, 0.4, end)), bezier(start, 0.4, endY), 1e-9) << t;
    }
    EXPECT_NEAR(envelope.GetValueAt(0.29), 0.29, 1e-12);
}

TEST(NEnvelope, SwingsLittleBesideVerticalEnds) {
    for (const Type type : {Type::Mode3, Type::Free1})
        for (const double curvature : {-0.5, -0.2, 0.2, 0.5})
            for (const double curvatureX : {-1, 1}) {
                const Point bent{.type = type, .curvature = curvature, .curvatureX = curvatureX};
                Point middle = bent;
                middle.x = middle.y = 0.5;
                const NEnvelope envelopes[] = {
                    Through({{.type = Type::Smooth1}, middle, {.x = 1, .y = 1}}),
                    Through({bent, {.x = 0.5, .y = 0.5, .type = Type::Smooth1}, {.x = 1, .y = 1}}),
                    Through({bent, {.x = 0.5, .y = 0.5, .flags = 0, .smoothX2 = 1}, {.x = 1, .y = 1}})};
                for (const NEnvelope& envelope : envelopes)
                    for (double x = 0; x < 1; x += 0.01)
                        ASSERT_NEAR(envelope.GetValueAt(x), 0.5, 1) << static_cast<int>(type) << ' ' << x;
            }
}

TEST(NEnvelope, StaysLevelWhereOnlyThatSideOfACornerIsRounded) {
    for (const Type type : {Type::Mode1, Type::Mode3}) {
        const NEnvelope envelope = Through({{.y = 1, .type = type, .curvature = 0.3},
                                            {.x = 0.5, .y = 0.5, .flags = 0, .smoothX2 = 1},
                                            {.x = 1, .y = 0.5}});
        for (double x = 0.5; x < 1; x += 0.01) EXPECT_NEAR(envelope.GetValueAt(x), 0.5, 1e-12);
    }
}

/** Points from a damaged file: the curve must stay finite. */
TEST(NEnvelope, SurvivesOddPoints) {
    for (const Type type : {Type::Free1, Type::Smooth1, Type::Smooth2, Type::Sines}) {
        NEnvelope envelope =
            Through({{.x = 0.5, .y = 0, .type = type, .curvature = 1, .curvatureX = -1, .smoothX1 = 1},
                     {.x = 0.2, .y = 7, .type = type, .curvatureX = 1, .smoothX1 = 1},
                     {.x = 0.5 + 1e-7, .y = 1, .type = type, .smoothX1 = 1},
                     {.x = -3, .y = 1, .type = type, .curvature = -1}});
        envelope.ClampPoints();
        for (double x = -0.1; x < 1.1; x += 0.003) {
            EXPECT_LE(std::abs(envelope.GetValueAt(x)), 100) << static_cast<int>(type) << ' ' << x;
        }
    }
}

TEST(NEnvelope, KeepsPointsApart) {
    NEnvelope envelope = Through({{.x = 0.2, .y = 0.5}, {.x = 0.2, .y = 0.7}});
    envelope.ClampPoints();
    EXPECT_DOUBLE_EQ(envelope.points[0].x, 0.2 - 1e-10);
    envelope.points[0] = {.x = 0.2, .flags = Point::FixesX};
    envelope.ClampPoints();
    EXPECT_DOUBLE_EQ(envelope.points[1].x, 0.2 + 1e-10);
}

TEST(NEnvelope, KeepsAllPointsOfACrowd) {
    NEnvelope envelope = Through({{.x = 0, .y = 0.1},
                                  {.x = -3, .y = 0.2},
                                  {.x = 0, .y = 0.3},
                                  {.x = 7, .y = 0.4},
                                  {.x = 1, .y = 0.5, .flags = Point::FixesX}});
    envelope.ClampPoints();
    std::vector<double> heights;
    for (const Point& point : envelope.points) {
        heights.push_back(point.y);
        EXPECT_TRUE(point.x >= 0 && point.x <= 1);
    }
    EXPECT_THAT(heights, testing::ElementsAre(0.1, 0.2, 0.3, 0.4, 0.5));
    for (std::size_t i = 1; i < heights.size(); ++i)
        EXPECT_LT(envelope.points[i - 1].x, envelope.points[i].x);
}

TEST(NEnvelope, SavesPointsInFewAttributes) {
    const struct {
        Point point;
        std::vector<NString> attributes;
    } cases[] = {
        {{.x = 0.5}, {"Flags", "12", "x", "0.5"}},
        {{.curvature = 0.3}, {"c", "0.3", "Flags", "12", "Type", "Mode 2"}},
        {{.type = Type::Mode3, .curvature = 1.0 / 3}, {"c", "0.333333333333", "Flags", "12"}},
        {{.flags = 8, .smoothX1 = 0.4, .smoothX2 = 0.9, .smoothingType = NEnvelopeSmoothingType::Mode2},
         {"Flags", "8", "SmoothingType", "Mode 2", "SmoothX1", "0.4", "SmoothX2", "0.9"}},
    };
    for (const auto& test : cases) {
        NXMLItem item;
        Through({test.point}).StorePoints(NSaveTo(item), "Point");
        std::vector<NString> attributes;
        for (const NAttribute& attribute : item.subItems.front().attributes) {
            attributes.push_back(attribute.name);
            attributes.push_back(attribute.value);
        }
        EXPECT_THAT(attributes, testing::ElementsAreArray(test.attributes));

        NEnvelope loaded;
        loaded.StorePoints(NLoadFrom(item), "point");
        EXPECT_EQ(loaded.points[0].type, test.point.type);
        EXPECT_EQ(loaded.points[0].smoothX2, test.point.smoothX2);
    }
}

TEST(NEnvelope, ReadsOlderAndDamagedPoints) {
    NXMLItem item;
    item.SetAttribute("c", "2.5");
    item.SetAttribute("fixed", "1");
    item.SetAttribute("SmoothX1", "nan");
    Point point;
    point.Store(NLoadFrom(item));
    EXPECT_EQ(point.curvature, 1);
    EXPECT_EQ(point.type, Type::Mode3);
    EXPECT_EQ(point.flags, 13);
    EXPECT_EQ(point.smoothX1, 0);
}

TEST(NEnvelope, DescribesShapes) {
    const auto describe = [](Type type, double curvature) {
        return Point{.type = type, .curvature = curvature, .curvatureX = -0.1}.GetShapeText();
    };
    EXPECT_EQ(describe(Type::Mode1, 0.25), "25%");
    EXPECT_EQ(describe(Type::Free1, 0.25), "-10% x 25%");
    EXPECT_EQ(describe(Type::Saw, 0.25), "4 teeth");
    EXPECT_EQ(describe(Type::Saw, 0), "1 tooth");
    EXPECT_EQ(describe(Type::Smooth1, 0), "");
}

TEST(NEnvelope, ChangesOnlyPointsThatAreFree) {
    const std::vector<Point> points = {{.x = 0, .y = 0.5, .flags = Point::FixesX | Point::FixesY},
                                       {.x = 0.1, .y = 0.5},
                                       {.x = 0.2, .y = 0.5, .flags = Point::IsLocked},
                                       {.x = 0.6, .y = 0.5}};
    constexpr int all[] = {0, 1, 2, 3};
    NEnvelope envelope = Through(points);
    envelope.Distribute(all);
    EXPECT_DOUBLE_EQ(envelope.points[1].x, 0.2);
    EXPECT_EQ(envelope.points[2], points[2]);

    envelope = Through(points);
    envelope.Randomize(all);
    EXPECT_NE(envelope.points[1].y, 0.5);
    EXPECT_NEAR(envelope.points[1].y, 0.5, 0.1);
    EXPECT_EQ(envelope.points[0], points[0]);
    EXPECT_EQ(envelope.points[2], points[2]);

    envelope.Remove(all, 3);
    EXPECT_EQ(envelope.points.size(), 3);
    envelope.Remove(std::span(all).first(3));
    EXPECT_THAT(envelope.points, testing::ElementsAre(points[0], points[2]));
}

TEST(NEnvelope, NewPointsAreLikeTheOneBefore) {
    NEnvelope envelope = Through({{.x = 0.2, .type = Type::Sines, .flags = Point::IsLocked}, {.x = 0.6}});
    EXPECT_EQ(envelope.Insert({0.1, 2}), 0);
    EXPECT_EQ(envelope.Insert({0.3, 0}), 2);
    EXPECT_EQ(envelope.points[0].y, 1);
    EXPECT_EQ(envelope.points[0].type, Type::Sines);
    EXPECT_EQ(envelope.points[2].type, Type::Sines);
    EXPECT_EQ(envelope.points[2].flags, 0);
}

TEST(NEnvelope, MakesStairsOfSteps) {
    NEnvelope envelope;
    envelope.minX = -1;
    const std::vector<float> levels = {0.25f, 1, 0.5f, 0};
    envelope.SetSteps(levels);
    for (int step = 0; step < 4; ++step) {
        EXPECT_EQ(envelope.GetValueAt(-1 + 0.5 * step), levels[step]);
        EXPECT_EQ(envelope.GetValueAt(-0.51 + 0.5 * step), levels[step]);
    }
}
