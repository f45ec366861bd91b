#pragma once

#include "core/NEvent.h"
#include "gui/content/NContentData.h"
#include "plugin/NPresetSource.h"
#include "presets/NPresetsFile.h"
#include "values/NLastPreset.h"

/** What people keep as presets: the settings of a plug-in, an envelope, a colour. */
struct NPresetObject {
    NString kind;  // names the file of the presets
    std::function<void(NXMLItem& preset)> store;
    std::function<void(NXMLItem& preset)> load;  // throws when it cannot
    NLastPreset& lastPreset;

    /** Shows a preset in lists, where a picture says more than a name. Such presets have none. */
    std::function<NContentDataRef(const NXMLItem& preset)> draw = {};
    /** All fit without it. Others are neither shown nor loaded. */
    std::function<bool(const NXMLItem& preset)> fits = {};
    /** Those that come with the program. */
    NXMLItem firstPresets = NXMLItem();
};

/**
 * Loads and stores the presets of an object. It reads their file whenever it needs them, so that an object
 * may have several managers.
 *
 *     NPresetManager presets({.kind = "ncolor", .store = ..., .load = ..., .lastPreset = last});
 *     presets.LoadPresetByOffset(1);
 */
class NPresetManager final : public NPresetSource {
public:
    explicit NPresetManager(NPresetObject object);

    const NString& Kind() const { return object_.kind; }
    const NPresetsFile& File() const { return file_; }

    /** After the last preset comes the first again. Those that do not fit are left out. */
    bool LoadPresetByOffset(int offset) override;
    /** False when there are no presets. */
    bool LoadRandomPreset();
    int LoadRandomMix() override;

    bool HasNames() const { return !object_.draw; }
    /** Whether the object can use a preset, which may be one for a larger or smaller thing. */
    bool Fits(const NXMLItem& preset) const { return !object_.fits || object_.fits(preset); }
    /** What lists show. */
    NContentDataRef GetCaption(const NXMLItem& preset) const;

    /** Throws when the preset is damaged, and changes nothing then. */
    void LoadPreset(const NXMLItem& preset);
    /** The object as it is now, as a preset of the name. */
    NXMLItem StorePreset(const NString& name) const;

    /** The one that was loaded or stored last. */
    NLastPreset& LastPreset() const { return object_.lastPreset; }

    NEvent<NOnNotifyParams> OnPresetLoaded;

private:
    std::vector<const NXMLItem*> ListFittingPresets(const NXMLItem& folder) const;
    void LoadFrom(const NXMLItem& document, const NXMLItem& preset);
    void Load(NXMLItem settings);

    NPresetObject object_;
    NPresetsFile file_;
};
