#include "gui/dialogs/NFileSelector.h"

#include <filesystem>

#include "gui/controls/NSplitter.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"

NFileSelector::NFileSelector(NControl& parent, NString name, const NString& rootPath,
                             const NFileSelectorParts& parts)
    : NPanel(parent, std::move(name), false), rootPath_(rootPath), splitter_(Add<NSplitter>("splitter")) {
    isTabStop = false;
    NGuard([&] { NFile::CreatePath(rootPath_); });
    tree_ = parts.hasFolderPanel ? &splitter_.Add<NDirectoryPanel>("DirectoryTree", rootPath)
                                 : &splitter_.Add<NDirectoryTreeControl>("DirectoryTree", rootPath);
    list_ = &splitter_.Add<NFileListBox>("FileList");
    tree_->SetVisible(parts.hasTree);
    const int listColumn = parts.hasTree ? 1 : 0;
    splitter_.SetGridSize(listColumn + 1, 1);
    if (parts.hasTree) splitter_.SetCell({0, 0}, tree_);
    splitter_.SetCell({listColumn, 0}, list_);
    SetClientControl(&splitter_);
    tree_->minimalVisibleRows = list_->minimalVisibleRows = 4;
    tree_->OnSelectionChange.Connect<&NFileSelector::ListFiles>(this);
    if (parts.hasFilePanel) list_->AddFilePanel();
    list_->OnDoubleClick.Connect<&NFileSelector::OpenFocusedDirectory>(this);
    ListFiles();
}

void NFileSelector::ListFiles() {
    const NString focused = list_->GetFocusedFileName();
    list_->FillFromDirectory(GetCurrentPath(), filters_);
    SelectFile(focused);
}

void NFileSelector::OpenFocusedDirectory() {
    const NFileListBoxItem* const item = list_->GetFocusedItem();
    if (item && item->isDirectory) SetPath(NFile::CombinePath(GetCurrentPath(), item->fileName));
}

static bool IsInside(const NString& path, const NString& folder) {
    return folder.IsEmpty() || path == folder || path.StartsWith(NFile::CombinePath(folder, "/"));
}

/** What does not begin at "/" begins at the root of the tree. */
bool NFileSelector::SetPath(const NString& path) {
    const NString root = tree_->GetRootPath();
    const NString base = root.IsEmpty() ? NString("/") : root;
    const std::filesystem::path typed = NToUTF8(path.StartsWith("/") ? path : NFile::CombinePath(base, path));
    const NString full = NFile::GetFullPath(NFromUTF8(typed.lexically_normal().native()));
    if (!IsInside(full, rootPath_) || !NFile::DirectoryExists(full)) return false;
    SelectDirectory(full);
    tree_->OnSelectionChange.Call({.source = tree_});
    return true;
}

/** It may be newer than what the tree has read, or inside a folder that cannot be read. */
void NFileSelector::SelectDirectory(const NString& path) {
    if (!IsInside(path, tree_->GetRootPath())) tree_->SetRootPath(rootPath_);
    const auto select = [&] {
        tree_->SelectPath(NFile::MakeRelativePath(path, tree_->GetRootPath()));
        return GetCurrentPath() == path;
    };
    if (select()) return;
    tree_->ReadAgain(static_cast<NDirectoryTreeDynamic&>(*tree_->GetSelectedItem()));
    if (!select()) tree_->SetRootPath(path);
}

void NFileSelector::SetFilters(NList<NFileFilter> filters) {
    filters_ = std::move(filters);
    ListFiles();
}

void NFileSelector::SelectFile(const NString& fileName) {
    list_->SetFocusedItem(list_->FindItemByText(fileName));
}

/** The files have to be listed before one of them can be selected. */
void NFileSelector::LoadState(const NXMLItem& item) {
    NPanel::LoadState(item);
    ListFiles();
    const NXMLItem* const splitter = item.FindSubItem(splitter_.GetName());
    const NXMLItem* const list = splitter ? splitter->FindSubItem(list_->GetName()) : nullptr;
    if (list) list_->LoadState(*list);
}

NControlDescription NFileSelector::GetDescription() const {
    return {
        .title = "File selector",
        .summary =
            "File selector shows the folders of your computer as a tree; in many cases it is limited to one "
            "folder and those inside it, which keeps things in order. Beside it you see the files of the "
            "selected folder. Drag the splitter between them to make one of them wider."};
}
