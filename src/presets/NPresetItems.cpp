#include "presets/NPresetItems.h"

static void ListPresets(const NXMLItem& folder, std::vector<const NXMLItem*>& presets) {
    for (const NXMLItem& preset : folder.SubItems("preset")) presets.push_back(&preset);
    for (const NXMLItem& inside : folder.SubItems("Directory")) ListPresets(inside, presets);
}

std::vector<const NXMLItem*> NListPresets(const NXMLItem& folder) {
    std::vector<const NXMLItem*> presets;
    ListPresets(folder, presets);
    return presets;
}

static bool IsCompressed(const NXMLItem& preset) { return preset.FindAttribute("compressed"); }

static NXMLItem Compress(const NXMLItem& preset) {
    NXMLItem compressed(preset.name);
    compressed.SetAttribute("compressed", 1);
    for (const NString& attribute :
         {NString("name"), NString("ExchangeIndex")})  // without the index it would be sent again
        if (const NString* value = preset.FindAttribute(attribute))
            compressed.SetAttribute(attribute, *value);
    compressed.SetXMLValue(preset);
    return compressed;
}

void NCompressPresets(NXMLItem& folder) {
    for (NXMLItem& preset : folder.SubItems("preset"))
        if (preset.FindAttribute("name") && !IsCompressed(preset)) preset = Compress(preset);
    for (NXMLItem& inside : folder.SubItems("Directory")) NCompressPresets(inside);
}

NXMLItem NDecodePreset(const NXMLItem& preset) {
    return IsCompressed(preset) ? preset.GetXMLValue() : preset;
}
