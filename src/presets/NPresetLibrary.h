#pragma once

#include "presets/NPresetManager.h"
#include "streams/NFileVersion.h"

/**
 * All presets of a manager and their folders, as a window shows them and lets the user change them.
 *
 * Each change is made in the file, and the library shows what that holds then: all items that were found in
 * it before are gone. Other instances change the same file. What they have changed or deleted since the user
 * saw it is neither replaced nor deleted: such calls return null. When a call throws, all is as it was.
 */
class NPresetLibrary {
public:
    explicit NPresetLibrary(NPresetManager& manager) : manager_(manager) { Refresh(); }
    /** Reads the file afresh. While that cannot be read, the presets stay that there were. */
    void Refresh() { Refresh(Presets()); }
    /** Reads the file afresh. Returns the item as it is now, or the nearest folder that is still there. */
    const NXMLItem& Refresh(const NXMLItem& item);
    /** False once the file has been changed since it was read. */
    bool IsCurrent() const { return version_->IsCurrent(); }

    /** The topmost folder. */
    const NXMLItem& Presets() const { return contents_.presets; }
    /** What is wrong with the file, which cannot be changed then, or an empty text. */
    const NString& Problem() const { return contents_.problem; }
    /** The one that was loaded or stored last, or null. */
    const NXMLItem* GetCurrentPreset() const;

    void LoadPreset(const NXMLItem& preset);
    /** Stores the object as it is now. If the folder is gone, the preset goes where the folder was. */
    const NXMLItem& AddPreset(const NXMLItem& folder, const NString& name);
    /** Stores the object as it is now under the name of the preset. One from other users stays theirs. */
    const NXMLItem* ReplacePreset(const NXMLItem& preset);
    /** Replaces a preset by one that sounds much the same. It is not sent to other users again. */
    const NXMLItem* AdjustPreset(const NXMLItem& preset);

    const NXMLItem& AddFolder(const NXMLItem& parent, const NString& name);
    const NXMLItem* RenameFolder(const NXMLItem& folder, const NString& name);
    /** Gives it the presets and folders of another, such as one that was imported. */
    const NXMLItem* ReplaceContents(const NXMLItem& folder, const NXMLItem& other);

    /** Deletes a preset, or a folder with all that is in it. Returns the folder that it was in. */
    const NXMLItem* Delete(const NXMLItem& item);

    /** Reads a folder that was exported. Throws when the file is damaged or holds no such presets. */
    NXMLItem ImportFolder(const NString& path) const;
    /** Writes the folder as it is in the file by now. */
    void ExportFolder(const NXMLItem& folder, const NString& path) const;

    /** Whether the last exchange with other users is more than a week ago. */
    bool IsExchangeDue() const;

private:
    struct Place;
    Place Find(const NXMLItem& item, NXMLItem& document) const;
    const NXMLItem* Change(const NXMLItem& item, const std::function<NXMLItem*(const Place& place)>& change);
    const NXMLItem& Add(const NXMLItem& folder, const NXMLItem& item);
    const NXMLItem* Replace(const NXMLItem& preset, bool keepsExchangeIndex);
    bool HoldsOwnKind(const NXMLItem& folder) const;
    void MakeCurrent(const NXMLItem& preset);

    NPresetManager& manager_;
    std::optional<NFileVersion> version_;
    NPresetsFile::Contents contents_;
};
