#include "gui/dialogs/NFileDialog.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "gui/content/NSTML.h"
#include "gui/controls/NEdit.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NForcedCursor.h"
#include "gui/core/NStyle.h"
#include "gui/dialogs/NTellFailure.h"
#include "gui/lists/NMenu.h"
#include "module/NHelpText.h"
#include "streams/NFile.h"

NFileDialog::NFileDialog(NControl* owner, NString name, NString title, Mode mode, NList<NFileFilter> filters,
                         const NString& rootPath)
    : NWindow(owner, std::move(name), std::move(title)),
      filters_(std::move(filters)),
      selector_(Add<NFileSelector>("fileselector", rootPath)),
      customArea_(Add<NContainer>("custom")) {
    savesChildrenState = false;    // they have an order of their own
    closesOnDeactivation = false;  // one may copy a path elsewhere
    savesOnlyWhenConfirmed = true;
    constexpr int widthOfHalves = 800;  // the folders need nearly half of it for their buttons
    const NSize screen = GetWorkArea().Size();
    SetSize({std::max(screen.width / 3, GetStyle().ScaleForText(widthOfHalves)), screen.height / 3});
    SetShowHelp(NStdCaptionButton::Close | NStdCaptionButton::Maximize);
    SetHelp(NHelpText("NFileDialog"));
    AddPathRow();
    if (mode == Mode::Save) AddFileNameRow();
    AddFilterButton();
    AddLowestRow().AddControl(customArea_);
    AddButtons();

    SetClientControl(&selector_);
    selector_.GetList().showsFileIcons = NFileFilter::GetOnlyExtension(filters_).IsEmpty();
    selector_.GetTree().minimalVisibleRows = selector_.GetList().minimalVisibleRows = 16;
    selector_.GetTree().OnSelectionChange.Connect<&NFileDialog::ShowPath>(this);
    ShowPath();
    selector_.GetList().OnClick.Connect<&NFileDialog::TakeFocusedFile>(this);
    selector_.GetList().OnDoubleClick.Connect<&NFileDialog::AcceptFocusedFile>(this);
    if (!fileName_) selector_.GetList().TakeFocus();
    ApplyFilter(0);
    if (rootPath.IsEmpty()) SetPath(NFile::GetSystemPath(NSystemFolder::Documents));
}

NFileDialog::~NFileDialog() { HideWindow(); }

std::optional<NString> NFileDialog::Run() {
    const NForcedCursor cursor({});
    return ShowModal() == NModalValue::Ok ? std::optional(GetFilePath()) : std::nullopt;
}

static NEdit& AddEditRow(NWindow& window, NLayout& row, NString name, const NString& label) {
    auto& text = window.Add<NStatic>(name + "label", label);
    auto& edit = window.Add<NEdit>(std::move(name));
    edit.placement.border.height = 4;
    row.AddControl(text);
    row.AddControl(edit);
    return edit;
}

void NFileDialog::AddPathRow() {
    path_ = &AddEditRow(*this, AddLayout<NLayoutTop>(), "path", NTranslate("Path"));
    path_->SetHelp(NHelpText("NFileDialog", "Path"));
    path_->OnEnter.Connect<&NFileDialog::GoToPath>(this);
}

/** The Tab key goes through the rows in the order in which they are made. */
NLayout& NFileDialog::AddLowestRow() {
    auto& row = AddLayout<NLayoutBottom>();
    MoveLastLayout(0);
    return row;
}

void NFileDialog::AddFileNameRow() {
    fileName_ = &AddEditRow(*this, AddLowestRow(), "filename", NTranslate("Filename"));
    fileName_->SetHelp(NHelpText("NFileDialog", "Filename"));
    fileName_->TakeFocus();
}

void NFileDialog::AddButtons() {
    const NOkCancelButtons buttons(*this);
    MoveLastLayout(0);
    buttons.okButton.modalValue = NModalValue::None;
    buttons.okButton.OnClick.Connect<&NFileDialog::Accept>(this);
}

// Which files are shown.

void NFileDialog::AddFilterButton() {
    if (filters_.IsEmpty()) return;
    filterButton_ = &Add<NButton>("filter");
    filterButton_->SetEnabled(filters_.Count() > 1);
    filterButton_->SetHelp(NHelpText("NFileDialog", "Filter"));
    filterButton_->OnClick.Connect<&NFileDialog::ShowFilterMenu>(this);
    AddLowestRow().AddControl(*filterButton_);
}

NList<NFileFilter> NFileDialog::GetCurrentFilter() const {
    return filters_.IsEmpty() ? NList<NFileFilter>() : NList<NFileFilter>{filters_[filterIndex_]};
}

/** "Audio files (wav;mp3)" */
NString NFileDialog::GetFilterText(int index) const {
    const auto& [name, extensions] = filters_[index];
    NString list;
    for (const NString& extension : extensions) list += list.IsEmpty() ? extension : ";" + extension;
    return list.IsEmpty() ? name : NFormatText("{0} ({1})", name, list);
}

void NFileDialog::ApplyFilter(int index) {
    if (index < 0 || index >= filters_.Count()) return;
    filterIndex_ = index;
    selector_.SetFilters(GetCurrentFilter());
    filterButton_->SetContent(GetFilterText(index));
}

void NFileDialog::ShowFilterMenu() {
    filterMenu_ = std::make_unique<NMenu>(this, NString("FilterMenu"));
    for (int i = 0; i < filters_.Count(); ++i) filterMenu_->AddItem(NSTML::Escape(GetFilterText(i)), {}, i);
    filterMenu_->OnClose.Connect<&NFileDialog::TakeFilter>(this);
    filterMenu_->Show();
}

void NFileDialog::TakeFilter() { ApplyFilter(static_cast<int>(filterMenu_->GetResult())); }

// Which folder and which file.

void NFileDialog::SetPath(NString path) {
    while (!path.IsEmpty() && !selector_.SetPath(path)) path = NFile::ExtractDirectory(path);
}

void NFileDialog::ShowPath() { path_->SetExactText(selector_.GetCurrentPath()); }

void NFileDialog::GoToPath() {
    NTellFailure(*this, [&] { FollowPath(); });
}

void NFileDialog::FollowPath() {
    if (selector_.SetPath(path_->GetText())) return;
    throw NException(NTranslate("Sorry, this directory is not accessible."));
}

/** The name to save under is shown without the extension, which it always gets. */
NString NFileDialog::GetFileName() const {
    if (!fileName_) return selector_.GetList().GetFocusedFileName();
    const NString name = fileName_->GetText();
    const NString extension = NFileFilter::GetOnlyExtension(GetCurrentFilter());
    return name.IsEmpty() || extension.IsEmpty() ? name : name + "." + extension;
}

void NFileDialog::SetFileName(const NString& fileName) {
    selector_.SelectFile(fileName);
    if (!fileName_) return;
    const NString extension = NFileFilter::GetOnlyExtension(GetCurrentFilter());
    const bool isShortened = !extension.IsEmpty() && NFile::GetExtension(fileName).EqualsNoCase(extension);
    fileName_->SetExactText(isShortened ? NFile::RemoveExtension(fileName) : fileName);
    fileName_->SetSelection(0, NString::toEnd);
}

NString NFileDialog::GetFilePath() const {
    return NFile::GetPathInside(selector_.GetCurrentPath(), GetFileName());
}

void NFileDialog::TakeFocusedFile() {
    const NString name = selector_.GetList().GetFocusedFileName();
    if (name.IsEmpty()) return;
    ShowPath();  // in place of one that was typed without Enter
    SetFileName(name);
}

void NFileDialog::AcceptFocusedFile() {
    if (selector_.GetList().GetFocusedFileName().IsEmpty()) return;
    TakeFocusedFile();
    Accept();
}

void NFileDialog::Accept() {
    NTellFailure(*this, [&] {
        if (path_->GetText() != selector_.GetCurrentPath()) {
            FollowPath();
            if (!fileName_) return;  // the user has yet to choose one of the files there
        }
        if (CanTake(GetFilePath())) CloseWindow(NModalValue::Ok);
    });
}

/** Asks before a file is replaced. */
bool NFileDialog::CanTake(const NString& path) {
    const auto refuse = [this](const NString& reason) {
        NMessageDialogWindow::ShowInformation(NTranslate(reason), this);
        return false;
    };
    const bool exists = NFile::Exists(path);
    const bool isFile = !GetFileName().IsEmpty() && !NFile::DirectoryExists(path) && (exists || fileName_);
    if (!isFile) return refuse("You have to select a file.");
    const bool isInRoot = selector_.GetCurrentPath().IsEmpty();  // which holds drives, but no files
    if (isInRoot) return refuse("You have to select a directory.");
    const NString question =
        NFormatText(NTranslate("Are you sure you want to overwrite the file \"{0}\"?"), path);
    return !fileName_ || !exists || NMessageDialogWindow::ShowQuestion(question, this);
}

// What the next time begins with.

bool NFileDialog::SaveState(NXMLItem& item) {
    NWindow::SaveState(item);
    selector_.SaveState(item.GetOrAddSubItem("Selector"));
    customArea_.SaveState(item.GetOrAddSubItem("Custom"));
    if (filters_.Count() > 1) item.SetAttribute("filterindex", filterIndex_);
    item.SetAttribute("Path", selector_.GetCurrentPath());
    item.SetAttribute("FileName", GetFileName());
    return true;
}

void NFileDialog::LoadState(const NXMLItem& item) {
    NWindow::LoadState(item);
    if (const NXMLItem* const state = item.FindSubItem("Selector")) selector_.LoadState(*state);
    if (const NXMLItem* const state = item.FindSubItem("Custom")) customArea_.LoadState(*state);
    if (const NString* const index = item.FindAttribute("filterindex")) ApplyFilter(index->ToInteger());
    SetPath(item.GetAttribute("Path"));
    if (const NString* const name = item.FindAttribute("FileName")) SetFileName(*name);
}
