#include <gmock/gmock.h>

#include "dsp/NSignalWindow.h"
#include "tests/Texts.h"

using testing::FloatNear;

TEST(NSignalWindow, HasTheWeightsOfItsType) {
    const struct {
        NSignalWindowType type;
        float first, second, middle;  // of 9
    } cases[] = {
        {NSignalWindowType::Rectangular, 1, 1, 1},    {NSignalWindowType::Hamming, 0.07672f, 0.211931f, 1},
        {NSignalWindowType::Hann, 0, 0.146447f, 1},   {NSignalWindowType::Blackman, 0, 0.0664466f, 1},
        {NSignalWindowType::Cosine, 0, 0.382683f, 1}, {NSignalWindowType::Lanczos, 0.841471f, 0.908852f, 1},
        {NSignalWindowType::Bartlett, 0, 0.25f, 1},   {NSignalWindowType::Gauss, 0.0439369f, 0.172422f, 1}};
    for (const auto& [type, first, second, middle] : cases) {
        SCOPED_TRACE(NEnumNames<NSignalWindowType>[static_cast<int>(type)]);
        NSignalWindow window;
        window.Build(9, type);
        const std::span<const float> weights = window.Weights();
        EXPECT_THAT(weights[0], FloatNear(first, 1e-6f));
        EXPECT_THAT(weights[1], FloatNear(second, 1e-6f));
        EXPECT_THAT(weights[4], FloatNear(middle, 1e-6f));
        EXPECT_TRUE(std::equal(weights.begin(), weights.end(), weights.rbegin()));
    }
}

TEST(NSignalWindow, IsShapedByTheAttenuationOfAKaiserWindow) {
    NSignalWindow window;
    window.Build(513, NSignalWindowType::Kaiser);
    EXPECT_FLOAT_EQ(window.Weights()[0], 1 / 4998560.2f);  // 1 / I0(17.77526)
    EXPECT_GT(window.Weights()[512], window.Weights()[0]);
    window.Build(513, NSignalWindowType::Kaiser, 19);
    EXPECT_THAT(window.Weights(), testing::Each(1));
    EXPECT_EQ(window.Sum(), 513);
    EXPECT_EQ(window.SumOfSquares(), 513);
}

TEST(NSignalWindow, StaysAsItIsWhenTheTypeIsUnknown) {
    NSignalWindow window;
    window.Build(2, NSignalWindowType::Hann);
    EXPECT_THAT(window.Weights(), testing::ElementsAre(1, 1));
    EXPECT_EQ(MessageOf([&] { window.Build(4, static_cast<NSignalWindowType>(9)); }),
              "Unknown signal window type.");
    EXPECT_EQ(window.Weights().size(), 2);
}
