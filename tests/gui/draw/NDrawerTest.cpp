#include <climits>
#include <gtest/gtest.h>

#include "gui/draw/NBitmapLayout.h"
#include "gui/draw/NDrawer.h"

/** Pixels that tell where they stand. */
static NBitmap MakeMap(NSize size) {
    NBitmap bitmap(size);
    for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
            bitmap.GetRow(y)[x] = {static_cast<std::uint8_t>(x), static_cast<std::uint8_t>(y), 0, 255};
    return bitmap;
}

/** Where the pixels of a row come from, as "x,y", or "-" where nothing was drawn. */
static std::string GetSources(const NBitmap& bitmap, int row) {
    std::string sources;
    for (int x = 0; x < bitmap.GetWidth(); ++x) {
        const NColor pixel = bitmap.GetRow(row)[x];
        const std::string place = std::to_string(pixel.blue) + "," + std::to_string(pixel.green);
        sources += (x > 0 ? " " : "") + (pixel.alpha == 0 ? "-" : place);
    }
    return sources;
}

TEST(NDrawer, CutsImagesToTheClipRectangleAndToThemselves) {
    const NBitmap image = MakeMap({5, 5});
    const struct {
        NRect destination;
        NPoint position;
        std::string row;
    } cases[] = {
        {{-3, -2, 10, 10}, {0, 0}, "3,3 4,3 - - - - - -"},
        {{0, 0, 9, 9}, {-4, 0}, "- - - - 0,1 1,1 2,1 3,1"},
        {{0, 0, 9, 9}, {3, 3}, "3,4 4,4 - - - - - -"},
        {{2, 1, 3, 1}, {1, 1}, "- - 1,1 2,1 - - - -"},
        {{3, 0, 2, 9}, {0, 0}, "- - - - - - - -"},
        {{INT_MIN, INT_MIN, INT_MAX, INT_MAX}, {INT_MIN, INT_MAX}, "- - - - - - - -"},
    };
    for (const auto& [destination, position, row] : cases) {
        for (const NColorOp mode : {NColorOp::Copy, NColorOp::Overlay}) {
            NBitmap bitmap({8, 4});
            NDrawer(bitmap).BitBlt(destination, image, position, 255, mode);
            EXPECT_EQ(GetSources(bitmap, 1), row);
        }
    }
}

TEST(NDrawer, RepeatsPatternsFromTheCornerOfTheRectangle) {
    NBitmap bitmap({8, 8});
    NDrawer drawer(bitmap);
    drawer.SetClipRect({1, 2, 6, 6});
    drawer.StretchBlt({-1, -1, 7, 7}, MakeMap({9, 9}), {4, 4, 7, 7}, 255, NColorOp::Copy,
                      NBitmapFill::Pattern);
    EXPECT_EQ(GetSources(bitmap, 1), "- - - - - - - -");
    EXPECT_EQ(GetSources(bitmap, 2), "- 6,7 7,7 4,7 5,7 6,7 7,7 -");
    EXPECT_EQ(GetSources(bitmap, 3), "- 6,4 7,4 4,4 5,4 6,4 7,4 -");

    drawer.StretchBlt({0, 0, 7, 7}, MakeMap({2, 2}), {5, 0, 9, 9}, 255, NColorOp::Copy, NBitmapFill::Pattern);
    EXPECT_EQ(GetSources(bitmap, 2), "- 6,7 7,7 4,7 5,7 6,7 7,7 -") << "the part lies outside";
}

TEST(NDrawer, ScalesImages) {
    NBitmap edge({2, 1});
    edge.GetRow(0)[0] = NColor::FromRGB(0, 0, 0);
    edge.GetRow(0)[1] = NColor::FromRGB(255, 255, 255);
    const auto scale = [&](NColorOp mode) {
        NBitmap bitmap({4, 1});
        NDrawer(bitmap).StretchBlt({0, 0, 3, 0}, edge, {0, 0, 1, 0}, 255, mode);
        std::vector<std::pair<int, int>> pixels;
        for (const NColor pixel : bitmap.GetPixels()) pixels.emplace_back(pixel.green, pixel.alpha);
        return pixels;
    };
    using Pixels = std::vector<std::pair<int, int>>;
    EXPECT_EQ(scale(NColorOp::Copy), (Pixels{{0, 253}, {83, 253}, {168, 253}, {253, 253}}));
    EXPECT_EQ(scale(NColorOp::Alphablend), (Pixels{{0, 255}, {85, 255}, {169, 255}, {255, 255}}));
}

TEST(NDrawer, ColoursOfTransparentPixelsDoNotShowAtScaledEdges) {
    NBitmap edge({2, 1});
    edge.GetRow(0)[1] = NColor::FromRGB(255, 255, 255);  // beside transparent black
    NBitmap bitmap({9, 1});
    NDrawer drawer(bitmap);
    drawer.FillRectangle(bitmap.GetRect(), NColor::FromRGB(255, 255, 255));
    drawer.StretchBlt(bitmap.GetRect(), edge, edge.GetRect());
    for (const NColor pixel : bitmap.GetPixels()) EXPECT_EQ(pixel, NColor::FromRGB(255, 255, 255));
}

TEST(NDrawer, RepeatsOneDirectionAndScalesTheOther) {
    NBitmap bitmap({1, 20});
    NDrawer drawer(bitmap);
    drawer.SetClipRect({0, 12, 0, 19});
    drawer.StretchBlt({0, 10, 9, 17}, MakeMap({5, 6}), {0, 2, 4, 4}, 255, NColorOp::Alphablend,
                      NBitmapFill::VPattern);
    std::string rows;
    for (int y = 10; y < 20; ++y) rows += GetSources(bitmap, y) + " ";
    EXPECT_EQ(rows, "- - 0,4 0,2 0,3 0,4 0,2 0,3 - - ");
}

TEST(NDrawer, DrawsOnlyWhatOfAScaledImageThereIs) {
    const auto scale = [](NRect part, int width) {
        NBitmap bitmap({10, 1});
        NDrawer(bitmap).StretchBlt({0, 0, 9, 0}, MakeMap({width, 1}), part);
        return GetSources(bitmap, 0);
    };
    EXPECT_EQ(scale({-3, 0, 6, 0}, 7), "- - - 0,0 1,0 2,0 3,0 4,0 5,0 6,0");
    EXPECT_EQ(scale({0, 0, 4, 0}, 4), "0,0 0,0 1,0 1,0 2,0 2,0 3,0 - - -");
    EXPECT_EQ(scale({0, 0, 5, 0}, 1), "0,0 - - - - - - - - -");
    EXPECT_EQ(scale({INT_MIN, 0, INT_MAX, 0}, 7), "- - - - - - - - - -");
}

TEST(NDrawer, FitsImagesIntoRectangles) {
    const NBitmap wide = MakeMap({100, 50});
    const struct {
        int fit;
        int top;
        int bottom;
    } cases[] = {
        {0, 12, 36}, {NBitmapFit::Bottom, 25, 49}, {NBitmapFit::Top, 0, 24}, {NBitmapFit::FillHeight, 0, 49}};
    for (const auto& [fit, top, bottom] : cases) {
        NBitmap bitmap({50, 50});
        NDrawer(bitmap).AlignedBitBlt(bitmap.GetRect(), wide, wide.GetRect(), fit);
        for (int y = 0; y < 50; ++y)
            EXPECT_EQ(bitmap.GetRow(y)[25].alpha != 0, top <= y && y <= bottom) << fit << ' ' << y;
    }
    NBitmap bitmap({9, 3});
    NDrawer(bitmap).AlignedBitBlt({0, 0, 8, 2}, MakeMap({4, 3}), {0, 0, 3, 2}, NBitmapFit::Right);
    EXPECT_EQ(GetSources(bitmap, 1), "- - - - - 0,1 1,1 2,1 3,1");
}

TEST(NDrawBitmapLayout, KeepsCornersAndFillsWhatIsBetween) {
    NBitmap bitmap({9, 5});
    NDrawer drawer(bitmap);
    const NBitmap frame = MakeMap({6, 4});
    using enum NBitmapFill;
    NDrawBitmapLayout(drawer, bitmap.GetRect(), frame, frame.GetRect(), {{2, 1}, Pattern, Pattern, Pattern});
    EXPECT_EQ(GetSources(bitmap, 0), "0,0 1,0 2,0 3,0 2,0 3,0 2,0 4,0 5,0");
    EXPECT_EQ(GetSources(bitmap, 1), "0,1 1,1 2,1 3,1 2,1 3,1 2,1 4,1 5,1");
    EXPECT_EQ(GetSources(bitmap, 3), "0,1 1,1 2,1 3,1 2,1 3,1 2,1 4,1 5,1");
    EXPECT_EQ(GetSources(bitmap, 4), "0,3 1,3 2,3 3,3 2,3 3,3 2,3 4,3 5,3");

    const auto drawCenterOnly = [&](NSize border) {
        NDrawBitmapLayout(drawer, bitmap.GetRect(), frame, frame.GetRect(), {border, Pattern, None, None});
    };
    EXPECT_NO_THROW(drawCenterOnly({0, 0}));
    EXPECT_THROW(drawCenterOnly({0, 1}), NException);
}

TEST(NDrawer, AViewHasCoordinatesOfItsOwn) {
    NBitmap bitmap({40, 30});
    NDrawer drawer(bitmap);
    drawer.SetClipRect({0, 0, 19, 29});
    NDrawer view = drawer.GetView({10, 20}).GetView({1, 1});
    EXPECT_EQ(view.GetWidth(), 29);
    EXPECT_EQ(view.GetClipRect(), (NRect{-11, -21, 8, 8}));
    view.FillRectangle({0, 0, 5, 5}, NColor::FromRGB(1, 2, 3));
    EXPECT_EQ(drawer.GetPixel({11, 21}), NColor::FromRGB(1, 2, 3));
    EXPECT_EQ(drawer.GetPixel({10, 21}), NColor());
    EXPECT_EQ(drawer.GetPixel({25, 25}), NColor::FromRGB(0, 0, 0)) << "beyond the clip rectangle";
}

TEST(NDrawer, OpaqueFillsAndFramesKeepTheColour) {
    const NColor white = NColor::FromRGB(255, 255, 255);
    NBitmap bitmap({3, 1});
    NDrawer drawer(bitmap);
    drawer.FillRectangle({0, 0, 0, 0}, white);
    drawer.FillRectangle({1, 0, 1, 0}, white.WithAlpha(254));
    drawer.Rectangle({2, 0, 2, 0}, white.WithAlpha(240));
    EXPECT_EQ(drawer.GetPixel({0, 0}), white);
    EXPECT_EQ(drawer.GetPixel({1, 0}), (NColor{253, 253, 253, 0}));
    EXPECT_EQ(drawer.GetPixel({2, 0}), white);
}

TEST(NDrawer, SurvivesAbsurdCoordinates) {
    NBitmap bitmap({20, 10});
    const NBitmap icon = MakeMap({4, 4});
    const int far[] = {INT_MIN, INT_MIN + 1, -1'000'000'000, -1, 0, 5, 1'000'000'000, INT_MAX};
    for (const int left : far) {
        for (const int right : far) {
            NDrawer drawer(bitmap);
            for (NDrawer& each : std::vector{drawer, drawer.GetView({left, 3})}) {
                const NRect rectangle = {left, 2, right, right};
                const NColor color = {1, 2, 3, 100};
                each.PolyLine(std::vector<NPoint>{{left, right}, {right, 5}, {5, left}}, color);
                each.FillPolygon(std::vector<NPoint>{{left, right}, {right, 5}, {5, left}}, color);
                each.Rectangle(rectangle, color);
                each.FillRectangle(rectangle, color);
                each.FillRectangleGradient(rectangle, color, color, NDrawer::GradientDirection::LeftToRight);
                each.RoundRectangle(rectangle, right, color);
                each.FillRoundRectangle(rectangle, left, color);
                each.Circle({left, right}, right, color);
                each.FillCircle({5, left}, right, color);
                each.BitBlt(rectangle, icon, {left, right});
                each.StretchBlt(rectangle, icon, icon.GetRect());
                each.StretchBlt({0, 0, 9, 9}, icon, rectangle, 255, NColorOp::Add);
                each.AlignedBitBlt(rectangle, icon, icon.GetRect(), 0);
                each.SetClipRect(rectangle);
            }
        }
    }
}
