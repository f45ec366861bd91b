#include "gui/controls/NAxisRenderer.h"
#include "gui/controls/NStaticAxis.h"
#include "tests/gui/controls/ControlTest.h"

/** Five marks, whose labels are 30 pixels wide and 16 high with TestStyle's borders. */
class NAxisRendererTest : public ControlTest {
protected:
    NAxisRendererTest() {
        for (const double value : {0.0, 0.25, 0.5, 0.75, 1.0}) {
            scale.marks.push_back({NContentData{.image = &picture}, value, {value + 0.1}});
        }
        scale.hasGridLines = true;
    }

    using Placement = NAxisRenderer::Placement;
    Placement Render(const NRect& rectangle, NAxis axis, NAxisRenderer::View view = {0, 1}) {
        NDrawer drawer = window.GetMeasuringDrawer();
        return scale.Render(drawer, rectangle, axis, 10, view);
    }
    static std::vector<NRect> GetRectangles(const Placement& placement) {
        std::vector<NRect> rectangles;
        for (const auto& label : placement.labels) rectangles.push_back(label.rectangle);
        return rectangles;
    }
    static std::vector<double> GetLines(const Placement& placement) {
        std::vector<double> values;
        for (const auto& line : placement.gridLines) values.push_back(line.value);
        return values;
    }

    NBitmap picture{{26, 14}};
    NAxisRenderer scale;
};

TEST_F(NAxisRendererTest, KeepsTheEndsWhereRoomIsShort) {
    const Placement narrow = Render({0, 0, 100, 19}, NAxis::X);
    EXPECT_EQ(GetRectangles(narrow), (std::vector<NRect>{{0, 0, 29, 19}, {71, 0, 100, 19}}));
    EXPECT_EQ(GetLines(narrow), (std::vector{0.25, 0.5, 0.75}));

    const Placement high = Render({5, 10, 44, 210}, NAxis::Y);
    EXPECT_EQ(
        GetRectangles(high),
        (std::vector<NRect>{
            {5, 195, 44, 210}, {5, 153, 44, 168}, {5, 103, 44, 118}, {5, 53, 44, 68}, {5, 10, 44, 25}}));
    EXPECT_EQ(GetLines(high), (std::vector{0.1, 0.35, 0.6, 0.85, 1.1}));
}

TEST_F(NAxisRendererTest, ShowsAPartOfTheScale) {
    const Placement part = Render({0, 0, 100, 19}, NAxis::X, {0.5, 0.75});
    EXPECT_EQ(part.labels[2].pixel, 0);
    EXPECT_EQ(part.labels[3].pixel, 100);
    Render({0, 0, 100, 19}, NAxis::X, {0.5, 0.5 + 1e-8});
    scale.marks.clear();
    EXPECT_TRUE(Render({0, 0, 100, 19}, NAxis::X).labels.empty());
}

TEST_F(NAxisRendererTest, StandsBesideWhatIsMeasured) {
    std::ranges::fill(picture.GetPixels(), NColor::FromRGB(255, 255, 255));
    auto& axis = window.Add<NStaticAxis>("axis", &scale);
    axis.SetSize({50, 200});
    window.Add<NStaticAxis>("empty");
    Show();
    const auto isLabel = [&](int x) { return axis.GetPicture().GetPixels()[5 * 50 + x].red == 255; };
    EXPECT_FALSE(isLabel(19));
    EXPECT_TRUE(isLabel(20));  // 2 pixels of tick and 2 of border are left on the other side
    EXPECT_TRUE(isLabel(45));
    EXPECT_FALSE(isLabel(46));
}
