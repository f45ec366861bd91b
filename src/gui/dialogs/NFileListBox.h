#pragma once

#include "gui/lists/NListBox.h"
#include "streams/NFileFilter.h"

/** An entry of a folder. It is known by its file name, also when it shows only a part of it. */
class NFileListBoxItem : public NRowItem {
public:
    NFileListBoxItem(NString fileName, const NString& shownName, bool isDirectory);

    const NString fileName;
    const bool isDirectory;

    NString GetText() const override { return fileName; }
    NString GetShownName() const { return content->GetText(); }
};

/** Shows the files of a folder. Extensions are hidden where all have the same. */
class NFileListBox : public NListBox {
public:
    explicit NFileListBox(NControl& parent, NString name = {});

    bool showsDirectories = false;  // after the files
    bool showsFileIcons = false;

    /** Shows what any of the filters accepts, or all. Where it cannot read the folder, it is disabled. */
    void FillFromDirectory(const NString& path, NList<NFileFilter> filters = {});
    const NString& GetPath() const { return path_; }

    /** Null in an empty list. */
    const NFileListBoxItem* GetFocusedItem() const;
    /** Empty when there is no file. */
    NString GetFocusedFileName() const;

    /** Adds buttons that rename and delete the focused file. */
    void AddFilePanel();

protected:
    int GetRowHeight() const override;

private:
    void AddRows(NList<std::unique_ptr<NRowItem>>& rows, bool areDirectories) const;
    void RenameFocused();
    void DeleteFocused();

    NString path_;
    NList<NFileFilter> filters_;
};
