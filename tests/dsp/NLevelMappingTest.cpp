#include <gtest/gtest.h>

#include "dsp/NLevelMapping.h"

TEST(NLevelMapping, PlacesSamples) {
    const struct {
        NLevelMapping mapping;
        double sample, place;
    } cases[] = {{NLevelMapping::Sample, -0.5, -0.5},
                 {NLevelMapping::Magnitude, -0.5, 0.5},
                 {NLevelMapping::Square, -0.5, 0.25},
                 {NLevelMapping::Decibels90, -1, 1},
                 {NLevelMapping::Decibels90, 3e-5, 0},
                 {NLevelMapping::Decibels90, 0, 0},
                 {NLevelMapping::Decibels120, 3.16227766e-5, 0.25},
                 {NLevelMapping::Decibels120, 10, 7 / 6.0}};
    for (const auto& [mapping, sample, place] : cases) EXPECT_NEAR(NMapLevel(sample, mapping), place, 1e-9);
}
