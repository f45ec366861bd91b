#include <gtest/gtest.h>

#include "core/NRandom.h"
#include "plugin/NEffectParameter.h"
#include "tests/Texts.h"

using enum NParameterType;

static constexpr NString modes[] = {"Soft", "Hard", "Off"};
static constexpr NParameterDescription number{
    .id = "N", .minimum = -24, .maximum = 24, .format = "{+0.2} dB"};
static constexpr NParameterDescription square{.id = "S", .maximum = 4, .scale = NValueScale::Square};
static constexpr NParameterDescription percents{.id = "P", .defaultValue = 0.5, .unit = &NPercentUnit};
static constexpr NParameterDescription integer{.type = Integer, .id = "I", .maximum = 10, .format = "{0}x"};
static constexpr NParameterDescription choice{.type = Choice, .id = "C", .defaultValue = 1, .choices = modes};
static constexpr NParameterDescription onOff{.type = Switch, .id = "O", .defaultValue = 1};

TEST(NEffectParameter, HasAValueAndATextAtEachPosition) {
    const struct {
        const NParameterDescription& description;
        double position, value, positionOfValue;
        NString text;
    } cases[] = {
        {number, 0.5, 0, 0.5, "0.00 dB"},
        {number, 1.2, 24, 1, "+24.00 dB"},
        {number, NAN, -24, 0, "-24.00 dB"},
        {square, 0.5, 1, 0.5, "1.000000"},
        {percents, 0.25, 0.25, 0.25, "25.0%"},
        {integer, 0.25, 3, 0.3, "3x"},
        {integer, 0.24, 2, 0.2, "2x"},
        {choice, 0, 0, 0, "Soft"},
        {choice, 0.34, 1, 0.5, "Hard"},
        {choice, 0.5, 1, 0.5, "Hard"},
        {choice, 0.999, 2, 1, "Off"},
        {choice, 1, 2, 1, "Off"},
        {onOff, 0.49, 0, 0, "Off"},
        {onOff, 0.5, 1, 1, "On"},
    };
    for (const auto& [description, position, value, positionOfValue, text] : cases) {
        NEffectParameter parameter(description);
        EXPECT_EQ(parameter.TextOf(parameter.At(position)), text);
        EXPECT_EQ(parameter.Get(), description.defaultValue) << "a question changes nothing";
        parameter.SetPosition(position);
        EXPECT_DOUBLE_EQ(parameter.Get(), value) << position;
        EXPECT_DOUBLE_EQ(parameter.Position(), positionOfValue) << position;
    }
}

TEST(NEffectParameter, UnderstandsWhatPeopleType) {
    const struct {
        const NParameterDescription& description;
        NString typed;
        std::optional<double> value;
    } cases[] = {
        {number, "-3.5 dB", -3.5}, {number, "100", 24},  {number, "loud", {}}, {percents, "30%", 0.3},
        {integer, "7x", 7},        {choice, "off", 2},   {choice, "none", {}}, {onOff, "on", 1},
        {onOff, "0", 0},           {onOff, "maybe", {}},
    };
    for (const auto& [description, typed, value] : cases)
        EXPECT_EQ(NEffectParameter(description).Parse(typed), value) << testing::PrintToString(typed);
}

TEST(NEffectParameter, IsSavedAndFoundAgain) {
    for (const NParameterDescription& description : {number, square, percents, integer, choice, onOff}) {
        NEffectParameter saved(description), loaded(description);
        saved.SetPosition(0.3);
        NXMLItem item;
        saved.Store(item, "key");
        loaded.Load(item, "key");
        EXPECT_NEAR(loaded.Get(), saved.Get(), 1e-11);
        loaded.Load(NXMLItem(), "key");
        EXPECT_EQ(loaded.Get(), description.defaultValue);
    }
}

TEST(NEffectParameter, ReadsWhatOthersMayHaveWritten) {
    const struct {
        const NParameterDescription& description;
        NString attribute, text;
        double value;
    } cases[] = {
        {number, "key", "1e1", 10}, {number, "key", "1e99", 24},    {number, "key", "nan", 0},
        {number, "key", "much", 0}, {choice, "keyEnum", "SOFT", 0}, {choice, "keyEnum", "Fuzzy", 1},
        {choice, "key", "7", 2},    {choice, "key", "-2", 0},       {integer, "key", "99999999999", 10},
    };
    for (const auto& [description, attribute, text, value] : cases) {
        NXMLItem item;
        item.SetAttribute(attribute, text);
        NEffectParameter parameter(description);
        parameter.Load(item, "key");
        EXPECT_EQ(parameter.Get(), value) << testing::PrintToString(text);
    }
}

TEST(NEffectParameter, ShowsTheEffectAnotherValueWhileItIsInterpolated) {
    NEffectParameter parameter(percents);
    parameter.Interpolate(0.7);
    parameter.SetPosition(0.9);  // by the host, meanwhile
    EXPECT_EQ(parameter.Get(), 0.7);
    EXPECT_EQ(parameter.Position(), 0.9);
    parameter.EndInterpolation();
    EXPECT_EQ(parameter.Get(), 0.9);
}

TEST(NEffectParameter, MovesAtRandomNoFurtherThanItShould) {
    for (int round = 0; round < 1000; ++round) {
        NEffectParameter near(percents), whole(integer), steady(onOff);
        near.Randomize(0.1);
        EXPECT_NEAR(near.Get(), 0.5, 0.1);
        whole.Randomize(0.2);
        EXPECT_LE(whole.Get(), 2);
        steady.Randomize(0.3);
        EXPECT_TRUE(steady.IsOn());
    }
}
