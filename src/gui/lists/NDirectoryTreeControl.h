#pragma once

#include "core/NStringList.h"
#include "gui/lists/NDirectoryTreeDynamic.h"
#include "gui/lists/NMenu.h"
#include "gui/lists/NTreeControl.h"

/** Shows the folders inside one, or inside all drives. */
class NDirectoryTreeControl : public NTreeControl {
public:
    explicit NDirectoryTreeControl(NControl& parent, NString name = {}, const NString& path = {},
                                   NDirectoryTreeDynamic::Options options = {});

    /** Shows another folder, as the user wants it. Empty stands for all drives. */
    void SetRootPath(const NString& path);
    NString GetRootPath() const;
    NString GetSelectedPath() const;
    /** Selects the folder with a path from the root, or the last one on the way that is there. */
    bool SelectPath(const NString& path);
    /** Shows what is inside a folder now. */
    void ReadAgain(NDirectoryTreeDynamic& folder);

    /** Lets the user choose a drive for the root. */
    void ShowDrivesMenu();

private:
    void OnDriveMenuItem();

    const NDirectoryTreeDynamic::Options options_;
    std::unique_ptr<NMenu> drivesMenu_;
    NStringList drives_;
};
