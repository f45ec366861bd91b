#pragma once

#include <functional>

#include "gui/content/NContentData.h"

class NLastPreset;
class NXMLItem;

/** What of a control people keep as presets. */
struct NControlPresets {
    NString kind;  // names their file
    std::function<void(NXMLItem& preset)> store;
    std::function<void(const NXMLItem& preset)> load;
    /** Shows one in lists, where a picture says more than a name. Without it they have names. */
    std::function<NContentDataRef(const NXMLItem& preset)> draw = {};
    /** All fit without it. Others, such as envelopes of another range, are neither shown nor loaded. */
    std::function<bool(const NXMLItem& preset)> fits = {};
    /** Where what the control edits remembers its preset. The buttons do so without it. */
    NLastPreset* lastPreset = nullptr;
    bool hasRandomButton = false;  // for a mix of them
};

/** What the preset buttons of a control do, for its menus. */
class NPresetButtons : public NObject {
public:
    virtual void ShowPresets() = 0;
    virtual void LoadRandomMix() = 0;
};
