#include "presets/NPresetItems.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"

static void ListPresets(const NXMLItem& folder, std::vector<const NXMLItem*>& presets) {
    for (const NXMLItem& preset : folder.SubItems("preset")) presets.push_back(&preset);
    for (const NXMLItem& inside : folder.SubItems("Directory")) ListPresets(inside, presets);
}

std::vector<const NXMLItem*> NListPresets(const NXMLItem& folder) {
    std::vector<const NXMLItem*> presets;
    ListPresets(folder, presets);
    return presets;
}

static void ListPaths(const NXMLItem& folder, const NString& path, std::vector<NString>& paths) {
    for (const NXMLItem& preset : folder.SubItems("preset"))
        paths.push_back(path + preset.GetAttribute("name"));
    for (const NXMLItem& inside : folder.SubItems("Directory"))
        ListPaths(inside, path + inside.GetAttribute("Name") + "/", paths);
}

/** In the order of the presets. */
static std::vector<NString> ListPaths(const NXMLItem& document) {
    std::vector<NString> paths;
    ListPaths(document, {}, paths);
    return paths;
}

NPresetPlace NGetPresetPlace(const NXMLItem& document, const NXMLItem& preset) {
    const std::vector<const NXMLItem*> presets = NListPresets(document);
    const auto number = std::ranges::find(presets, &preset) - presets.begin();
    return {static_cast<int>(number), ListPaths(document)[number]};
}

const NXMLItem* NFindPreset(const NXMLItem& document, const NPresetPlace& place) {
    const std::vector<const NXMLItem*> presets = NListPresets(document);
    const std::vector<NString> paths = ListPaths(document);
    const auto number = static_cast<std::size_t>(place.number);
    const bool isThere = number < presets.size() && (place.path.IsEmpty() || paths[number] == place.path);
    if (isThere) return presets[number];
    if (place.path.IsEmpty() || std::ranges::count(paths, place.path) != 1) return nullptr;
    return presets[std::ranges::find(paths, place.path) - paths.begin()];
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
    if (!IsCompressed(preset)) return preset;
    const NXMLItem nothing;
    NXMLItem whole = NGuard(nothing, [&] { return preset.GetXMLValue(); });
    if (whole != nothing) return whole;
    throw NException(NFormatText(NTranslate("Preset \"{0}\" is damaged."), preset.GetAttribute("name")));
}
