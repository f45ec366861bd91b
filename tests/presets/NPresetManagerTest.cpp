#include <gmock/gmock.h>
#include <set>
#include <zlib.h>

#include "presets/NPresetItems.h"
#include "tests/Texts.h"
#include "tests/presets/TestPresets.h"

TEST(NPresetManager, StepsInACircle) {
    const TestHome home(R"(<presets><preset name="A" value="1"/><Directory Name="Dark">
        <preset name="C" value="3"/></Directory><preset name="B" value="2"/></presets>)");
    TestInstance instance;
    const std::pair<int, int> steps[] = {{1, 2}, {1, 3}, {1, 1}, {-1, 3}, {-250, 2}, {INT_MAX, 3}};
    for (const auto& [offset, value] : steps) {
        EXPECT_TRUE(instance.presets.LoadPresetByOffset(offset));
        EXPECT_EQ(instance.value, value) << "after " << offset;
    }
}

TEST(NPresetManager, FindsTheLastPresetAgain) {
    const TestHome home(R"(<presets><preset name="A" value="1"/><preset name="B" value="2"/></presets>)");
    TestInstance mine, theirs;
    mine.presets.LoadPresetByOffset(1);
    theirs.library.Delete(theirs.library.Presets().subItems.front());
    theirs.Add(theirs.library.Presets(), "C", 3);
    mine.library.Refresh();
    EXPECT_EQ(mine.library.GetCurrentPreset()->GetAttribute("name"), "B");
    mine.presets.LoadPresetByOffset(1);
    EXPECT_EQ(mine.value, 3);
    theirs.library.Delete(*theirs.library.GetCurrentPreset());
    mine.library.Refresh();
    EXPECT_FALSE(mine.library.GetCurrentPreset()) << "not its neighbour";
}

TEST(NPresetManager, LeavesOutWhatDoesNotFit) {
    const TestHome home(R"(<presets><preset value="1"/><preset value="2"/><preset value="3"/>
        <preset value="4"/></presets>)");
    TestInstance instance;
    const auto isEven = [](const NXMLItem& preset) { return TestInstance::Value(preset) % 2 == 0; };
    NPresetManager presets({.kind = "Test",
                            .store = {},
                            .load = [&](auto& preset) { instance.value = TestInstance::Value(preset); },
                            .lastPreset = instance.lastPreset,
                            .fits = isEven});
    for (const int expected : {4, 2, 4}) {
        presets.LoadPresetByOffset(1);
        EXPECT_EQ(instance.value, expected);
    }
    EXPECT_EQ(presets.LoadRandomMix(), 2);
}

TEST(NPresetManager, GoesPastDamagedPresets) {
    const TestHome home(R"(<presets><preset name="A" value="1"/><preset name="B" compressed="1">12</preset>
        <preset name="Empty" compressed="1"/><preset name="C" value="3"/></presets>)");
    TestInstance instance{.value = 7};
    for (const NString& name : {NString("B"), NString("Empty")})
        EXPECT_EQ(MessageOf([&] { instance.presets.LoadPresetByOffset(1); }),
                  "Preset \"" + name + "\" is damaged.");
    EXPECT_EQ(instance.value, 7);
    EXPECT_TRUE(instance.presets.LoadPresetByOffset(1));
    EXPECT_EQ(instance.value, 3);
}

TEST(NPresetManager, ChangesNothingWithoutPresets) {
    const TestHome home;
    TestInstance instance{.value = 7};
    instance.lastPreset.Set({5});
    EXPECT_FALSE(instance.presets.LoadPresetByOffset(1));
    EXPECT_FALSE(instance.presets.LoadRandomPreset());
    EXPECT_EQ(instance.presets.LoadRandomMix(), 0);
    EXPECT_EQ(instance.value, 7);
    EXPECT_EQ(instance.lastPreset.Get().number, 5);
    EXPECT_FALSE(instance.presets.File().Exists());
}

TEST(NPresetManager, MixesWhatThereIsForIt) {
    const std::string few =
        R"(<Directory Name="randomizer"><preset value="1"/><preset value="2"/></Directory>)";
    const std::string many = R"(<Directory Name="Randomizer Multi"><preset value="3"/>
        <Directory Name=""><preset value="4"/></Directory></Directory>)";
    const std::string others = R"(<preset value="5"/><preset value="6"/>)";
    const std::pair<std::string, std::set<int>> cases[] = {
        {others + few + many, {1, 2, 3, 4}},
        {others + few, {1, 2}},
        {others + many, {3, 4}},
        {others, {5, 6}},
        {"<Directory Name=\"Randomizer\"/>" + others, {0}},
    };
    for (const auto& [presets, expected] : cases) {
        const TestHome home("<presets>" + presets + "</presets>");
        TestInstance instance;
        std::set<int> values;
        for (int mix = 0; mix < 200; ++mix) {
            instance.presets.LoadRandomMix();
            values.insert(instance.value);
        }
        EXPECT_EQ(values, expected) << presets;
        EXPECT_EQ(instance.lastPreset.Get().number, 0);
    }
}

TEST(NPresetManager, TakesOverTheFileOfOldVersions) {
    for (const char* presets : {"", R"(<presets><preset name="A" value="1"/></presets>)"}) {
        const TestHome home;
        if (*presets) home.Write(TestHome::file, presets);
        home.Write("Testpresets.xml", R"(<p><preset name="a" value="9"/><preset name="B" value="2"/></p>)");
        TestInstance instance;
        instance.presets.LoadPresetByOffset(1);
        EXPECT_EQ(instance.value, 2);
        const std::vector<const NXMLItem*> all = NListPresets(instance.library.Presets());
        EXPECT_EQ(all.size(), 2);
        EXPECT_EQ(all.back()->GetAttribute("ExchangeIndex"), "0") << "it may be another user's";
        EXPECT_FALSE(std::filesystem::exists(home / "Testpresets.xml"));
    }
}

TEST(NPresetManager, TakesOverOldPresetsOnce) {
    const TestHome home(R"(<presets><preset name="A" value="1"/></presets>)");
    home.Write("Testpresets.xml", R"(<p><preset name="B" value="2"/><preset value="3"/></p>)");
    home.Write("Testpresets.xml.old", "of an earlier day");
    TestInstance instance;
    EXPECT_EQ(NListPresets(instance.library.Presets()).size(), 3);
    EXPECT_EQ(home.Read("Testpresets.xml.old"), "of an earlier day");
    std::filesystem::rename(home / "Testpresets.xml.old2", home / "Testpresets.xml");

    instance.library.Delete(*NListPresets(instance.library.Presets())[1]);
    EXPECT_EQ(NListPresets(TestInstance().library.Presets()).size(), 2) << "deleted ones stay away";
}

/** A user's file that is out of reach, in several ways. */
TEST(NPresetManager, HasItsFirstPresetsWithoutAFile) {
    const TestHome home;
    const std::string folder = home / "Tarvik", file = home / TestHome::file;
    NXMLItem first;
    first.AddSubItem("preset").SetAttribute("value", 5);
    const auto expectFirst = [&](bool isNew) {
        TestInstance instance{.firstPresets = first};
        EXPECT_EQ(instance.library.Presets().subItems, first.subItems);
        EXPECT_EQ(instance.library.Problem().IsEmpty(), isNew);
        NGuard([&] { instance.presets.LoadPresetByOffset(0); });
        EXPECT_EQ(instance.value, isNew ? 5 : 0) << "a step never leads from the user's own to these";
        EXPECT_THROW(instance.Add(instance.library.Presets(), "Own", 6), NException);
    };
    std::filesystem::create_directory(file);  // which cannot be opened
    expectFirst(false);
    std::filesystem::remove(file);
    std::filesystem::create_symlink("missing disk/presets.xml", file);
    expectFirst(false);
    EXPECT_FALSE(exists(home / "Tarvik/missing disk"));
    std::filesystem::remove_all(folder);
    std::filesystem::create_symlink("missing disk", folder);
    expectFirst(false);
    std::filesystem::remove(folder);
    home.Write("Tarvik", "in the way of a new one");
    expectFirst(true);

    std::filesystem::remove(folder);
    TestInstance instance{.firstPresets = first};
    for (const char* deleted : {"never", "once"}) {
        std::filesystem::remove(file);
        instance.library.Refresh();
        instance.Add(instance.library.Presets(), "Own", 6);
        EXPECT_EQ(NListPresets(TestInstance().library.Presets()).size(), 2) << deleted;
    }
}

TEST(NPresetItems, KeepPresetsAsZlibStreams) {
    NXMLItem folder("Directory");
    NXMLItem& preset = folder.AddSubItem("preset");
    preset.SetAttribute("name", "Größe & <Klang>");
    preset.SetAttribute("ExchangeIndex", 4);
    preset.AddSubItem("slot").text = "1";
    const NXMLItem plain = preset, nameless = folder.AddSubItem("preset");

    NCompressPresets(folder);
    EXPECT_EQ(NDecodePreset(preset), plain);
    EXPECT_EQ(folder.subItems.back(), nameless);
    EXPECT_EQ(preset.GetAttribute("compressed"), "1");
    EXPECT_EQ(preset.GetAttribute("ExchangeIndex"), "4");

    const NMemoryBlock stream = preset.GetBinaryData(NBinaryForm::Plain);
    std::string document(1000, ' ');
    uLongf size = document.size();
    const auto* bytes = reinterpret_cast<const Bytef*>(stream.Bytes().data());
    ASSERT_EQ(uncompress(reinterpret_cast<Bytef*>(document.data()), &size, bytes, stream.Bytes().size()),
              Z_OK);
    EXPECT_TRUE(document.starts_with(R"(<?xml version="1.0" encoding="utf-8"?>)"));
}
