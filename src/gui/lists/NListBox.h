#pragma once

#include "gui/lists/NRowControl.h"

/**
 * A list to choose from.
 *
 *     auto& presets = window.Add<NListBox>("presets");
 *     NList<std::unique_ptr<NRowItem>> rows;
 *     for (const NString& name : names) rows.Add(std::make_unique<NRowItem>(name));
 *     presets.SetItems(std::move(rows));
 *     presets.OnItemActivate.Connect<&Window::LoadPreset>(&window);
 *
 * In a definition it has rows of its own: `<listbox><item text="Drums"/></listbox>`.
 */
class NListBox : public NRowControl {
public:
    explicit NListBox(NControl& parent, NString name = {}, NControlType type = NControlType::ListBox);

    bool hasMultipleSelection = false;  // otherwise the focused row is the selection
    bool selectsOnMove = false;         // already what lies under the mouse
    bool isReorderable = false;         // by dragging rows
    bool skipsDisabledItems = false;

    /** Shows other rows. The focus keeps its number. */
    void SetItems(NList<std::unique_ptr<NRowItem>> items);
    void AddItem(std::unique_ptr<NRowItem> item);
    void DeleteAllItems() { SetItems({}); }

    int GetItemCount() const override { return items_.Count(); }
    NRowItem& GetRow(int index) const override { return *items_[index]; }
    /** A row as what it was made. */
    template <class Item = NRowItem> Item& GetItem(int index) const {
        return static_cast<Item&>(GetRow(index));
    }
    /** The row with the text, if need be with other capitals and accents, or -1. */
    int FindItemByText(const NString& text) const;

    /** Shows the rows in so many columns. */
    void SetColumnCount(int count);
    /** Shows as many columns as there is room for. The width is in design units. */
    void SetMinimalColumnWidth(int width);

    bool SetFocusedItem(int index) override;
    /** With multiple selection. False when nothing changes. */
    bool SetItemSelected(int index, bool isSelected);
    void SelectAll(bool isSelected);
    int GetFirstSelectedIndex() const;

    NControlDescription GetDescription() const override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

    // What the user has done.
    NEvent<NOnNotifyParams> OnItemActivate;  // with Enter
    NEvent<NOnNotifyParams> OnItemMove;      // at each step of a drag
    NEvent<NOnNotifyParams> OnItemMoveEnd;

protected:
    void UpdateRows() override;
    bool IsItemSelected(int index) const override;

    bool ProcessEvent(const NSystemEvent& event) override;
    /** The row at a place, or the one that would be there if the view reached as far. */
    int GetItemAtPoint(NPoint position) const;

private:
    void Press(const NSystemEvent& event);
    void FollowMouse(const NSystemEvent& event);
    bool ProcessKey(const NSystemEvent& event);
    bool PressEnter();
    std::optional<int> GetTargetOfKey(int key) const override;
    int GetRowInNextColumn(int direction) const;
    int SkipDisabledItems(int index, int step) const;

    void SelectItem(int index, const NSystemEvent& event);
    void SelectOneOfMany(int index, const NSystemEvent& event);
    void ToggleItemCheck(int index);
    void MoveSelectedItems(int distance);

    NList<std::unique_ptr<NRowItem>> items_;
    int anchor_ = 0;         // where a selection with Shift begins
    bool holdsRow_ = false;  // the mouse was pressed on a row, not on its check
    bool hasMovedItems_ = false;
};
