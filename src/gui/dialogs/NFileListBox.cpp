#include "gui/dialogs/NFileListBox.h"

#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NStyle.h"
#include "gui/dialogs/NPathDialogs.h"
#include "gui/lists/NFolderIcons.h"
#include "streams/NFile.h"

NFileListBoxItem::NFileListBoxItem(NString name, const NString& shownName, bool isFolder)
    : NRowItem(shownName), fileName(std::move(name)), isDirectory(isFolder) {}

NFileListBox::NFileListBox(NControl& parent, NString name) : NListBox(parent, std::move(name)) {}

void NFileListBox::FillFromDirectory(const NString& path, NList<NFileFilter> filters) {
    path_ = path;
    filters_ = std::move(filters);
    NList<std::unique_ptr<NRowItem>> rows;
    const bool isReadable = NGuard(false, [&] {
        if (!NFile::DirectoryExists(path_)) return false;
        AddRows(rows, false);
        if (showsDirectories) AddRows(rows, true);
        return true;
    });
    SetItems(std::move(rows));
    SetEnabled(isReadable);
}

void NFileListBox::AddRows(NList<std::unique_ptr<NRowItem>>& rows, bool areDirectories) const {
    const bool hidesExtension = !areDirectories && !NFileFilter::GetOnlyExtension(filters_).IsEmpty();
    const NFileListing listing = {
        .hasDirectories = areDirectories, .hasFiles = !areDirectories, .filters = filters_, .base = path_};
    const auto getShownName = [=](const NString& name) {
        return hidesExtension ? NFile::RemoveExtension(name) : name;
    };
    NStringList names = NFile::GetFileList(path_, listing);
    std::ranges::stable_sort(names, NString::SortsBefore, getShownName);
    const NFolderIcons icons(path_);
    for (const NString& name : names) {
        auto row = std::make_unique<NFileListBoxItem>(name, getShownName(name), areDirectories);
        if (areDirectories || showsFileIcons)
            row->content.Edit([&](NContentData& content) { icons.Show(content, name, areDirectories); });
        rows.Add(std::move(row));
    }
}

int NFileListBox::GetRowHeight() const {
    constexpr int leastWithIcons = 18;
    const int height = NListBox::GetRowHeight();
    return showsFileIcons ? std::max(height, GetStyle().ScaleY(leastWithIcons)) : height;
}

const NFileListBoxItem* NFileListBox::GetFocusedItem() const {
    return IsValidIndex(focused_) ? &GetItem<NFileListBoxItem>(focused_) : nullptr;
}

NString NFileListBox::GetFocusedFileName() const {
    const NFileListBoxItem* const item = GetFocusedItem();
    return item && !item->isDirectory ? item->fileName : NString();
}

void NFileListBox::AddFilePanel() {
    auto& row = AddLayout<NLayoutBottom>();
    const auto add = [&](NString name, const NString& caption) -> NButton& {
        auto& button = Add<NButton>(std::move(name), caption);
        button.isTabStop = false;
        row.AddControl(button);
        return button;
    };
    add("rename", NTranslate("Rename")).OnClick.Connect<&NFileListBox::RenameFocused>(this);
    add("delete", NTranslate("Delete")).OnClick.Connect<&NFileListBox::DeleteFocused>(this);
}

void NFileListBox::RenameFocused() {
    const NFileListBoxItem* const item = GetFocusedItem();
    if (!item) return;
    const NString extension = item->isDirectory ? NString() : NFileFilter::GetOnlyExtension(filters_);
    const auto newPath = NPathDialogs::Rename(*this, NFile::CombinePath(path_, item->fileName), extension);
    if (!newPath) return;
    FillFromDirectory(path_, filters_);
    SetFocusedItem(FindItemByText(NFile::ExtractFileName(*newPath)));
}

void NFileListBox::DeleteFocused() {
    const NFileListBoxItem* const item = GetFocusedItem();
    if (!item) return;
    const NString path = NFile::CombinePath(path_, item->fileName);
    if (NPathDialogs::Delete(*this, path, item->GetShownName())) FillFromDirectory(path_, filters_);
}
