#include <climits>
#include <cmath>
#include <gtest/gtest.h>
#include <thread>

#include "tests/Texts.h"
#include "values/NValueChoice.h"
#include "values/NValueUnits.h"

TEST(NValueNumber, DerivesItsIncrementsFromTheRange) {
    const struct {
        int maximum, increment, largest;
    } cases[] = {{100, 1, 10}, {1999, 1, 10}, {5000, 5, 50}, {0, 1, 10}};
    for (const auto& [maximum, increment, largest] : cases) {
        const NValueNumber<int> value(0, 0, maximum);
        EXPECT_EQ(value.increment, increment);
        EXPECT_EQ(value.largestIncrement, largest);
    }
    NValueNumber<int> few(0, 0, 50);
    few.SetIncrements(1, 10);
    EXPECT_EQ(few.increment, 1);

    const NValueNumber<double> unit(0, 0, 1), point(5, 5, 5);
    EXPECT_EQ(unit.increment, 0.001);
    EXPECT_EQ(unit.largestIncrement, 0.01);
    EXPECT_EQ(point.increment, 1);
}

TEST(NValueNumber, MovesInStepsWithinItsRange) {
    NValueNumber<double> gain(0.5, 0, 1);
    EXPECT_TRUE(gain.IncrementAccelerated(1, 3));
    EXPECT_NEAR(gain.Get(), 0.508, 1e-12);
    EXPECT_TRUE(gain.IncrementAccelerated(-1, 5));
    EXPECT_NEAR(gain.Get(), 0.498, 1e-12);
    EXPECT_TRUE(gain.Increment(1000));
    EXPECT_EQ(gain.Get(), 1);
    EXPECT_FALSE(gain.Increment(1));

    const std::pair<int, int> moves[] = {{0, 0}, {1, 1}, {7, 1}, {8, 2}, {-3, -1}, {-9, -2}};
    for (const auto& [steps, change] : moves) {
        NValueNumber<int> count(50);
        EXPECT_EQ(count.Increment(steps), change != 0);
        EXPECT_EQ(count.Get(), 50 + change) << steps;
    }

    NValueNumber<int> choice(0, 0, 3);
    EXPECT_EQ(choice.GetStepCount(), 4);
    EXPECT_TRUE(choice.SetNormalized(0.5));
    EXPECT_EQ(choice.Get(), 2);
    EXPECT_TRUE(choice.SetStep(1));
    EXPECT_EQ(choice.GetStep(), 1);
    EXPECT_EQ(choice.GetStepText(3), "3");
    EXPECT_EQ(choice.GetStepText(4), "");
}

TEST(NValueNumber, StepsAtLeastToTheNextNumberOfItsGrid) {
    NValueStepDouble width(0.5, 0, 1);
    for (const int steps : {1, -1}) {
        EXPECT_TRUE(width.Increment(steps));
        EXPECT_NEAR(width.Get(), steps > 0 ? 0.51 : 0.5, 1e-12);
    }
    EXPECT_TRUE(width.IncrementAccelerated(1, 0));
    width.Set(0);
    width.scale = NValueScale::Fourth;
    EXPECT_TRUE(width.Increment(1));
}

TEST(NValue, IsDraggedAsFarBySmallMovesAsByOne) {
    NValueNumber<int> count(50);
    NValueStepDouble width(0.5, 0, 1);
    NValueFrequency cutoff;
    NValueList choice(0, {"a", "b", "c", "d", "e", "f"});
    for (NValue* value : std::initializer_list<NValue*>{&count, &width, &cutoff, &choice}) {
        double rest = 0;
        for (int step = 0; step < 13; ++step) value->Drag(1, rest);
        const NString slowly = value->GetText();
        value->SetDefault();
        rest = 0;
        EXPECT_TRUE(value->Drag(13, rest));
        EXPECT_EQ(value->GetText(), slowly);
    }
    EXPECT_EQ(count.Get(), 53);

    double rest = 0;
    count.Drag(10'000, rest);
    count.Drag(-4, rest);
    EXPECT_EQ(count.Get(), 99);
}

template <class T> class NValueNumberLimits : public testing::Test {};
using IntegerTypes = testing::Types<std::int16_t, int, std::int64_t>;
TYPED_TEST_SUITE(NValueNumberLimits, IntegerTypes);

TYPED_TEST(NValueNumberLimits, AreNeverPassed) {
    const TypeParam lowest = std::numeric_limits<TypeParam>::min(),
                    highest = std::numeric_limits<TypeParam>::max();
    NValueNumber<TypeParam> value(0, lowest, highest);
    value.increment = value.largestIncrement = highest;
    for (const TypeParam end : {lowest, highest}) {
        const int outwards = end > 0 ? 1 : -1;
        EXPECT_TRUE(value.Set(end));
        EXPECT_FALSE(value.Increment(end > 0 ? INT_MAX : INT_MIN));
        EXPECT_FALSE(value.IncrementAccelerated(outwards, 60));
        EXPECT_FALSE(value.SetNormalized(outwards));
        EXPECT_FALSE(
            value.ParseText(NString::Borrow(end > 0 ? "99999999999999999999" : "-99999999999999999999")));
        EXPECT_EQ(value.GetNormalized(), end > 0);

        NXMLItem item;
        value.Save(item);
        value.Set(0);
        value.Load(item);
        EXPECT_EQ(value.Get(), end);
    }
}

TEST(NValueNumber, ReadsItsAttributeOrTakesTheDefault) {
    NValueNumber<double> gain(0.25, 0, 10);
    gain.id = "gain";
    NXMLItem item;
    gain.Set(1.0 / 3);
    gain.Save(item);
    EXPECT_EQ(item.GetAttribute("gain"), "0.333333333333");

    const struct {
        NString text;
        double number;
    } texts[] = {{"2.5", 2.5}, {"1e1", 10}, {"11", 10}, {"-3", 0},   {"", 7},
                 {"x", 7},     {"nan", 7},  {"inf", 7}, {"1e999", 7}};
    for (const auto& [text, number] : texts) {
        item.SetAttribute("gain", text);
        gain.Set(7);
        gain.Load(item);
        EXPECT_EQ(gain.Get(), number) << testing::PrintToString(text);
    }
    gain.Set(7);
    gain.Load(NXMLItem());
    EXPECT_EQ(gain.Get(), 0.25);

    NValueNumber<int> count(3);
    item.SetAttribute("value", "some");
    count.Set(7);
    count.Load(item);
    EXPECT_EQ(count.Get(), 7);
}

TEST(NValueNumber, ReadsTypedTextsByItsFormat) {
    NValueNumber<double> gain(0, -24, 24);
    gain.format = "{+0.2} dB";
    const struct {
        NString typed;
        bool changes;
        NString shown;
    } cases[] = {{"6.5", true, "+6.50 dB"},   {"+6.50 dB", false, "+6.50 dB"}, {"-1 dB", true, "-1.00 dB"},
                 {"loud", false, "-1.00 dB"}, {"", false, "-1.00 dB"},         {"99 dB", true, "+24.00 dB"}};
    for (const auto& [typed, changes, shown] : cases) {
        EXPECT_EQ(gain.SetText(typed), changes) << testing::PrintToString(typed);
        EXPECT_EQ(gain.GetText(), shown);
    }
}

TEST(NValueNumber, TakesNoOtherNumberThanWasTyped) {
    NValueNumber<double> ratio(2, 1, 100);
    NValueNumber<int> bands(6, -10, 100);
    NValueVolume volume(0.5);
    NValueFrequency cutoff;
    bands.format = "1:{0}";
    const struct {
        NValue& value;
        NString typed, shown;
    } cases[] = {{ratio, "4:1", "4.0000"},     {ratio, "-", "4.0000"},         {bands, "-", "1:6"},
                 {bands, "4", "1:4"},          {bands, "1:8", "1:8"},          {volume, "-18,2", "-18.2 dB"},
                 {volume, "-", "-18.2 dB"},    {volume, "Silence", "silence"}, {cutoff, "1,5k", "1500 Hz"},
                 {cutoff, " 440 Hz", "440 Hz"}};
    for (const auto& [value, typed, shown] : cases) {
        value.SetText(value.GetCharFilter().Filter(typed));
        EXPECT_EQ(value.GetText(), shown) << testing::PrintToString(typed);
    }
}

TEST(NValueNumber, KeepsWhatItsTextRoundsOff) {
    NValueTimeMS attack(0.00996);
    EXPECT_EQ(attack.GetText(), "10.0 ms");
    EXPECT_FALSE(attack.SetText("10.0 ms"));
    EXPECT_EQ(attack.Get(), 0.00996);

    attack.textCallback = [&](const NString& typed) -> NString {
        EXPECT_EQ(typed, "");
        return "10";
    };
    EXPECT_FALSE(attack.SetText("10"));
}

TEST(NValueNumber, TakesOverWhatADefinitionSays) {
    NXMLItem item;
    for (const auto& [name, text] : std::initializer_list<NAttributes::Entry>{{"id", "gain"},
                                                                              {"min", "-10"},
                                                                              {"max", "10"},
                                                                              {"value", "4"},
                                                                              {"inc", "5"},
                                                                              {"format", "{0.1} dB"}})
        item.SetAttribute(name, text);

    NValueNumber<double> gain(0, 0, 1);
    gain.LoadDefinition(item);
    EXPECT_EQ(gain.id, "gain");
    EXPECT_EQ(gain.GetText(), "4.0 dB");
    EXPECT_EQ(gain.defaultValue, 4);
    EXPECT_EQ(gain.largestIncrement, 5);
    EXPECT_EQ(gain.GetNormalized(), 0.7);

    item.SetAttribute("default", "2");
    item.SetAttribute("value", "12");
    item.SetAttribute("step", "0.3");
    gain.LoadDefinition(item);
    EXPECT_EQ(gain.Get(), 10);
    EXPECT_TRUE(gain.SetDefault());
    EXPECT_NEAR(gain.Get(), 2.1, 1e-12);
}

TEST(NValueNumber, BendsItsScale) {
    const struct {
        NValueScale scale;
        double minimum, number;
    } cases[] = {{NValueScale::Linear, 0, 50},
                 {NValueScale::Square, 0, 25},
                 {NValueScale::Fourth, 0, 6.25},
                 {NValueScale::Logarithmic, 1, 10}};
    for (const auto& [scale, minimum, number] : cases) {
        NValueNumber<double> value(100, minimum, 100);
        value.scale = scale;
        value.SetNormalized(0.5);
        EXPECT_NEAR(value.Get(), number, 1e-12);
        EXPECT_EQ(value.GetValueTextFrom01(0.5), value.GetText());
        value.Increment(1);
        EXPECT_NEAR(value.GetNormalized(), 0.501, 1e-12);
        for (const double end : {0.0, 1.0}) {
            value.SetNormalized(end);
            EXPECT_EQ(value.Get(), end > 0 ? 100 : minimum);
        }
        value.SetNormalized(NAN);
        EXPECT_EQ(value.Get(), minimum);
    }
}

TEST(NValueNumber, TellsWhatItWouldBeWithoutAChange) {
    NValuePercents mix(0.25, 0, 1);
    const NValueNumber<double> copy = mix;
    EXPECT_EQ(copy.TextOf(copy.maximum), "100.0%");
    EXPECT_EQ(copy.PositionOf(copy.NumberOf("40%")), 0.4);
    EXPECT_EQ(copy.PositionOf(copy.NumberOf("much")), 0);
    EXPECT_EQ(copy.Get(), 0.25);
}

TEST(NValueNumber, IsReadWhileAnotherThreadSetsIt) {
    double gain = 0;
    NValueNumber<double> shown(&gain, 0, 1);
    const NValueNumber<double> heard = shown;
    std::jthread window([&] { shown.SetNormalized(1); });
    while (heard.Get() != 1) std::this_thread::yield();
}

TEST(NValueNumber, SharesAVariable) {
    double semitones = 60;
    NValueNumber<double> value(12, 1, 48);
    value.Bind(&semitones);
    EXPECT_EQ(value.Get(), 60);
    value.Clamp();
    EXPECT_EQ(semitones, 48);
    value.SetDefault();
    EXPECT_EQ(semitones, 12);
    semitones = 5;
    EXPECT_EQ(value.GetText(), "5.0000");
}

TEST(NValueNumber, LeavesItsTextsToACallback) {
    double width = 0.5;
    NValueNumber<double> value(&width, 0, 1);
    value.textCallback = [&](const NString& typed) -> NString {
        if (typed.IsEmpty()) return NString::Borrow(width == 1 ? "full" : "narrow");
        width = typed.Length();
        return {};
    };
    EXPECT_EQ(value.GetText(), "narrow");
    EXPECT_TRUE(value.SetText("wide"));
    EXPECT_EQ(width, 1);
    EXPECT_EQ(value.GetText(), "full");
    EXPECT_EQ(value.GetValueText(), "1.0000");
}
