#include "gui/lists/NDirectoryTreeDynamic.h"

#include "core/NTranslate.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/lists/NFolderIcons.h"
#include "streams/NDirectoryIterator.h"
#include "streams/NFile.h"

NDirectoryTreeDynamic::NDirectoryTreeDynamic(NString path, Options options)
    : NTreeItem(NContentData{.text = NTranslate("Root"),
                             .textAlignment = NTextAlignment::Middle | NTextAlignment::SingleLine,
                             .font = NStdFont::Italic}),
      path_(std::move(path)),
      options_(options) {}

NDirectoryTreeDynamic::NDirectoryTreeDynamic(NString path, NString name, Options options, bool isFile)
    : NTreeItem(std::move(name)),
      path_(std::move(path)),
      options_(options),
      isFile_(isFile),
      isRead_(isFile) {
    NTreeItem::SetOpen(false);
    if (options_.hasIcons && !isFile_) TakeFont();
}

/** A folder may choose the font of its name. */
void NDirectoryTreeDynamic::TakeFont() {
    content.Edit([this](NContentData& data) {
        const NString settingsPath = NFile::CombinePath(path_, ".dirsettings");
        if (!NFile::Exists(settingsPath)) return;
        NGuard([&] {
            NXMLItem settings;
            settings.LoadFromFile(settingsPath);
            if (NStdFont font; NLoadAttribute(settings, "font", font)) data.font = font;
        });
    });
}

const NTreeItem::Children& NDirectoryTreeDynamic::GetChildren() {
    if (isRead_) return children_;
    isRead_ = NGuard(false, [this] {
        ReadChildren(false);
        if (options_.hasFiles) ReadChildren(true);
        return true;
    });
    return children_;
}

void NDirectoryTreeDynamic::ReadChildren(bool areFiles) {
    const NFileListing listing = {.hasDirectories = !areFiles, .hasFiles = areFiles, .base = path_};
    const NFolderIcons icons(path_);
    for (const NString& name : NFile::GetFileList(path_, listing)) {
        const NString path = NFile::CombinePath(path_, name);
        std::unique_ptr<NTreeItem> child(new NDirectoryTreeDynamic(path, name, options_, areFiles));
        if (options_.hasIcons)
            child->content.Edit([&](NContentData& shown) { icons.Show(shown, name, !areFiles); });
        Add(std::move(child));
    }
}

static bool HasDirectories(const NString& path) {
    NDirectoryIterator entries(path);
    for (NDirectoryIterator::Entry entry; entries.Next(entry);)
        if (entry.isDirectory) return true;
    return false;
}

bool NDirectoryTreeDynamic::HasChildren() {
    if (isRead_) return !children_.IsEmpty();
    if (!hasDirectories_) hasDirectories_ = NGuard(true, [this] { return HasDirectories(path_); });
    return *hasDirectories_;
}

void NDirectoryTreeDynamic::SetOpen(bool isOpen) {
    NTreeItem::SetOpen(isOpen);
    if (!isOpen) Forget();
}

void NDirectoryTreeDynamic::Forget() {
    if (isFile_) return;
    children_.Clear();
    isRead_ = false;
    hasDirectories_.reset();
}
