#pragma once

#include "gui/lists/NDirectoryTreeControl.h"

class NButton;

/**
 * A directory tree with buttons to create, rename and delete folders. One that shows all drives also has
 * buttons that lead to the user's folders.
 */
class NDirectoryPanel : public NDirectoryTreeControl {
public:
    explicit NDirectoryPanel(NControl& parent, NString name = {}, const NString& path = {});

private:
    void AddFolderButtons();
    void AddPlaceButtons();
    void ShowWhatIsPossible();
    bool CanChangeSelected() const;

    void CreateFolder();
    void RenameFolder();
    void DeleteFolder();
    void GoToPlace(const NOnClickParams& click);
    void ShowAgain(NTreeItem* folder, const NString& path);

    NButton* create_ = nullptr;
    NButton* rename_ = nullptr;
    NButton* delete_ = nullptr;
};
