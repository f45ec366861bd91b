#pragma once

#include "gui/controls/NSplitter.h"
#include "gui/core/NWindow.h"
#include "gui/lists/NListBox.h"
#include "gui/lists/NTreeControl.h"

/**
 * Lets the user choose one of many texts. They stand in groups, which a tree shows beside the texts of the
 * selected one; without any group there is only the list.
 *
 *     selector.AddString({"Dynamics", "Ratio"}, ratioIndex);
 */
class NStringListBoxWithTree : public NControl {
public:
    NStringListBoxWithTree(NControl& parent, NString name, const NString& rootText);

    /** The last part of the path is the text, those before it are its group. */
    void AddString(NStringList path, std::int64_t value);

    /** Throws when no text has the value. */
    void SetSelectedValue(std::int64_t value);
    /** Nothing while the selected group has no texts of its own. */
    std::optional<std::int64_t> GetSelectedValue() const;

    NListBox& GetList() const { return list_; }

private:
    struct Entry {
        NTreeItem* group;
        NString text;
        std::int64_t value;
    };
    static std::unique_ptr<NRowItem> MakeRow(const Entry& entry);
    void ShowTree();
    void ShowGroup();

    NSplitter& splitter_;
    NTreeControl& tree_;
    NListBox& list_;
    std::vector<Entry> entries_;
};

/** A dialog to choose one of many texts in groups. */
class NStringListBoxWithTreeWindow : public NWindow {
public:
    NStringListBoxWithTreeWindow(NControl* owner, NString name, NString title, const NString& rootText);

    NStringListBoxWithTree& selector;

    /** Returns what the user has chosen, or nothing. */
    std::optional<std::int64_t> Choose();

private:
    void OnListDoubleClick();
};
