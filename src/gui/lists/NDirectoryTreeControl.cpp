#include "gui/lists/NDirectoryTreeControl.h"

#include "gui/lists/NFolderIcons.h"
#include "streams/NFile.h"

NDirectoryTreeControl::NDirectoryTreeControl(NControl& parent, NString name, const NString& path,
                                             NDirectoryTreeDynamic::Options options)
    : NTreeControl(parent, std::move(name)), options_(options) {
    SetRoot(std::make_unique<NDirectoryTreeDynamic>(path, options_));
}

void NDirectoryTreeControl::SetRootPath(const NString& path) {
    SetRoot(std::make_unique<NDirectoryTreeDynamic>(path, options_));
    PostNotify();
    PostSelectionChange();
}

static NString GetPathOf(const NTreeItem* item) {
    return item ? static_cast<const NDirectoryTreeDynamic*>(item)->GetPath() : NString();
}

NString NDirectoryTreeControl::GetRootPath() const { return GetPathOf(GetRoot()); }

NString NDirectoryTreeControl::GetSelectedPath() const { return GetPathOf(GetSelectedItem()); }

bool NDirectoryTreeControl::SelectPath(const NString& path) {
    NTreeItem* item = GetRoot();
    if (!item) return false;
    NStringList names = path.Split(u'/');
    if (path.StartsWith("/") && GetRootPath().IsEmpty()) names.InsertAt(0, "/");  // the drive itself
    for (const NString& name : names) {
        NTreeItem* const child = item->FindChild(name);
        if (!child) break;
        item = child;
    }
    return SetSelectedItem(*item);
}

void NDirectoryTreeControl::ReadAgain(NDirectoryTreeDynamic& folder) {
    LeaveBranch(folder, &folder);
    folder.Forget();
    Actualise();
}

void NDirectoryTreeControl::ShowDrivesMenu() {
    drives_ = NFile::GetFileList({}, {.hasFiles = false});
    drivesMenu_ = std::make_unique<NMenu>(this);
    const NFolderIcons icons({});
    for (int index = 0; index < drives_.Count(); ++index) {
        NContentData caption = {.text = drives_[index]};
        icons.Show(caption, drives_[index], true);
        drivesMenu_->AddItem(std::make_unique<NMenuItem>(std::move(caption), index));
    }
    drivesMenu_->OnClose.Connect<&NDirectoryTreeControl::OnDriveMenuItem>(this);
    drivesMenu_->Show();
}

void NDirectoryTreeControl::OnDriveMenuItem() {
    const std::int64_t index = drivesMenu_->GetResult();
    if (index >= 0) SetRootPath(drives_[static_cast<int>(index)]);
}
