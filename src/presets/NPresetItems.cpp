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

std::vector<const NXMLItem*> NGetPresetPath(const NXMLItem& folder, const NXMLItem& item) {
    if (&folder == &item) return {&item};
    for (const NXMLItem& inside : folder.subItems) {
        std::vector<const NXMLItem*> path = NGetPresetPath(inside, item);
        if (path.empty()) continue;
        path.insert(path.begin(), &folder);
        return path;
    }
    return {};
}

static void ListNamesakes(const NXMLItem& folder, const NString& path, std::vector<const NXMLItem*>& found) {
    for (const NXMLItem& preset : folder.SubItems("preset"))
        if (preset.GetAttribute("name") == path) found.push_back(&preset);
    for (const NXMLItem& inside : folder.SubItems("Directory")) {
        const NString start = inside.GetAttribute("Name") + "/";
        if (path.StartsWith(start)) ListNamesakes(inside, path.Mid(start.Length()), found);
    }
}

NPresetPlace NGetPresetPlace(const NXMLItem& document, const NXMLItem& preset) {
    const std::vector<const NXMLItem*> presets = NListPresets(document);
    const auto number = std::ranges::find(presets, &preset) - presets.begin();
    NString path;
    for (const NXMLItem* item : NGetPresetPath(document, preset))
        if (item != &document)
            path += item->GetAttribute("name") + NString::Borrow(item == &preset ? "" : "/");
    return {static_cast<int>(number), path};
}

const NXMLItem* NFindPreset(const NXMLItem& document, const NPresetPlace& place) {
    const std::vector<const NXMLItem*> presets = NListPresets(document);
    const auto number = static_cast<std::size_t>(place.number);
    const NXMLItem* const preset = number < presets.size() ? presets[number] : nullptr;
    if (place.path.IsEmpty()) return preset;
    std::vector<const NXMLItem*> namesakes;
    ListNamesakes(document, place.path, namesakes);
    if (std::ranges::find(namesakes, preset) != namesakes.end()) return preset;
    return namesakes.size() == 1 ? namesakes.front() : nullptr;
}

void NMarkAsSent(NXMLItem& folder) {
    for (NXMLItem& preset : folder.SubItems("preset"))
        if (preset.FindAttribute("name") && !preset.FindAttribute(NExchangeIndex))
            preset.SetAttribute(NExchangeIndex, 0);
    for (NXMLItem& inside : folder.SubItems("Directory")) NMarkAsSent(inside);
}

static bool IsCompressed(const NXMLItem& preset) { return preset.FindAttribute("compressed"); }

static NXMLItem Compress(const NXMLItem& preset) {
    NXMLItem compressed(preset.name);
    compressed.SetAttribute("compressed", 1);
    for (const NString& attribute :
         {NString("name"), NString(NExchangeIndex)})  // without the index it would be sent again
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
