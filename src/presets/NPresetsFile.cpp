#include "presets/NPresetsFile.h"

#include "core/NException.h"
#include "net/NPresetExchange.h"
#include "presets/NPresetItems.h"
#include "streams/NFile.h"
#include "xml/NUpdateXMLFile.h"

NPresetsFile::NPresetsFile(const NString& kind) : root_(kind + "presets") {
    const NString name = root_ + ".xml";
    path_ = NFile::CombinePath(NFile::GetSystemPath(NSystemFolder::UserData), name);
    NGuard([&] { TakeOverOldFile(name); });
}

/** Old versions had the file outside the maker's folder. */
void NPresetsFile::TakeOverOldFile(const NString& name) const {
    const NString makersFolder = NFile::GetSystemPath(NSystemFolder::UserData);
    const NString old = NFile::CombinePath(NFile::ExtractDirectory(makersFolder), name);
    if (!NFile::Exists(old)) return;
    Update([&](NXMLItem& presets) { NMergeExchangedPresets(presets, NReadSharedXMLFile(old), 0); });
    NFile::Rename(old, old + ".old");  // it still has the presets whose names were taken
}

bool NPresetsFile::Exists() const { return NFile::Exists(path_); }

NPresetsFile::Contents NPresetsFile::Read() const {
    Contents contents{NXMLItem(root_)};
    if (!Exists()) return contents;
    try {
        contents.problem = contents.presets.RecoverFromFile(path_);
    } catch (const NException& exception) {
        contents.problem = exception.Message();
    }
    return contents;
}

NXMLItem NPresetsFile::Update(const std::function<void(NXMLItem& presets)>& change) const {
    return NUpdateXMLFile(path_, [&](NXMLItem& presets) {
        if (presets.name.IsEmpty()) presets.name = root_;
        change(presets);
        NCompressPresets(presets);
    });
}
