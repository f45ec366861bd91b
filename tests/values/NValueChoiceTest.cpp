#include <climits>
#include <gtest/gtest.h>

#include "plugin/NRangeMode.h"
#include "tests/Texts.h"
#include "values/NValueChoice.h"

TEST(NValueChoice, MovesFromNameToName) {
    NValueList level(7, {"Off", "Low", "High"});
    EXPECT_EQ(level.GetText(), "High");
    EXPECT_EQ(level.defaultValue, 2);

    EXPECT_TRUE(level.IncrementAccelerated(-1, 10));
    EXPECT_EQ(level.GetNormalized(), 0.5);
    EXPECT_TRUE(level.SetText("OFF"));
    EXPECT_FALSE(level.SetText("medium"));
    EXPECT_EQ(level.Get(), 0);
    EXPECT_TRUE(level.Increment(INT_MAX));
    EXPECT_FALSE(level.Increment(INT_MAX));
    EXPECT_EQ(level.GetNormalized(), 1);
    EXPECT_TRUE(level.SetNormalized(0.49));
    EXPECT_EQ(level.GetText(), "Low");
}

TEST(NValueChoice, IsKeptByName) {
    NXMLItem item;
    NValueList(2, {"Off", "Low", "High"}).Save(item);
    NValueList reordered(1, {"High", "Low", "Off"});
    reordered.Load(item);
    EXPECT_EQ(reordered.Get(), 0);
    item.SetAttribute("value", "Highest");
    reordered.Load(item);
    EXPECT_EQ(reordered.Get(), 0);
    reordered.Load(NXMLItem());
    EXPECT_EQ(reordered.Get(), 1);

    NValueEnum<NRangeMode> mode(NRangeMode::Interval);
    mode.Load(item);
    EXPECT_EQ(mode.Get(), NRangeMode::UpAndDown);
    mode.Load(NXMLItem());
    EXPECT_EQ(mode.Get(), NRangeMode::Interval);
}

TEST(NValueChoice, NeverReadsPastTheNames) {
    auto stored = static_cast<NRangeMode>(99);
    NValueEnum<NRangeMode> mode;
    mode.Bind(&stored);
    EXPECT_EQ(mode.GetText(), "");
    EXPECT_EQ(mode.GetNormalized(), 1);
    mode.Clamp();
    EXPECT_EQ(stored, NRangeMode::Interval);
    for (const int index : {-1, 5, INT_MAX}) EXPECT_EQ(mode.GetStepText(index), "");
    EXPECT_FALSE(mode.SetStep(INT_MAX));
    EXPECT_EQ(mode.GetStepText(4), "Interval");

    NValueList nothing(3, {});
    EXPECT_EQ(nothing.Get(), 0);
    EXPECT_EQ(nothing.GetText(), "");
    EXPECT_FALSE(nothing.SetNormalized(1));
}

TEST(NValueEnum, IsDefinedAndTypedByName) {
    NXMLItem item;
    item.SetAttribute("default", "full range");
    NValueEnum<NRangeMode> mode;
    mode.LoadDefinition(item);
    EXPECT_EQ(mode.Get(), NRangeMode::FullRange);
    item.SetAttribute("value", "Interval");
    mode.LoadDefinition(item);
    EXPECT_EQ(mode.Get(), NRangeMode::Interval);
    EXPECT_EQ(mode.defaultValue, NRangeMode::FullRange);

    EXPECT_TRUE(mode.SetText("UP ONLY"));
    EXPECT_EQ(mode.Get(), NRangeMode::UpOnly);
    EXPECT_TRUE(mode.SetText("2"));
    EXPECT_EQ(mode.Get(), NRangeMode::UpAndDown);
}
