#include <gmock/gmock.h>

#include "tests/Texts.h"
#include "xml/NXMLStoreContext.h"

using testing::ElementsAre;

TEST(NXMLStoreContext, SavesAndLoadsNumberedValues) {
    NXMLItem item;
    item.SetAttribute("Types0", 5);
    std::int8_t types[] = {0, 1, -3};
    float steps[] = {0.1f, 12.3456789f, 0};
    const NXMLStoreContext storing{true, item}, loading{false, item};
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
    EXPECT_EQ(MessageOf([&] {
                  NXMLStoreContext{false, item}.StoreFloats(value, "Item");
              }),
              "Could not find required attribute (value).");
    subItem.SetAttribute("value", 0.75);
    NXMLStoreContext{false, item}.StoreFloats(value, "Item");
    EXPECT_EQ(value[0], 0.75f);
}
