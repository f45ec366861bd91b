#include <gtest/gtest.h>

#include "plugin/NMIDIControllerSlots.h"

TEST(NMIDISlot, HearsItsChannelAndWhatComesWithoutOne) {
    NMIDISlot slot;
    slot.enabled.Set(1);
    slot.channel.Set(3);
    EXPECT_TRUE(slot.Hears({.channel = 2}));
    EXPECT_FALSE(slot.Hears({.channel = 0}));
    EXPECT_TRUE(slot.Hears({.isOfAnyChannel = true}));
}

TEST(NControllerSlot, MovesItsParameterWithinItsRange) {
    using enum NRangeMode;
    const struct {
        NRangeMode mode;
        double value, maxValue, range;
        bool isInverted;
        double atLowest, atHighest;
    } cases[] = {{UpAndDown, 0.9, 0, 1, false, 0.8, 1},    {FullRange, 0.9, 0, 1, false, 0, 1},
                 {FullRange, 0.9, 0, 0.4, false, 0.6, 1},  {UpOnly, 0.25, 0, 0.5, false, 0.25, 0.75},
                 {DownOnly, 0.25, 0, 0.5, false, 0.25, 0}, {Interval, 0.8, 0.2, 1, false, 0.8, 0.2},
                 {Interval, 0.8, 0.2, 1, true, 0.2, 0.8}};
    for (const auto& [mode, value, maxValue, range, isInverted, atLowest, atHighest] : cases) {
        NControllerSlot slot;
        slot.rangeMode.Set(static_cast<int>(mode));
        slot.value.Set(value);
        slot.maxValue.Set(maxValue);
        slot.range.Set(range);
        slot.invert.Set(isInverted);
        EXPECT_DOUBLE_EQ(slot.Map(-1), atLowest) << int(mode);
        EXPECT_DOUBLE_EQ(slot.Map(1), atHighest) << int(mode);
    }
}
