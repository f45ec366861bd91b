#include "presets/NPresetFolder.h"

#include "core/NTranslate.h"

NPresetFolder::NPresetFolder(const NXMLItem& presets)
    : NTreeItem(NContentData{.text = NTranslate("Default"),
                             .textAlignment = NTextAlignment::Middle | NTextAlignment::SingleLine,
                             .font = NStdFont::Italic}),
      folder(presets) {
    for (const NXMLItem& inside : folder.SubItems("Directory"))
        Add(std::make_unique<NPresetFolder>(inside)).content = inside.GetAttribute("Name");
}

NPresetFolder* NPresetFolder::Find(const NXMLItem& folderOrPreset) {
    const auto isWanted = [&](const NXMLItem& item) { return &item == &folderOrPreset; };
    if (isWanted(folder) || std::ranges::any_of(folder.SubItems("preset"), isWanted)) return this;
    for (const auto& child : GetChildren())
        if (NPresetFolder* const found = static_cast<NPresetFolder&>(*child).Find(folderOrPreset))
            return found;
    return nullptr;
}
