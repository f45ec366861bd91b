#include <gmock/gmock.h>

#include "core/NRandom.h"
#include "tests/Texts.h"
#include "xml/NXMLItemTreeIterator.h"

using testing::ElementsAre;
using testing::ElementsAreArray;

static NStringList NamesOf(auto&& items) {
    NStringList names;
    for (const auto& item : items) names.Add(std::cref(item).get().name);
    return names;
}

TEST(NXMLItem, FindsAttributesWhateverTheirCapitalsAndAccents) {
    NXMLItem item("value");
    item.SetAttribute("min", -5);
    item.SetAttribute("Default", 0.1);
    item.SetAttribute("max", 18446744073709551615u);
    item.SetAttribute(u"MÍN", "-6");
    EXPECT_EQ(NamesOf(item.attributes), (NStringList{"Default", "max", "min"}));
    EXPECT_EQ(item.GetAttribute("MIN"), "-6");
    EXPECT_EQ(item.GetAttribute("default", "1"), "0.1");
    EXPECT_EQ(item.GetRequiredAttribute("max"), "18446744073709551615");

    item.RemoveAttribute("MAX");
    item.RemoveAttribute("step");
    EXPECT_EQ(item.FindAttribute("max"), nullptr);
    EXPECT_EQ(item.GetAttribute("max", "1"), "1");
    EXPECT_EQ(MessageOf([&] { item.GetRequiredAttribute("max"); }),
              "Could not find the required attribute (max).");
}

TEST(NXMLItem, KeepsSubItemsInOrderAndAtTheirPlace) {
    NXMLItem root("presets");
    NXMLItem& first = root.AddSubItem("preset");
    root.AddSubItem("Directory");
    root.AddSubItem("PRESET").SetAttribute("name", "Vocals");
    EXPECT_EQ(&root.GetOrAddSubItem("preset"), &first);
    root.GetOrAddSubItem("author");
    EXPECT_EQ(NamesOf(root.SubItems("Preset")), (NStringList{"preset", "PRESET"}));
    EXPECT_EQ(root.FindSubItemWithAttribute("preset", "Name", "vocals")->name, "PRESET");
    EXPECT_EQ(root.FindSubItemWithAttribute("preset", "name", "Drums"), nullptr);

    root.DeleteSubItem(first);
    EXPECT_EQ(NamesOf(root.subItems), (NStringList{"Directory", "PRESET", "author"}));
    root.DeleteSubItemsNamed("preset");
    EXPECT_EQ(NamesOf(root.subItems), (NStringList{"Directory", "author"}));
    for (const NXMLItem& author : root.SubItems("author")) root.DeleteSubItem(author);
    EXPECT_EQ(NamesOf(root.subItems), NStringList{"Directory"});
    EXPECT_EQ(root.FindSubItem("preset"), nullptr);
    EXPECT_EQ(MessageOf([&] { root.GetRequiredSubItem("preset"); }),
              "Could not find the required subitem (preset).");
}

TEST(NXMLItem, CanBecomeOneOfItsOwnSubItems) {
    NXMLItem root("root");
    NXMLItem& inner = root.AddSubItem("folder").AddSubItem("preset");
    inner.SetAttribute("gain", 1);
    inner.AddSubItem("band").text = "a text that is held in memory of its own";
    const NXMLItem expected = inner;

    NXMLItem moved = root;
    moved = std::move(*moved.FindSubItem("folder")->FindSubItem("preset"));
    EXPECT_EQ(moved, expected);
    root = inner;
    EXPECT_EQ(root, expected);
}

TEST(NXMLItemTreeIterator, WalksDownFirstAndDeletesOnTheWay) {
    NXMLItem root;
    NXMLItem& a = root.AddSubItem("a");
    a.AddSubItem("a1");
    a.AddSubItem("a2").AddSubItem("a21");
    root.AddSubItem("b");

    NString names;
    for (NXMLItemTreeIterator walk(root); const NXMLItem* item = walk.Next();) {
        names += item->name + " ";
        if (item->name == "a1" || item->name == "a2") walk.DeleteCurrent();
    }
    EXPECT_EQ(names, "a a1 a2 b ");
    EXPECT_TRUE(a.subItems.empty());
}

TEST(NXMLItem, MixesAnotherInAtRandom) {
    NXMLItem own("preset"), other("preset");
    own.SetAttribute("own", 1);
    own.AddSubItem("band").SetAttribute("gain", 1);
    other.SetAttribute("other", 2);
    other.AddSubItem("Band").SetAttribute("gain", 2);
    other.AddSubItem("band").AddSubItem("point");

    int attributes = 0, gains = 0, bands = 0;
    NRandom random(1);
    constexpr int rounds = 1000;
    for (int round = 0; round < rounds; ++round) {
        NXMLItem mixed = own;
        mixed.MergeFrom(other, random);
        EXPECT_EQ(mixed.GetAttribute("own"), "1");
        EXPECT_TRUE(mixed.subItems.back().subItems.empty());
        attributes += mixed.FindAttribute("other") != nullptr;
        gains += mixed.subItems.front().GetAttribute("gain") == "2";
        bands += mixed.subItems.size() == 2;
    }
    EXPECT_NEAR(attributes, rounds / 2, 50);
    EXPECT_NEAR(gains, rounds / 2, 50);
    EXPECT_NEAR(bands, rounds / 2, 50);
}

TEST(NXMLItem, HoldsBytesInItsText) {
    const std::vector<std::uint8_t> bytes = {0x00, 0x0F, 0xA0, 0xFF};
    NXMLItem item;
    item.SetBinaryData(bytes, NBinaryForm::Plain);
    EXPECT_EQ(item.text, "000FA0FF");
    EXPECT_THAT(item.GetBinaryData(NBinaryForm::Plain).Bytes(), ElementsAreArray(bytes));

    std::array<std::uint8_t, 6> buffer{1, 1, 1, 1, 1, 1};
    item.text = "000fa0f";
    item.GetBinaryData(buffer, NBinaryForm::Plain);
    EXPECT_THAT(buffer, ElementsAre(0x00, 0x0F, 0xA0, 1, 1, 1));

    item.text = "78DA4B4C4A0600024D0127";
    EXPECT_THAT(item.GetBinaryData(NBinaryForm::Compressed).Bytes(), ElementsAre('a', 'b', 'c'));
    item.GetBinaryData(std::span(buffer).first(2), NBinaryForm::Compressed);
    EXPECT_THAT(buffer, ElementsAre('a', 'b', 0xA0, 1, 1, 1));
    EXPECT_EQ(MessageOf([&] { item.GetBinaryData(buffer, NBinaryForm::Compressed); }),
              "The value does not have the correct format.");
    item.text = "78DA 4B";
    EXPECT_EQ(MessageOf([&] { item.GetBinaryData(NBinaryForm::Plain); }),
              "Invalid character to be converted to a number.");
}

TEST(NXMLItem, HoldsDocumentsInItsText) {
    NXMLItem preset("preset"), packed;
    preset.AddSubItem("state").SetAttribute("gain", 0.5);
    packed.SetXMLValue(preset);
    EXPECT_EQ(packed.GetXMLValue(), preset);
}
