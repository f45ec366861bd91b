#include <array>
#include <cmath>
#include <gtest/gtest.h>

#include "dsp/NSincInterpolate.h"

using Samples = std::array<float, 2 * NSincReach + 1>;

TEST(NSincInterpolate, WeighsSamplesByTheirDistance) {
    constexpr struct {
        int distance;
        double weight;
    } cases[] = {{0, 0.8314723729548406},    {1, 0.1586992324220288},      {2, -0.13174368939679199},
                 {3, 0.09437042038205042},   {4, -0.05514659544968109},    {5, 0.021746367042796304},
                 {8, 0.014894145069194628},  {12, -0.0002336544724468609}, {16, -0.0002483677962776488},
                 {18, 4.721331043794107e-06}};
    for (const auto& [distance, weight] : cases)
        for (const int side : {-1, 1}) {
            Samples samples{};
            samples[NSincReach + side * distance] = 1;
            EXPECT_NEAR(NSincInterpolate(samples, 0), weight, 1e-5) << distance;
        }
}

TEST(NSincInterpolate, FindsASineBetweenItsSamples) {
    constexpr double frequency = 0.3;  // in radians for each sample
    Samples samples;
    for (int i = 0; i < 2 * NSincReach + 1; ++i)
        samples[i] = static_cast<float>(std::sin(frequency * (i - NSincReach) + 1));
    for (const double fraction : {0.0, 0.25, 0.5, 0.99})
        EXPECT_NEAR(NSincInterpolate(samples, fraction), std::sin(frequency * fraction + 1), 1e-4)
            << fraction;
}
