#include <gmock/gmock.h>
#include <vector>

#include "vector/NComplex.h"
#include "vector/VectorWindows.h"

using testing::ElementsAre;
using testing::FloatEq;

using Window = VectorStatus (*)(float* data, int count);
static const Window windows[] = {NVectorWindowBartlettFloat, NVectorWindowHannFloat,
                                 NVectorWindowBlackmanFloat};

static std::vector<float> WindowOf(Window window, int count) {
    std::vector<float> weights(count, 1);
    EXPECT_EQ(window(weights.data(), count), VectorSuccess);
    return weights;
}

TEST(VectorWindows, HaveTheirShapes) {
    const auto isLike = [](float second, float third) {
        return ElementsAre(0, FloatEq(second), FloatEq(third), 1, FloatEq(third), FloatEq(second), 0);
    };
    EXPECT_THAT(WindowOf(NVectorWindowBartlettFloat, 7), isLike(1 / 3.0f, 2 / 3.0f));
    EXPECT_THAT(WindowOf(NVectorWindowHannFloat, 7), isLike(0.25f, 0.75f));
    EXPECT_THAT(WindowOf(NVectorWindowBlackmanFloat, 7), isLike(0.13f, 0.63f));

    const auto hasMiddle = [](float weight) { return ElementsAre(0, FloatEq(weight), FloatEq(weight), 0); };
    EXPECT_THAT(WindowOf(NVectorWindowBartlettFloat, 4), hasMiddle(2 / 3.0f));
    EXPECT_THAT(WindowOf(NVectorWindowHannFloat, 4), hasMiddle(0.75f));
    EXPECT_THAT(WindowOf(NVectorWindowBlackmanFloat, 4), hasMiddle(0.63f));
}

TEST(VectorWindows, AreSymmetric) {
    for (const Window window : windows)
        for (const int count : {3, 100, 4097}) {
            const std::vector<float> weights = WindowOf(window, count);
            EXPECT_TRUE(std::equal(weights.begin(), weights.end(), weights.rbegin()));
        }
}

TEST(VectorWindows, RefuseFewerThanThree) {
    for (const Window window : windows) {
        float data[] = {5, 6};
        EXPECT_EQ(window(data, 2), VectorBadLength);
        EXPECT_EQ(window(nullptr, 2), VectorNullPointer);
        EXPECT_THAT(data, ElementsAre(5, 6));
    }
}

TEST(VectorWindows, TakeComplexNumbers) {
    const NComplex<float> source[] = {{1, 2}, {3, 4}, {5, 6}, {7, 8}, {9, 10}};
    NComplex<float> destination[5];
    EXPECT_EQ(NVectorWindow(destination, source, 5, NBartlettShape), VectorSuccess);
    EXPECT_EQ(destination[1].im, 2);
    EXPECT_EQ(destination[2].re, 5);
    EXPECT_EQ(destination[4].re, 0);
}
