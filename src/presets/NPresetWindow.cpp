#include "presets/NPresetWindow.h"

#include "core/NTranslate.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NSplitter.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NStyle.h"
#include "gui/dialogs/NEditTextDialog.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/dialogs/NTellFailure.h"
#include "gui/draw/NDrawer.h"
#include "gui/lists/NListBox.h"
#include "gui/lists/NTreeControl.h"
#include "module/NHelpText.h"
#include "presets/NAskPresetName.h"
#include "presets/NPresetFolder.h"

struct NPresetWindow::Row : NRowItem {
    Row(NContentDataRef caption, const NXMLItem& item) : NRowItem(std::move(caption)), preset(item) {}
    const NXMLItem& preset;
};

NPresetWindow::NPresetWindow(NControl& owner, NPresetManager& manager)
    : NWindow(&owner, manager.Kind() + "presets", NTranslate("Presets")),
      manager_(manager),
      library_(manager),
      problem_(Add<NStaticMultiLine>("problem")),
      splitter_(Add<NSplitter>("splitter")),
      folders_(splitter_.Add<NTreeControl>("tree")),
      presets_(splitter_.Add<NListBox>("listbox")) {
    SetHelp(NHelpText("NPresetWindow"));
    problem_.isPlastic = true;
    AddLayout<NLayoutTop>().AddControl(problem_);
    ShowProblem();
    AddFolderTree();
    AddPresetList();
    splitter_.SetGridSize(2, 1);
    splitter_.SetCell({0, 0}, &folders_);
    splitter_.SetCell({1, 0}, &presets_);
    SetClientControl(&splitter_);
    const NCloseButton close(*this);

    folders_.SetRoot(std::make_unique<NPresetFolder>(library_.Presets()));
    ShowCurrentPreset();
    manager.OnPresetLoaded.Connect<&NPresetWindow::FollowLoadedPreset>(this);
    presets_.TakeFocus();
    constexpr int refreshMs = 1000;
    StartTimer(refreshMs);
}

void NPresetWindow::ShowProblem() {
    const NString text = NTranslate("Not all presets can be read. {0}");
    problem_.SetContent(NContentData{.text = NFormatText(text, library_.Problem()),
                                     .textAlignment = NTextAlignment::Middle});  // in as many lines as needed
    problem_.SetVisible(!library_.Problem().IsEmpty());
}

void NPresetWindow::AddFolderTree() {
    folders_.SetCaption(NTranslate("Folders"), NCaptionType::Small);
    folders_.SetHelp(NHelpText("NPresetWindow", "Folders"));
    folders_.OnSelectionChange.Connect<&NPresetWindow::ShowPresets>(this);
    auto& row = folders_.AddLayout<NLayoutBottom>();
    AddButton(folders_, row, "Add", NStdIcon::Add, &NPresetWindow::AddFolder);
    folderButtons_ = {&AddButton(folders_, row, "Rename", NStdIcon::Process, &NPresetWindow::RenameFolder),
                      &AddButton(folders_, row, "Delete", NStdIcon::Delete, &NPresetWindow::DeleteFolder)};
    AddButton(folders_, row, "Export", NStdIcon::Save, &NPresetWindow::ExportFolder);
    AddButton(folders_, row, "Import", NStdIcon::Load, &NPresetWindow::ImportFolder);
}

void NPresetWindow::AddPresetList() {
    presets_.SetCaption(NTranslate("Presets"), NCaptionType::Small);
    presets_.SetHelp(NHelpText("NPresetWindow", "Presets"));
    presets_.minimalClientSize = {150, 300};
    presets_.savesState = false;  // the current preset is selected each time
    presets_.OnDoubleClick.Connect(*this, [this] { Do(&NPresetWindow::LoadPreset); });
    presets_.OnItemActivate.Connect(*this, [this] { Do(&NPresetWindow::LoadPreset); });
    auto& row = presets_.AddLayout<NLayoutBottom>();
    NButton& load = AddButton(presets_, row, "Load", NStdIcon::Load, &NPresetWindow::LoadPreset);
    AddButton(presets_, row, "Add", NStdIcon::Add, &NPresetWindow::AddPreset);
    presetButtons_ = {&load,
                      &AddButton(presets_, row, "Replace", NStdIcon::Process, &NPresetWindow::ReplacePreset),
                      &AddButton(presets_, row, "Delete", NStdIcon::Delete, &NPresetWindow::DeletePreset)};
}

NButton& NPresetWindow::AddButton(NControl& parent, NLayout& row, const NString& caption, NStdIcon icon,
                                  Action action) {
    auto& button =
        parent.Add<NButton>(caption.ToLower(), NContentData{.text = NTranslate(caption), .image = icon});
    button.isTabStop = false;  // the keyboard stays with the folders and presets
    button.OnClick.Connect(*this, [this, action] { Do(action); });
    row.AddControl(button);
    return button;
}

void NPresetWindow::Do(Action action) {
    NTellFailure(*this, [&] { (this->*action)(); });
}

void NPresetWindow::ExchangePresets(const NString& page) {
    if (library_.IsExchangeDue()) exchange_ = std::make_unique<NBackgroundExchange>(manager_, page);
}

/** About a folder or preset, which must stay selected meanwhile. */
bool NPresetWindow::HasDialog() { return FindTopShownOwnedWindow() != nullptr; }

/** Other instances and the exchange change the presets, too. The selection stays where it is. */
void NPresetWindow::Refresh() {
    if (HasDialog() || !IsWindowVisible() || library_.IsCurrent()) return;
    const NXMLItem* const preset = GetPreset();
    const NXMLItem& selected = library_.Refresh(preset ? *preset : GetFolder());
    ShowLibrary();
    Select(selected);
}

void NPresetWindow::LoadState(const NXMLItem& state) {
    NWindow::LoadState(state);
    ShowCurrentPreset();
}

void NPresetWindow::ShowCurrentPreset() {
    if (const NXMLItem* preset = library_.GetCurrentPreset()) return Select(*preset);
    ShowPresets();
}

/** MIDI and the buttons of the owner load presets, too. */
void NPresetWindow::FollowLoadedPreset() {
    const NXMLItem* const preset = library_.GetCurrentPreset();
    if (preset && !HasDialog()) Select(*preset);
}

void NPresetWindow::ShowLibrary() {
    NXMLItem openFolders;
    folders_.SaveState(openFolders);
    folders_.SetRoot(std::make_unique<NPresetFolder>(library_.Presets()));
    folders_.LoadState(openFolders);
    ShowProblem();
    ShowPresets();
}

void NPresetWindow::ShowChange(const NXMLItem* item) {
    ShowLibrary();
    if (!item) throw NException(NTranslate("This has been changed elsewhere. Now you see how it is."));
    Select(*item);
}

void NPresetWindow::Select(const NXMLItem& folderOrPreset) {
    auto& root = static_cast<NPresetFolder&>(*folders_.GetRoot());
    if (NPresetFolder* const folder = root.Find(folderOrPreset)) folders_.SetSelectedItem(*folder);
    ShowPresets();
    for (int index = 0; index < presets_.GetItemCount(); ++index)
        if (&presets_.GetItem<Row>(index).preset == &folderOrPreset) presets_.SetFocusedItem(index);
}

/** Names go down the columns, and pictures, which are of one size, across them. */
void NPresetWindow::ShowPresets() {
    NDrawer drawer = presets_.GetMeasuringDrawer();
    NList<std::unique_ptr<NRowItem>> rows;
    NSize size;
    for (const NXMLItem& preset : GetFolder().SubItems("preset")) {
        if (!manager_.Fits(preset)) continue;
        NContentDataRef caption = manager_.GetCaption(preset);
        size = size | caption->CalcSizeWithBorders(drawer);
        rows.Add(std::make_unique<Row>(std::move(caption), preset));
    }
    const bool hasNames = manager_.HasNames();
    const NStyle& style = GetStyle();
    presets_.SetItems(std::move(rows));
    presets_.SetItemHeight(hasNames ? 0 : size.height * 100 / style.ScaleY(100));
    presets_.SetMinimalColumnWidth(size.width * 100 / style.ScaleX(100) + (hasNames ? 10 : 4));

    for (NButton* const button : folderButtons_) button->SetEnabled(&GetFolder() != &library_.Presets());
    for (NButton* const button : presetButtons_) button->SetEnabled(GetPreset() != nullptr);
}

const NXMLItem& NPresetWindow::GetFolder() const {
    return static_cast<const NPresetFolder&>(*folders_.GetSelectedItem()).folder;
}

const NXMLItem* NPresetWindow::GetPreset() const {
    const int index = presets_.GetFocusedIndex();
    return presets_.IsValidIndex(index) ? &presets_.GetItem<Row>(index).preset : nullptr;
}

void NPresetWindow::AddFolder() {
    const auto name = NEditTextDialog::Run(this, NTranslate("New folder "),
                                           {.info = NTranslate("Enter the name of the new folder")});
    if (name) NTellFailure(*this, [&] { ShowChange(&library_.AddFolder(GetFolder(), *name)); });
}

void NPresetWindow::RenameFolder() {
    const auto name = NEditTextDialog::Run(this, GetFolder().GetAttribute("Name"),
                                           {.info = NTranslate("Enter the new name of the folder")});
    if (!name) return;
    NTellFailure(*this, [&] {
        const NXMLItem* const renamed = library_.RenameFolder(GetFolder(), *name);
        folders_.GetSelectedItem()->content = *name;  // by which it is known to be open
        ShowChange(renamed);
    });
}

void NPresetWindow::DeleteFolder() {
    if (Confirm("Are you sure you want to delete the selected folder, including all presets and subfolders?",
                GetFolderName()))
        NTellFailure(*this, [&] { ShowChange(library_.Delete(GetFolder())); });
}

/** Both ways share the folder that was used last. */
std::optional<NString> NPresetWindow::ChooseFile(const NString& title, NFileDialog::Mode mode) {
    return NFileDialog(this, "ExportPresets", NTranslate(title), mode,
                       {{NTranslate("Preset directories"), {"npresets"}}})
        .Run();
}

void NPresetWindow::ExportFolder() {
    const auto path = ChooseFile("Export preset directory", NFileDialog::Mode::Save);
    if (path) library_.ExportFolder(GetFolder(), *path);
}

void NPresetWindow::ImportFolder() {
    const auto path = ChooseFile("Import preset directory", NFileDialog::Mode::Load);
    if (!path) return;
    const NXMLItem imported = library_.ImportFolder(*path);
    if (Confirm(
            "This will remove all presets in the selected folder and replace them with those from the file. "
            "Are you sure you want to continue?",
            GetFolderName()))
        NTellFailure(*this, [&] { ShowChange(library_.ReplaceContents(GetFolder(), imported)); });
}

NString NPresetWindow::GetFolderName() const { return folders_.GetSelectedItem()->GetText(); }

/** Names what is about to go, where it has a name. Always asks, since nothing brings it back. */
bool NPresetWindow::Confirm(const NString& question, const NString& name) {
    const NString text = NTranslate(question);
    return NMessageDialogWindow::ShowQuestion(name.IsEmpty() ? text : text + "\n\"" + name + "\"", this);
}

void NPresetWindow::LoadPreset() {
    if (const NXMLItem* const preset = GetPreset()) library_.LoadPreset(*preset);
}

void NPresetWindow::AddPreset() {
    const auto name = manager_.HasNames() ? NAskPresetName(*this, presets_.GetItemCount() + 1) : NString();
    if (!name) return;
    NTellFailure(*this, [&] {
        ShowChange(&library_.AddPreset(GetFolder(), *name));
        CloseWindow(NModalValue::Cancel);
    });
}

void NPresetWindow::ReplacePreset() {
    const NXMLItem* const preset = GetPreset();
    if (!preset ||
        !Confirm("Are you sure you want to replace the selected preset?", preset->GetAttribute("name")))
        return;
    NTellFailure(*this, [&] {
        ShowChange(library_.ReplacePreset(*preset));
        CloseWindow(NModalValue::Cancel);
    });
}

void NPresetWindow::DeletePreset() {
    const NXMLItem* const preset = GetPreset();
    if (preset &&
        Confirm("Are you sure you want to delete the selected preset?", preset->GetAttribute("name")))
        NTellFailure(*this, [&] { ShowChange(library_.Delete(*preset)); });
}
