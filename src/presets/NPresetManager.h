#pragma once

#include <atomic>

#include "core/NEvent.h"
#include "gui/content/NContentData.h"
#include "plugin/NPresetSource.h"
#include "presets/NPresetsFile.h"

/** What people keep as presets: the settings of a plug-in, an envelope, a colour. */
struct NPresetObject {
    NString kind;  // names the file of the presets
    std::function<void(NXMLItem& preset)> store;
    std::function<void(NXMLItem& preset)> load;  // throws when it cannot
    std::atomic<int>& currentPreset;             // the number of the one that was loaded last

    /** Shows a preset in lists, where a picture says more than a name. Such presets have none. */
    std::function<NContentDataRef(const NXMLItem& preset)> draw = {};
};

/**
 * Loads and stores the presets of an object. It reads their file whenever it needs them, so that an object
 * may have several managers.
 *
 *     NPresetManager presets({.kind = "ncolor", .store = ..., .load = ..., .currentPreset = number});
 *     presets.LoadPresetByOffset(1);
 */
class NPresetManager final : public NPresetSource {
public:
    explicit NPresetManager(NPresetObject object);

    const NString& Kind() const { return object_.kind; }
    const NPresetsFile& File() const { return file_; }

    /** After the last preset comes the first again. */
    bool LoadPresetByOffset(int offset) override;
    /** False when there are no presets. */
    bool LoadRandomPreset();
    int LoadRandomMix() override;

    bool HasNames() const { return !object_.draw; }
    /** What lists show. */
    NContentDataRef GetCaption(const NXMLItem& preset) const;

    /** Throws when the preset is damaged, and changes nothing then. */
    void LoadPreset(const NXMLItem& preset);
    /** The object as it is now, as a preset of the name. */
    NXMLItem StorePreset(const NString& name) const;

    int GetCurrentPreset() const { return object_.currentPreset; }
    void SetCurrentPreset(int number) { object_.currentPreset = number; }

    NEvent<NOnNotifyParams> OnPresetLoaded;

private:
    bool LoadPresetAt(std::int64_t number);
    void Load(NXMLItem settings);

    NPresetObject object_;
    NPresetsFile file_;
};
