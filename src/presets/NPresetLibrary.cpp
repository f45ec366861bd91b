#include "presets/NPresetLibrary.h"

#include "core/NDateTime.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "presets/NPresetItems.h"
#include "xml/NXMLItemTreeIterator.h"

/** An item as users know it, without what the exchange notes on presets. */
static NXMLItem WithoutExchangeIndices(NXMLItem item) {
    item.RemoveAttribute(NExchangeIndex);
    for (NXMLItemTreeIterator walk(item); NXMLItem* inside = walk.Next();)
        inside->RemoveAttribute(NExchangeIndex);
    return item;
}

/** Where an item of the library stands in the file. */
struct NPresetLibrary::Place {
    const NXMLItem& document;
    NXMLItem* folder;  // that it is in, or the nearest one that is still there; null for the topmost folder
    NXMLItem* item;    // null when it is gone

    bool Holds(const NXMLItem& shown) const {
        return item && WithoutExchangeIndices(*item) == WithoutExchangeIndices(shown);
    }
    NXMLItem& GetNearest() const { return item ? *item : *folder; }
};

/** Finds the item of the same name in another folder: for the second of that name the second one. */
static NXMLItem* FindNamesake(const NXMLItem& item, const NXMLItem& folder, NXMLItem& otherFolder) {
    const auto isNamesake = [&, name = item.GetAttribute("name")](const NXMLItem& other) {
        return other.IsNamed(item.name) && other.GetAttribute("name") == name;
    };
    const auto isItem = [&](const NXMLItem& other) { return &other == &item; };
    const auto end = std::ranges::find_if(folder.subItems, isItem);
    auto namesakesBefore = std::count_if(folder.subItems.begin(), end, isNamesake);
    for (NXMLItem& other : otherFolder.subItems)
        if (isNamesake(other) && namesakesBefore-- == 0) return &other;
    return nullptr;
}

const NXMLItem& NPresetLibrary::Refresh(const NXMLItem& item) {
    version_.emplace(manager_.File().Path());
    try {
        NPresetsFile::Contents now = manager_.File().Read();
        const NXMLItem& found = Find(item, now.presets).GetNearest();
        const bool isTopmost = &found == &now.presets;
        contents_ = std::move(now);  // its items stay where they are in memory, but for the topmost
        return isTopmost ? Presets() : found;
    } catch (const NException& exception) {
        if (contents_.presets.name.IsEmpty()) contents_.presets = manager_.File().Beginning();
        contents_.problem = exception.Message();
        return item;
    }
}

const NXMLItem* NPresetLibrary::GetCurrentPreset() const {
    return NFindPreset(Presets(), manager_.LastPreset().Get());
}

void NPresetLibrary::MakeCurrent(const NXMLItem& preset) {
    manager_.LastPreset().Set(NGetPresetPlace(Presets(), preset));
}

void NPresetLibrary::LoadPreset(const NXMLItem& preset) {
    manager_.LoadPreset(preset);
    MakeCurrent(preset);
}

const NXMLItem& NPresetLibrary::AddPreset(const NXMLItem& folder, const NString& name) {
    const NXMLItem& preset = Add(folder, manager_.StorePreset(name));
    MakeCurrent(preset);
    return preset;
}

const NXMLItem* NPresetLibrary::ReplacePreset(const NXMLItem& preset) {
    const bool isReceived = preset.GetAttribute(NExchangeIndex, "0").ToInteger() > 0;
    return Replace(preset, isReceived);
}

const NXMLItem* NPresetLibrary::AdjustPreset(const NXMLItem& preset) { return Replace(preset, true); }

const NXMLItem* NPresetLibrary::Replace(const NXMLItem& preset, bool keepsExchangeIndex) {
    NXMLItem replacement = manager_.StorePreset(preset.GetAttribute("name"));
    const NXMLItem* replaced = Change(preset, [&](const Place& place) -> NXMLItem* {
        if (!place.Holds(preset)) return nullptr;
        const NString* const index = place.item->FindAttribute(NExchangeIndex);
        if (index && keepsExchangeIndex) replacement.SetAttribute(NExchangeIndex, *index);
        *place.item = replacement;
        return place.item;
    });
    if (replaced) MakeCurrent(*replaced);
    return replaced;
}

const NXMLItem& NPresetLibrary::AddFolder(const NXMLItem& parent, const NString& name) {
    NXMLItem folder("Directory");
    folder.SetAttribute("Name", name);
    return Add(parent, folder);
}

const NXMLItem* NPresetLibrary::RenameFolder(const NXMLItem& folder, const NString& name) {
    const NPresetPlace last = manager_.LastPreset().Get();
    NPresetPlace newPlace;
    const NXMLItem* const renamed = Change(folder, [&](const Place& place) {
        const NXMLItem* const preset = NFindPreset(place.document, last);
        if (place.item) place.item->SetAttribute("Name", name);
        newPlace = preset ? NGetPresetPlace(place.document, *preset) : last;
        return place.item;
    });
    manager_.LastPreset().Set(newPlace);
    return renamed;
}

const NXMLItem* NPresetLibrary::ReplaceContents(const NXMLItem& folder, const NXMLItem& other) {
    return Change(folder, [&](const Place& place) -> NXMLItem* {
        if (!place.Holds(folder)) return nullptr;
        place.item->subItems = other.subItems;
        return place.item;
    });
}

const NXMLItem* NPresetLibrary::Delete(const NXMLItem& item) {
    return Change(item, [&](const Place& place) -> NXMLItem* {
        if (!place.folder || !place.Holds(item)) return nullptr;
        place.folder->DeleteSubItem(*place.item);
        return place.folder;
    });
}

const NXMLItem& NPresetLibrary::Add(const NXMLItem& folder, const NXMLItem& item) {
    return *Change(folder,
                   [&](const Place& place) { return &place.GetNearest().subItems.emplace_back(item); });
}

const NXMLItem* NPresetLibrary::Change(const NXMLItem& item,
                                       const std::function<NXMLItem*(const Place& place)>& change) {
    const NXMLItem *root = nullptr, *result = nullptr;
    NXMLItem presets = manager_.File().Update([&](NXMLItem& document) {
        root = &document;
        result = change(Find(item, document));
    });
    contents_ = {std::move(presets)};
    return result == root ? &Presets() : result;
}

NPresetLibrary::Place NPresetLibrary::Find(const NXMLItem& item, NXMLItem& document) const {
    const std::vector<const NXMLItem*> path = NGetPresetPath(Presets(), item);
    Place place{document, nullptr, &document};
    for (std::size_t depth = 1; depth < path.size() && place.item; ++depth) {
        place.folder = place.item;
        place.item = FindNamesake(*path[depth], *path[depth - 1], *place.folder);
    }
    return place;
}

NXMLItem NPresetLibrary::ImportFolder(const NString& path) const {
    NXMLItem folder;
    const NString problem = folder.RecoverFromFile(path);
    if (!problem.IsEmpty())
        throw NException(NFormatText(NTranslate("File \"{0}\" cannot be read. {1}"), path, problem));
    if (!HoldsOwnKind(folder))
        throw NException(NFormatText(NTranslate("File \"{0}\" holds no presets for this."), path));
    NMarkAsSent(folder);
    return folder;
}

static constexpr NString exportedKind = "Kind";

/** Folders are exported under their own name, the topmost one under that of the presets file. */
bool NPresetLibrary::HoldsOwnKind(const NXMLItem& folder) const {
    const NString* const kind = folder.FindAttribute(exportedKind);  // old versions have left it out
    if (kind) return *kind == manager_.Kind();
    const bool isOwn = folder.IsNamed("Directory") || folder.IsNamed(manager_.File().RootName());
    const bool isOtherKind = !isOwn && !folder.IsNamed("presets") && folder.name.EndsWith("presets");
    const bool isFilled = folder.FindSubItem("preset") || folder.FindSubItem("Directory");
    if (isOtherKind || !(isOwn || isFilled)) return false;

    const std::vector<const NXMLItem*> presets = NListPresets(folder);
    const auto hasName = [](const NXMLItem* preset) { return preset->FindAttribute("name") != nullptr; };
    return presets.empty() || !manager_.HasNames() || std::ranges::any_of(presets, hasName);
}

void NPresetLibrary::ExportFolder(const NXMLItem& folder, const NString& path) const {
    NPresetsFile::Contents now = NGuard(contents_, [&] { return manager_.File().Read(); });
    const NXMLItem* const found = Find(folder, now.presets).item;
    const bool isThere = found && now.problem.IsEmpty();
    NXMLItem exported = isThere ? *found : folder;
    exported.SetAttribute(exportedKind, manager_.Kind());
    exported.SaveToFile(path, NXMLForm::Indented);
}

bool NPresetLibrary::IsExchangeDue() const {
    constexpr std::int64_t week = 7 * 24 * 60 * 60;
    const NString* last = Presets().FindAttribute("LastOnlineExchange");
    if (!last) return true;
    return NGuard(true, [&] {
        return std::abs(NDateTime::LocalTime().ToSeconds() - NDateTime::Parse(*last).ToSeconds()) > week;
    });
}
