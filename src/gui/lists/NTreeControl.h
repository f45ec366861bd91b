#pragma once

#include "gui/lists/NRowControl.h"
#include "gui/lists/NTreeItem.h"

/**
 * Shows a tree of items, one in each row, in branches that the user opens and closes. The selected item is
 * the focused row.
 *
 *     auto root = std::make_unique<NTreeItem>("Presets");
 *     root->Add(std::make_unique<NTreeItem>("Drums"));
 *     tree.SetRoot(std::move(root));
 *
 * In a definition it has items of its own: `<treecontrol><item text="Presets"><item text="Drums"/></item>...`
 */
class NTreeControl : public NRowControl {
public:
    explicit NTreeControl(NControl& parent, NString name = {});

    /** Otherwise the items below it are the first ones. */
    bool showsRoot = true;

    void SetRoot(std::unique_ptr<NTreeItem> root);
    NTreeItem* GetRoot() const { return root_.get(); }
    /** Deletes it with all below it. The row above is selected then, if it was there. */
    void DeleteItem(NTreeItem& item);

    /** Null in an empty tree. */
    NTreeItem* GetSelectedItem() const { return IsValidIndex(focused_) ? &GetItem(focused_) : nullptr; }
    /** Opens all that it is in. False when it was selected before. */
    bool SetSelectedItem(NTreeItem& item);
    /** What is selected inside a branch that closes leaves the selection to the branch itself. */
    void SetItemOpen(NTreeItem& item, bool isOpen);

    int GetItemCount() const override { return rows_.Count(); }
    NRowItem& GetRow(int index) const override { return GetItem(index); }
    /** The item that a row displays. */
    NTreeItem& GetItem(int index) const { return *rows_[index]; }

    NControlDescription GetDescription() const override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

    /** The user has opened or closed an item. */
    NEvent<NOnItemParams<NTreeItem*>> OnItemOpen;

protected:
    void UpdateRows() override;
    NRect GetRowArea() const override;
    int GetIndent(const NRowItem& item) const override;
    /** Rows that are cut off do not count. */
    int GetPageStep() const override { return scrollBar_.GetPageSize(); }
    void PaintBranches(NDrawer& drawer, int index, const NRect& row) override;
    void LeaveBranch(const NTreeItem& branch, NTreeItem* refuge);

    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    void ListRows(NTreeItem& item);
    int FindRow(const NTreeItem* item) const;
    bool IsSelectedInside(const NTreeItem& branch) const;

    void Press(const NSystemEvent& event);
    bool IsOnExpander(int index, NPoint position) const;
    bool ProcessKey(int key);
    void Select(int index);
    void ToggleItemOpen(int index);

    bool SaveItemState(const NTreeItem& item, NXMLItem& state) const;
    static void SaveItemPath(const NTreeItem* item, NXMLItem& state);
    void ResetItemState(NTreeItem& item);
    void LoadItemState(NTreeItem& item, const NXMLItem& state);
    NTreeItem& FindItemByPath(const NXMLItem& state, const NString& name) const;

    std::unique_ptr<NTreeItem> root_;
    NList<NTreeItem*> rows_;  // that are displayed: all of open items, from the top down
};
