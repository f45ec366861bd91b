#include "presets/NPresetsFile.h"

#include "core/NException.h"
#include "presets/NPresetItems.h"
#include "streams/NFile.h"
#include "xml/NUpdateXMLFile.h"

NPresetsFile::NPresetsFile(const NString& kind, const NXMLItem& firstPresets) : beginning_(kind + "presets") {
    beginning_.subItems = firstPresets.subItems;
    const NString name = RootName() + ".xml";
    path_ = NFile::CombinePath(NFile::GetSystemPath(NSystemFolder::UserData), name);
    NGuard([&] { TakeOverOldFile(name); });
}

/** Presets are known by their names, and those without one, such as colours, by all that they hold. */
static bool Holds(const NXMLItem& folder, const NXMLItem& preset) {
    if (const NString* name = preset.FindAttribute("name"))
        return folder.FindSubItemWithAttribute("preset", "name", *name);
    return std::ranges::find(folder.subItems, preset) != folder.subItems.end();
}

static void AddOldPresets(NXMLItem& folder, const NXMLItem& old) {
    for (const NXMLItem& preset : old.SubItems("preset"))
        if (!Holds(folder, preset)) folder.subItems.push_back(preset);
    for (const NXMLItem& inside : old.SubItems("Directory")) {
        const NString name = inside.GetAttribute("Name");
        NXMLItem* target = folder.FindSubItemWithAttribute("Directory", "Name", name);
        if (!target) target = &folder.AddSubItem("Directory");
        target->SetAttribute("Name", name);
        AddOldPresets(*target, inside);
    }
}

/** Old versions had the file outside the maker's folder. */
void NPresetsFile::TakeOverOldFile(const NString& name) const {
    const NString makersFolder = NFile::GetSystemPath(NSystemFolder::UserData);
    const NString old = NFile::CombinePath(NFile::ExtractDirectory(makersFolder), name);
    if (!NFile::Exists(old)) return;
    if (!Exists()) {
        NFile::CreatePath(makersFolder);
        NFile::Rename(old, path_);
        Update(NMarkAsSent);
        return;
    }
    // Where the old file cannot be moved away, presets that the user has deleted must not return from it.
    static constexpr char isTakenOver[] = "HasOldPresets";
    if (Read().presets.FindAttribute(isTakenOver)) return;
    Update([&](NXMLItem& presets) {
        if (presets.FindAttribute(isTakenOver)) return;
        NXMLItem oldPresets = NReadSharedXMLFile(old);
        NMarkAsSent(oldPresets);
        AddOldPresets(presets, oldPresets);
        presets.SetAttribute(isTakenOver, 1);
    });
    NFile::Rename(old, NFile::FindFreePath(old + ".old"));  // it still has the presets whose names were taken
}

bool NPresetsFile::Exists() const { return NHasSharedFile(path_); }

NPresetsFile::Contents NPresetsFile::Read() const {
    Contents contents;
    if (Exists()) contents.problem = contents.presets.RecoverFromFile(path_);
    if (!contents.presets.name.IsEmpty()) return contents;
    if (!contents.problem.IsEmpty()) throw NException(contents.problem);
    return {beginning_};
}

NXMLItem NPresetsFile::Update(const std::function<void(NXMLItem& presets)>& change) const {
    return NUpdateXMLFile(path_, [&](NXMLItem& presets) {
        if (presets.name.IsEmpty()) presets = beginning_;
        change(presets);
        NCompressPresets(presets);
    });
}
