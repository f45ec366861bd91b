#include <gmock/gmock.h>

#include "dsp/NADSR.h"

using testing::DoubleNear;
using testing::ElementsAre;
using testing::Pair;

static std::vector<std::pair<double, double>> GetPoints(NADSR adsr) {
    adsr.Update();
    std::vector<std::pair<double, double>> points;
    for (const auto& point : adsr.Envelope().points) points.emplace_back(point.x, point.y);
    return points;
}

static auto At(double x, double y) { return Pair(DoubleNear(x, 1e-9), DoubleNear(y, 1e-9)); }

TEST(NADSR, PassesThroughItsStages) {
    NADSR adsr;
    adsr.delay = 0.01, adsr.attack = 0.1, adsr.decay = 0.2, adsr.release = 1;
    EXPECT_THAT(GetPoints(adsr),
                ElementsAre(At(0, 0), At(0.01, 0), At(0.11, 1), At(0.31, 0.5), At(0.36, 0.5), At(1.36, 0)));
    adsr.delay = adsr.attack = 0;
    adsr.sustain = 1;
    EXPECT_THAT(GetPoints(adsr), ElementsAre(At(0, 0), At(0, 1), At(0.25, 1), At(1.25, 0)));
    adsr.Update();
    EXPECT_EQ(adsr.GetValue(0.1), 1);
}

TEST(NADSR, TakesCurvesForItsAttackAndRelease) {
    NADSR adsr;
    adsr.attack = 0.2, adsr.release = 0.5;
    adsr.usesOwnShapes = true;
    adsr.attackCurve.AddBoundaryPoints(0, 1);
    adsr.releaseCurve.AddBoundaryPoints(1, 0);
    EXPECT_THAT(GetPoints(adsr), ElementsAre(At(0, 0), At(0.2, 1), At(0.25, 1), At(0.75, 0)));
    adsr.attackCurve.points[1].y = 0.5;
    EXPECT_THAT(GetPoints(adsr), ElementsAre(At(0, 0), At(0.2, 0.5), At(0.25, 0.5), At(0.75, 0)));
}
