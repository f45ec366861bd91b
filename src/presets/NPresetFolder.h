#pragma once

#include "gui/lists/NTreeItem.h"

/** A folder of presets in a tree, with all folders in it. The topmost one is called "Default". */
class NPresetFolder final : public NTreeItem {
public:
    /** Refers to the folder in its document, which has to stay as it is. */
    explicit NPresetFolder(const NXMLItem& presets);

    const NXMLItem& folder;

    /** The item of a folder, be it this one or one below it, or of that of a preset. Null for others. */
    NPresetFolder* Find(const NXMLItem& folderOrPreset);
};
