#include <gmock/gmock.h>

#include "dsp/NGaussianKernel.h"

static std::vector<float> Smoothed(std::vector<float> period, double width) {
    NGaussianKernel kernel;
    kernel.SetWidth(7);  // counts no longer
    kernel.SetWidth(width);
    kernel.Apply(period.data(), static_cast<int>(period.size()));
    return period;
}

TEST(NGaussianKernel, AveragesWithinThePeriod) {
    const auto isLike = [](const std::vector<float>& values) {
        return testing::Pointwise(testing::FloatNear(1e-6f), values);
    };
    for (const double width : {0.4, 0.0}) EXPECT_THAT(Smoothed({0, 0, 1, 0}, width), isLike({0, 0, 1, 0}));
    // Weights like exp(-16/9), exp(-4/9) and 1, which reach from the first sample to the last.
    EXPECT_THAT(Smoothed({8, 0, 0, 0, 0, 0, 0, 0, 0}, 3),
                isLike({3.010893f, 1.930526f, 0.508881f, 0.055146f, 0, 0, 0.055146f, 0.508881f, 1.930526f}));
    EXPECT_THAT(Smoothed({3, 1, 2}, 500), testing::Each(testing::FloatNear(2, 1e-4f)));
}
