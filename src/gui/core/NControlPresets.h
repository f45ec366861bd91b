#pragma once

#include <functional>

#include "gui/content/NContentData.h"

class NXMLItem;

/** What of a control people keep as presets, which lists show by pictures instead of names. */
struct NControlPresets {
    NString kind;  // names their file
    std::function<void(NXMLItem& preset)> store;
    std::function<void(const NXMLItem& preset)> load;
    std::function<NContentDataRef(const NXMLItem& preset)> draw;
    bool hasRandomButton = false;  // for a mix of them
};
