#include <pugixml.hpp>

#include "benchmarks/Comparison.h"
#include "presets/NPresetLibrary.h"
#include "tests/streams/TemporaryFolder.h"

static void StoreSettings(NXMLItem& preset) {
    static int number = 0;
    for (int setting = 0; setting < 100; ++setting)
        preset.SetAttribute("Setting" + NString::FromInteger(setting), ++number * 7919 % 100000 / 1e5);
}

static void ComparePresetLibrary() {
    constexpr int presetCount = 2000;
    const TemporaryFolder home;
    setenv("XDG_DATA_HOME", (home / "").c_str(), 1);
    NLastPreset lastPreset;
    NPresetManager manager({"Benchmark", StoreSettings, [](NXMLItem&) {}, lastPreset});
    const NXMLItem preset = manager.StorePreset("Preset");
    manager.File().Update([&](NXMLItem& presets) { presets.subItems.assign(presetCount, preset); });

    const std::string path = NToUTF8(manager.File().Path());
    pugi::xml_document document;
    Compare(
        "next preset", presetCount, "pugixml", [&] { manager.LoadPresetByOffset(1); },
        [&] { document.load_file(path.c_str()); });

    NPresetLibrary library(manager);
    Compare(
        "replace a preset", presetCount, "pugixml, unsafe",
        [&] { library.ReplacePreset(*library.GetCurrentPreset()); },
        [&] {
            document.load_file(path.c_str());
            document.save_file((path + ".copy").c_str());
        });
}
static const BenchmarkGroup presetGroup(ComparePresetLibrary);
