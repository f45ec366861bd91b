#include "gui/dialogs/NDirectoryPanel.h"

#include "core/NTranslate.h"
#include "gui/core/NLayoutSide.h"
#include "gui/dialogs/NEditTextDialog.h"
#include "gui/dialogs/NPathDialogs.h"
#include "gui/dialogs/NTellFailure.h"
#include "streams/NFile.h"

struct Place {
    NString caption;
    std::optional<NSystemFolder> folder;  // or all drives
};
static constexpr Place places[] = {
    {"Root", {}},
    {"Documents", NSystemFolder::Documents},
    {"Home", NSystemFolder::Home},
    {"Desktop", NSystemFolder::Desktop},
};

NDirectoryPanel::NDirectoryPanel(NControl& parent, NString name, const NString& path)
    : NDirectoryTreeControl(parent, std::move(name), path) {
    AddFolderButtons();
    if (path.IsEmpty()) AddPlaceButtons();
    OnSelectionChange.Connect<&NDirectoryPanel::ShowWhatIsPossible>(this);
    ShowWhatIsPossible();
}

/** It leaves the focus to the tree. */
static NButton& AddButton(NControl& parent, NLayout& row, NString name, const NString& caption) {
    auto& button = parent.Add<NButton>(std::move(name), NTranslate(caption));
    button.isTabStop = false;
    row.AddControl(button);
    return button;
}

void NDirectoryPanel::AddFolderButtons() {
    auto& row = AddLayout<NLayoutBottom>();
    create_ = &AddButton(*this, row, "create", "Create");
    rename_ = &AddButton(*this, row, "rename", "Rename");
    delete_ = &AddButton(*this, row, "delete", "Delete");
    create_->OnClick.Connect<&NDirectoryPanel::CreateFolder>(this);
    rename_->OnClick.Connect<&NDirectoryPanel::RenameFolder>(this);
    delete_->OnClick.Connect<&NDirectoryPanel::DeleteFolder>(this);
}

void NDirectoryPanel::AddPlaceButtons() {
    auto& row = AddLayout<NLayoutBottom>();
    int number = 0;
    for (const Place& place : places) {
        NButton& button = AddButton(*this, row, NString::FromInteger(number++), place.caption);
        button.OnClick.Connect<&NDirectoryPanel::GoToPlace>(this);
    }
    AddButton(*this, row, "drives", "Drives").OnClick.Connect<&NDirectoryPanel::ShowDrivesMenu>(this);
}

void NDirectoryPanel::ShowWhatIsPossible() {
    create_->SetEnabled(!GetSelectedPath().IsEmpty());
    rename_->SetEnabled(CanChangeSelected());
    delete_->SetEnabled(CanChangeSelected());
}

/** The root stays as it is, and so do drives, the user's home and all above it. */
bool NDirectoryPanel::CanChangeSelected() const {
    const NString path = GetSelectedPath();
    const bool isRoot = GetSelectedItem() == GetRoot() || NFile::ExtractFileName(path).IsEmpty();
    return !isRoot && !NFile::HoldsHome(path);
}

/** The name of its button is its number. */
void NDirectoryPanel::GoToPlace(const NOnClickParams& click) {
    const auto number = static_cast<const NControl*>(click.source)->GetName().ToInteger();
    const std::optional<NSystemFolder> folder = places[number].folder;
    SetRootPath(folder ? NFile::GetSystemPath(*folder) : NString());
}

void NDirectoryPanel::CreateFolder() {
    std::optional<NString> name =
        NEditTextDialog::Run(this, {}, {.info = NTranslate("Enter the name of the new directory")});
    if (!name) return;
    name->Trim();
    NString path = GetSelectedPath();
    NTellFailure(*this, [&] {
        path = NFile::GetPathInside(path, *name);
        NFile::CreatePath(path);
    });
    ShowAgain(GetSelectedItem(), path);
}

void NDirectoryPanel::RenameFolder() {
    if (!CanChangeSelected()) return;
    const auto newPath = NPathDialogs::Rename(*this, GetSelectedPath());
    if (newPath) ShowAgain(GetSelectedItem()->GetParent(), *newPath);
}

void NDirectoryPanel::DeleteFolder() {
    if (!CanChangeSelected()) return;
    const NString path = GetSelectedPath();
    if (!NPathDialogs::Delete(*this, path, NFile::ExtractFileName(path))) return;
    if (NFile::Exists(path)) return ShowAgain(GetSelectedItem()->GetParent(), path);  // a part of it stays
    DeleteItem(*GetSelectedItem());
    PostNotify();
}

/** Reads a folder once more, and selects the one with the path, or the last one on the way that is there. */
void NDirectoryPanel::ShowAgain(NTreeItem* folder, const NString& path) {
    if (folder) ReadAgain(static_cast<NDirectoryTreeDynamic&>(*folder));
    const NString root = GetRootPath();
    SelectPath(root.IsEmpty() ? path : NFile::MakeRelativePath(path, root));
    PostNotify();
    PostSelectionChange();
}
