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

NPresetFolder* NPresetFolder::Find(const NXMLItem& presets) {
    if (&presets == &folder) return this;
    for (const auto& child : GetChildren())
        if (NPresetFolder* const found = static_cast<NPresetFolder&>(*child).Find(presets)) return found;
    return nullptr;
}
