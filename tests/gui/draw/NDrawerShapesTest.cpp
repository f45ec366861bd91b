#include <gtest/gtest.h>
#include <random>

#include "tests/gui/draw/Coverage.h"

TEST(NDrawer, DrawsSmoothCircles) {
    const auto circle = [](int radius) {
        return GetCoverage({2 * radius + 1, 2 * radius + 1},
                           [=](NDrawer& drawer, NColor color, NColorOp copy) {
                               drawer.Circle({radius, radius}, radius, color, copy);
                           });
    };
    EXPECT_EQ(circle(0), "#\n");
    EXPECT_EQ(circle(1),
              ". # .\n"
              "# . #\n"
              ". # .\n");
    EXPECT_EQ(circle(2),
              ". 186 # 186 .\n"
              "186 69 . 69 186\n"
              "# . . . #\n"
              "186 69 . 69 186\n"
              ". 186 # 186 .\n");
    EXPECT_EQ(circle(3),
              ". 60 211 # 211 60 .\n"
              "60 195 44 . 44 195 60\n"
              "211 44 . . . 44 211\n"
              "# . . . . . #\n"
              "211 44 . . . 44 211\n"
              "60 195 44 . 44 195 60\n"
              ". 60 211 # 211 60 .\n");
    EXPECT_EQ(GetMapRow(circle(5), 0), ". . . 148 229 # 229 148 . . .");
    EXPECT_EQ(GetMapRow(circle(5), 1), ". . # 107 26 . 26 107 # . .");
    EXPECT_EQ(GetMapRow(circle(5), 2), ". # . . . . . . . # .");
}

TEST(NDrawer, FillsSmoothDiscs) {
    const auto disc = [](int radius) {
        return GetCoverage({2 * radius + 1, 2 * radius + 1},
                           [=](NDrawer& drawer, NColor color, NColorOp copy) {
                               drawer.FillCircle({radius, radius}, radius, color, copy);
                           });
    };
    EXPECT_EQ(disc(0), ".\n");
    EXPECT_EQ(disc(1),
              "149 # 149\n"
              "# # #\n"
              "149 # 149\n");
    EXPECT_EQ(disc(2),
              ". 194 # 194 .\n"
              "194 # # # 194\n"
              "# # # # #\n"
              "194 # # # 194\n"
              ". 194 # 194 .\n");
    EXPECT_EQ(GetMapRow(disc(3), 0), ". 100 213 # 213 100 .");
    EXPECT_EQ(GetMapRow(disc(3), 1), "100 # # # # # 100");
    EXPECT_EQ(GetMapRow(disc(8), 1), ". . . 101 # # # # # # # # # 101 . . .");
}

TEST(NDrawer, DrawsRoundRectangles) {
    const auto outline = [](NDrawer& drawer, NColor color, NColorOp copy) {
        drawer.RoundRectangle({0, 0, 8, 6}, 3, color, copy);
    };
    EXPECT_EQ(GetCoverage({9, 7}, outline),
              ". 60 211 # # # 211 60 .\n"
              "60 195 44 . . . 44 195 60\n"
              "211 44 . . . . . 44 211\n"
              "# . . . . . . . #\n"
              "211 44 . . . . . 44 211\n"
              "60 195 44 . . . 44 195 60\n"
              ". 60 211 # # # 211 60 .\n");
    const auto wide = [](NDrawer& drawer, NColor color, NColorOp copy) {
        drawer.FillRoundRectangle({0, 0, 9, 5}, 9, color, copy);  // no rounder than the height allows
    };
    EXPECT_EQ(GetCoverage({10, 6}, wide),
              "43 194 # # # # # # 194 43\n"
              "194 # # # # # # # # 194\n"
              "# # # # # # # # # #\n"
              "# # # # # # # # # #\n"
              "194 # # # # # # # # 194\n"
              "43 194 # # # # # # 194 43\n");
}

TEST(NDrawer, DrawsSmoothLinesFromEitherEnd) {
    const std::string line =
        "# 179 102 25 . . . . . . .\n"
        ". 76 153 230 204 128 51 . . . .\n"
        ". . . . 51 127 204 230 153 76 .\n"
        ". . . . . . . 25 102 179 #\n";
    const auto draw = [](NPoint from, NPoint to) {
        return GetCoverage({11, 4}, [=](NDrawer& drawer, NColor color, NColorOp copy) {
            drawer.MoveTo(from);
            drawer.LineTo(to, color, copy);
        });
    };
    EXPECT_EQ(draw({0, 0}, {10, 3}), line);
    EXPECT_EQ(draw({10, 3}, {0, 0}), line);
    EXPECT_EQ(draw({-10, -3}, {1'000'000'000, 300'000'000}), line.substr(0, line.size() - 2) + "#\n");
}

TEST(NDrawer, DotsLinesInTwoColours) {
    NBitmap bitmap({4, 2});
    NDrawer drawer(bitmap);
    drawer.LineTwoColors({0, 0}, {3, 0}, NColor::FromRGB(0, 0, 100), NColor::FromRGB(0, 0, 200));
    drawer.LineTwoColors({0, 1}, {3, 1}, NColor::FromRGB(0, 0, 100), NColor::FromRGB(0, 0, 200));
    std::vector<int> dots;
    for (const NColor pixel : bitmap.GetPixels()) dots.push_back(pixel.blue);
    EXPECT_EQ(dots, (std::vector{99, 199, 99, 199, 199, 99, 199, 99}));
}

TEST(NDrawer, DrawsLinesBetweenPixels) {
    const auto line = [](NDrawer& drawer, NColor color, NColorOp copy) {
        drawer.MoveToF({1, 0});
        drawer.LineToF({4, 0}, color, copy);
        drawer.MoveToF({1, 1.5});
        drawer.LineToF({4, 1.5}, color, copy);
    };
    EXPECT_EQ(GetCoverage({6, 3}, line),
              ". # # # # .\n"
              ". 128 128 128 128 .\n"
              ". 127 127 127 127 .\n");
    const auto nowhere = [](NDrawer& drawer, NColor color, NColorOp copy) {
        for (const double value : {std::nan(""), HUGE_VAL, -HUGE_VAL, 1e300, -1e300}) {
            drawer.MoveToF({0, value});
            drawer.LineToF({value, value}, color, copy);
            drawer.LineToF({value, 1e9}, color, copy);
        }
    };
    GetCoverage({6, 3}, nowhere);
}

TEST(NDrawer, FillsPolygons) {
    const auto fill = [](std::vector<NPoint> corners, NSize size = {13, 11}) {
        return GetCoverage(size, [=](NDrawer& drawer, NColor color, NColorOp copy) {
            drawer.FillPolygon(corners, color, copy);
        });
    };
    EXPECT_EQ(fill({{2, 0}, {4, 2}, {0, 2}}, {5, 3}),
              ". . # . .\n"
              ". # # # .\n"
              "# # # # #\n");
    EXPECT_EQ(fill({{0, 0}, {3, 0}, {3, 1}, {0, 1}}, {5, 3}),
              "# # # # .\n"
              "# # # # .\n"
              ". . . . .\n");
    EXPECT_EQ(fill({{0, 0}, {3, 4}}, {4, 5}),
              "# . . .\n"
              "# . . .\n"
              ". # . .\n"
              ". . # .\n"
              ". . . #\n");
    const std::string corner = fill({{0, 0}, {5, 0}, {5, 5}, {10, 5}, {10, 10}, {0, 10}});
    EXPECT_EQ(GetMapRow(corner, 4), "# # # # # # . . . . . . .");
    EXPECT_EQ(GetMapRow(corner, 5), "# # # # # # . . . . # . .");
    EXPECT_EQ(GetMapRow(corner, 6), "# # # # # # # # # # # . .");
    EXPECT_EQ(GetMapRow(fill({{0, 0}, {10, 10}, {10, 0}, {0, 10}}), 2), "# # # # # # # # # . # . .");
    const std::string mountains = fill({{0, 10}, {0, 2}, {4, 2}, {6, 8}, {9, 4}, {12, 10}});
    EXPECT_EQ(GetMapRow(mountains, 3), "# # # # # . . . . . . . .");
    EXPECT_EQ(GetMapRow(mountains, 4), "# # # # # # # # # # # . .");
}

TEST(NDrawer, CountsNoPixelTwiceButWhereShapesMeet) {
    const auto countVisits = [](const std::function<void(NDrawer&, NColor)>& draw) {
        NBitmap bitmap({6, 4});
        NDrawer drawer(bitmap);
        draw(drawer, NColor::FromRGB(1, 0, 0));
        std::string visits;
        for (const NColor pixel : bitmap.GetPixels()) visits += static_cast<char>('0' + pixel.red);
        return visits;
    };
    const auto add = NColorOp::Add;
    EXPECT_EQ(countVisits([&](NDrawer& drawer, NColor color) {
                  drawer.Rectangle({0, 0, 4, 3}, color, add);
              }),
              "111110100010100010111110");
    EXPECT_EQ(countVisits([&](NDrawer& drawer, NColor color) {
                  drawer.Rectangle({0, 1, 4, 1}, color, add);
              }),
              "000000222220000000000000");
    EXPECT_EQ(countVisits([&](NDrawer& drawer, NColor color) {
                  drawer.PolyLine(std::vector<NPoint>{{0, 0}, {0, 0}, {4, 0}, {4, 3}}, color, add);
              }),
              "111120000010000010000010");
}

/** What is repainted in parts looks like what was painted in one go. */
TEST(NDrawer, DrawsTheSameInPartsAsInOneGo) {
    std::minstd_rand random;
    const auto number = [&](int from, int to) { return from + static_cast<int>(random() % (to - from + 1)); };
    const auto point = [&] { return NPoint{number(-30, 90), number(-30, 70)}; };
    NBitmap icon({7, 5});
    for (NColor& pixel : icon.GetPixels()) pixel = NColor{static_cast<std::uint8_t>(random()), 9, 200, 128};

    for (int i = 0; i < 300; ++i) {
        const NPoint a = point(), b = point(), c = point();
        const NRect rectangle = {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x),
                                 std::max(a.y, b.y)};
        const int radius = number(0, 40);
        const NColor color = {10, 200, 90, 150};
        const auto fill = static_cast<NBitmapFill>(i % 4);
        const auto draw = [&](NDrawer& drawer) {
            drawer.MoveTo(a);
            drawer.LineTo(b, color);
            drawer.MoveToF({a.x + 0.3, a.y - 0.2});
            drawer.LineToF({c.x + 0.1, c.y + 0.9}, color);
            drawer.Circle(a, radius, color);
            drawer.FillCircle(b, radius, color);
            drawer.Rectangle(rectangle, color);
            drawer.RoundRectangle(rectangle, radius, color);
            drawer.FillRoundRectangle(rectangle, radius, color);
            drawer.FillPolygon(std::vector{a, b, c}, color);
            drawer.FillRectangleGradient(rectangle, color, {1, 2, 3, 200},
                                         NDrawer::GradientDirection{1 + i % 2});
            drawer.BitBlt(rectangle, icon, {-1, 2});
            drawer.StretchBlt(rectangle, icon, {1, 0, 5, 4}, 255, NColorOp::Alphablend, fill);
            drawer.StretchBlt(rectangle, icon, {-1, 0, 8, 4}, 255, NColorOp::Overlay, fill);
        };
        NBitmap whole({60, 40});
        NDrawer drawer(whole);
        draw(drawer);

        NBitmap parts({60, 40});
        const int column = number(0, 60), row = number(0, 40);
        for (const NRect& part : {NRect{0, 0, column - 1, row - 1}, NRect{column, 0, 59, row - 1},
                                  NRect{0, row, column - 1, 39}, NRect{column, row, 59, 39}}) {
            NDrawer partDrawer(parts);
            partDrawer.SetClipRect(part);
            draw(partDrawer);
        }
        ASSERT_TRUE(std::ranges::equal(whole.GetPixels(), parts.GetPixels())) << i;
    }
}
