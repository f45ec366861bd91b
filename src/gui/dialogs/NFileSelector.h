#pragma once

#include "gui/core/NPanel.h"
#include "gui/dialogs/NDirectoryPanel.h"
#include "gui/dialogs/NFileListBox.h"

class NSplitter;

/** What there is beside the list of files. */
struct NFileSelectorParts {
    bool hasTree = true;
    bool hasFolderPanel = true;  // buttons to create, rename and delete folders
    bool hasFilePanel = true;    // buttons to rename and delete files
};

/** A directory tree, and the files in the folder that is selected there. */
class NFileSelector : public NPanel {
public:
    /** Can be limited to what is inside a folder. */
    explicit NFileSelector(NControl& parent, NString name = {}, const NString& rootPath = {},
                           const NFileSelectorParts& parts = {});

    NDirectoryTreeControl& GetTree() const { return *tree_; }
    NFileListBox& GetList() const { return *list_; }

    NString GetCurrentPath() const { return tree_->GetSelectedPath(); }
    /** Shows a folder. False when it cannot be reached. */
    bool SetPath(const NString& path);
    /** Shows only the files that one of them accepts. The focused file stays so if it is among them. */
    void SetFilters(NList<NFileFilter> filters);
    void SelectFile(const NString& fileName);

    NControlDescription GetDescription() const override;
    void LoadState(const NXMLItem& item) override;

private:
    void ListFiles();
    void OpenFocusedDirectory();
    void SelectDirectory(const NString& path);

    const NString rootPath_;
    NList<NFileFilter> filters_;
    NSplitter& splitter_;
    NDirectoryTreeControl* tree_ = nullptr;
    NFileListBox* list_ = nullptr;
};
