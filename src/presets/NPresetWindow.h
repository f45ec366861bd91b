#pragma once

#include "gui/dialogs/NFileDialog.h"
#include "presets/NBackgroundExchange.h"
#include "presets/NPresetLibrary.h"

class NButton;
class NListBox;
class NSplitter;
class NStaticMultiLine;
class NTreeControl;

/**
 * Where the user keeps presets: their folders, and beside them the presets of the selected one. It begins
 * with the preset that was loaded last.
 */
class NPresetWindow final : public NWindow {
public:
    NPresetWindow(NControl& owner, NPresetManager& manager);
    ~NPresetWindow() override { HideWindow(); }

    /** Gets new presets from other users, once a week. The window can be used meanwhile. */
    void ExchangePresets(const NString& page);

    void LoadState(const NXMLItem& state) override;
    void Refresh() override;

private:
    struct Row;

    void ShowProblem();
    void AddFolderTree();
    void AddPresetList();
    using Action = void (NPresetWindow::*)();
    NButton& AddButton(NControl& parent, NLayout& row, const NString& caption, NStdIcon icon, Action action);
    /** Tells the user when it fails. */
    void Do(Action action);

    void AddFolder();
    void RenameFolder();
    void DeleteFolder();
    void ExportFolder();
    void ImportFolder();

    void LoadPreset();
    void AddPreset();
    void ReplacePreset();
    void DeletePreset();

    std::optional<NString> ChooseFile(const NString& title, NFileDialog::Mode mode);
    NString GetFolderName() const;
    bool Confirm(const NString& question, const NString& name);
    const NXMLItem& GetFolder() const;
    /** Null in an empty folder. */
    const NXMLItem* GetPreset() const;

    /** Shows what the library holds now. */
    void ShowLibrary();
    /**
     * After a change: selects a folder or preset. Throws when that is null, since another instance has
     * changed it before.
     */
    void ShowChange(const NXMLItem* item);
    void ShowCurrentPreset();
    void FollowLoadedPreset();
    bool HasDialog();
    void Select(const NXMLItem& folderOrPreset);
    void ShowPresets();

    NPresetManager& manager_;
    NPresetLibrary library_;
    NStaticMultiLine& problem_;
    NSplitter& splitter_;
    NTreeControl& folders_;
    NListBox& presets_;
    std::vector<NButton*> folderButtons_;  // that the topmost folder has no use for
    std::vector<NButton*> presetButtons_;  // that need a preset
    std::unique_ptr<NBackgroundExchange> exchange_;
};
