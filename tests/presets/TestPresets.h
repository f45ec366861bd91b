#pragma once

#include "presets/NPresetLibrary.h"
#include "tests/streams/TemporaryFolder.h"

/** An instance of something with presets that keep one value, which no two instances share. */
struct TestInstance {
    int value = 0;
    NXMLItem firstPresets = NXMLItem();
    NLastPreset lastPreset = {};
    NPresetManager presets{{.kind = "Test",
                            .store = [this](NXMLItem& preset) { preset.SetAttribute("value", value); },
                            .load = [this](NXMLItem& preset) { value = Value(preset); },
                            .lastPreset = lastPreset,
                            .firstPresets = firstPresets}};
    NPresetLibrary library{presets};

    static int Value(const NXMLItem& preset) {
        return static_cast<int>(preset.GetRequiredAttribute("value").ToInteger());
    }

    void Add(const NXMLItem& folder, const NString& name, int newValue) {
        value = newValue;
        library.AddPreset(folder, name);
    }
    const NXMLItem& Folder(int index = 0) const { return library.Presets().SubItems("Directory")[index]; }
};

/** The data folder of a user. */
class TestHome : public TemporaryFolder {
public:
    static constexpr char file[] = "Tarvik/Testpresets.xml";

    TestHome() {
        setenv("XDG_DATA_HOME", (*this / "").c_str(), 1);
        std::filesystem::create_directory(*this / "Tarvik");
    }
    explicit TestHome(std::string_view presets) : TestHome() { Write(file, presets); }
};
