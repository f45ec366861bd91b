#include <gmock/gmock.h>

#include "tests/Texts.h"
#include "xml/NXMLStoreContext.h"

using testing::ElementsAre;

TEST(NXMLStoreContext, WritesNoDefaults) {
    NXMLItem item;
    item.SetAttribute("Order", 3);
    const NXMLStoreContext storing = NSaveTo(item), loading = NLoadFrom(item);
    int order = 0;
    double gain = 0.25;
    bool isOn = true;
    storing.Store("Order", order, 0);
    storing.Store("Gain", gain, 0);
    storing.Store("On", isOn);
    EXPECT_EQ(item.FindAttribute("Order"), nullptr);

    order = 7, gain = 7, isOn = false;
    int absent = 7;
    loading.Store("Order", order, 1);
    loading.Store("Gain", gain, 0);
    loading.Store("On", isOn);
    loading.Store("Absent", absent);
    EXPECT_EQ(order, 1);
    EXPECT_EQ(gain, 0.25);
    EXPECT_TRUE(isOn);
    EXPECT_EQ(absent, 7);
}

TEST(NXMLStoreContext, LoadsNoNumberThatTheTypeDoesNotHave) {
    const struct {
        NString text;
        float number;
    } numbers[] = {{"nan", 0}, {"inf", 0}, {"1e99", 3.40282347e38f}, {"-0.5", -0.5}};
    for (const auto& [text, number] : numbers) {
        NXMLItem item;
        item.SetAttribute("Gain0", text);
        item.SetAttribute("Type0", 300);
        float gain[] = {7};
        std::int8_t type[] = {7};
        const NXMLStoreContext loading = NLoadFrom(item);
        loading.StoreFloats(gain, "Gain");
        loading.StoreBytes(type, "Type");
        EXPECT_EQ(gain[0], number);
        EXPECT_EQ(type[0], 127);
    }
}

TEST(NXMLStoreContext, SavesAndLoadsNumberedValues) {
    NXMLItem item;
    item.SetAttribute("Types0", 5);
    std::int8_t types[] = {0, 1, -3};
    float steps[] = {0.1f, 12.3456789f, 0};
    const NXMLStoreContext storing = NSaveTo(item), loading = NLoadFrom(item);
    storing.StoreBytes(types, "Types");
    storing.StoreFloats(steps, "Item");
    EXPECT_EQ(item.FindAttribute("Types0"), nullptr);
    EXPECT_EQ(item.GetAttribute("Types2"), "-3");
    EXPECT_EQ(item.GetAttribute("Item0"), "0.100000");
    EXPECT_EQ(item.GetAttribute("Item1"), "12.345679");

    std::int8_t loadedTypes[4];
    float loadedSteps[4];
    loading.StoreBytes(loadedTypes, "types", 7);
    loading.StoreFloats(loadedSteps, "item");
    EXPECT_THAT(loadedTypes, ElementsAre(7, 1, -3, 7));
    EXPECT_THAT(loadedSteps, ElementsAre(0.1f, 12.345679f, 0, 0));
}

TEST(NXMLStoreContext, PrefersValuesInSubItems) {
    NXMLItem item;
    item.SetAttribute("Item0", 0.5);
    NXMLItem& subItem = item.AddSubItem("item0");
    float value[1];
    EXPECT_EQ(MessageOf([&] { NLoadFrom(item).StoreFloats(value, "Item"); }),
              "Could not find the required attribute (value).");
    subItem.SetAttribute("value", 0.75);
    NLoadFrom(item).StoreFloats(value, "Item");
    EXPECT_EQ(value[0], 0.75f);
}
