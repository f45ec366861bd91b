#include <pugixml.hpp>

#include "benchmarks/Comparison.h"
#include "streams/NMemoryStream.h"
#include "xml/NXMLItem.h"

namespace {

NXMLItem MakePreset(int number) {
    NXMLItem preset("preset");
    preset.SetAttribute("name", "Preset " + NString::FromInteger(number));
    for (int band = 0; band < 6; ++band) {
        NXMLItem& settings = preset.AddSubItem("band");
        for (const char* setting : {"Attack", "Bypass", "Frequency", "Gain", "Knee", "Makeup", "Mix", "Ratio",
                                    "Release", "RMSLength", "Threshold", "Width"})
            settings.SetAttribute(NString::Borrow(setting), number++ * 7919 % 100000 / 1e5);
    }
    return preset;
}

/** A user's file of many years: each preset is packed into a text. */
NXMLItem MakePresets(int count) {
    NXMLItem presets("presets");
    for (int number = 0; number < count; ++number) {
        const NXMLItem preset = MakePreset(number);
        NXMLItem& packed = presets.AddSubItem("preset");
        packed.SetAttribute("compressed", 1);
        packed.SetAttribute("name", preset.GetAttribute("name"));
        packed.SetXMLValue(preset);
    }
    return presets;
}

NXMLItem MakeUnpackedPresets(int count) {
    NXMLItem presets("presets");
    for (int number = 0; number < count; ++number) presets.subItems.push_back(MakePreset(number));
    return presets;
}

struct MemoryWriter final : pugi::xml_writer {
    void write(const void* data, std::size_t size) override {
        bytes.append(static_cast<const char*>(data), size);
    }

    std::string bytes;
};

void ComparePresets(const char* parsing, const char* writing, const NXMLItem& presets) {
    NMemoryStream file;
    presets.SaveToStream(file, NXMLForm::Indented);
    const NMemoryBlock bytes = file.GetSharedBlock();
    const int size = static_cast<int>(bytes.Bytes().size());

    Compare(
        parsing, size, "pugixml",
        [&] {
            NMemoryStream stream(bytes);
            NXMLItem root;
            root.LoadFromStream(stream);
            Use(root);
        },
        [&] {
            pugi::xml_document document;
            Use(document.load_buffer(bytes.Bytes().data(), bytes.Bytes().size()));
        });

    pugi::xml_document document;
    document.load_buffer(bytes.Bytes().data(), bytes.Bytes().size());
    Compare(
        writing, size, "pugixml",
        [&] {
            NMemoryStream stream;
            presets.SaveToStream(stream, NXMLForm::Indented);
            Use(stream);
        },
        [&] {
            MemoryWriter target;
            document.save(target);
            Use(target);
        });
}

const BenchmarkGroup group([] {
    ComparePresets("parse presets file", "write presets file", MakePresets(5000));
    ComparePresets("parse unpacked presets", "write unpacked presets", MakeUnpackedPresets(4000));
});

}  // namespace
