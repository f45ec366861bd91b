#include "gui/lists/NListBox.h"

#include <unordered_map>

#include "gui/content/NLoadAttribute.h"

NListBox::NListBox(NControl& parent, NString name, NControlType type)
    : NRowControl(parent, std::move(name), type,
                  {.rowHeight = NStdMetric::DefaultListBoxItemHeight,
                   .checkSize = NStdMetric::ListBoxItemCheckBoxSize,
                   .checkMargin = 4}) {}

void NListBox::SetItems(NList<std::unique_ptr<NRowItem>> items) {
    items_ = std::move(items);
    Actualise();
    anchor_ = focused_;
}

void NListBox::AddItem(std::unique_ptr<NRowItem> item) {
    items_.Add(std::move(item));
    UpdateRows();
}

void NListBox::UpdateRows() {
    focused_ = SkipDisabledItems(std::max(focused_, 0), 1);
    NRowControl::UpdateRows();
    if (hasMultipleSelection && GetFirstSelectedIndex() < 0 && IsValidIndex(focused_)) {
        GetRow(focused_).isSelected = true;
    }
}

int NListBox::FindItemByText(const NString& text) const {
    return text.IsEmpty() ? -1 : NFindRow(items_, text);
}

void NListBox::SetColumnCount(int count) {
    columnCount_ = std::max(count, 1);
    Actualise();
}

void NListBox::SetMinimalColumnWidth(int width) {
    minimalColumnWidth_ = width;
    Actualise();
}

bool NListBox::SetFocusedItem(int index) {
    if (!NRowControl::SetFocusedItem(index)) return false;
    anchor_ = index;
    return true;
}

bool NListBox::IsItemSelected(int index) const {
    return hasMultipleSelection ? GetRow(index).isSelected : NRowControl::IsItemSelected(index);
}

bool NListBox::SetItemSelected(int index, bool isSelected) {
    if (!hasMultipleSelection || !IsValidIndex(index) || GetRow(index).isSelected == isSelected) return false;
    GetRow(index).isSelected = isSelected;
    InvalidateItem(index);
    return true;
}

void NListBox::SelectAll(bool isSelected) {
    if (!hasMultipleSelection) return;
    for (const auto& item : items_) item->isSelected = isSelected;
    Invalidate();
}

int NListBox::GetFirstSelectedIndex() const {
    const auto found = std::ranges::find_if(items_, [](const auto& item) { return item->isSelected; });
    return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
}

NControlDescription NListBox::GetDescription() const {
    enum { HasMultipleSelection = 1, IsReorderable = 2 };
    static constexpr NControlDescription::Item items[] = {
        {"<control>Left mouse button</control> selects an item. A click on a check box checks or unchecks "
         "the item."},
        {"<control>Dragging with the left mouse button</control> moves the selected items to another place.",
         IsReorderable},
        {"<control>Mouse wheel</control> scrolls the view."},
        {"<control>Arrow keys</control>, <control>Page Up</control> and <control>Page Down</control> move "
         "the selection."},
        {"<control>Space</control> checks or unchecks the selected items."},
        {"<control>Home</control> key selects the first item, <control>End</control> selects the last one."},
        {"<control>Click with Ctrl</control> adds an item to the selection or removes it.",
         HasMultipleSelection},
        {"<control>Click with Shift</control> selects all items from the selected one to the clicked one.",
         HasMultipleSelection}};
    return {.title = hasMultipleSelection ? NString("List with multiple selection") : "Listbox",
            .items = items,
            .flags = (hasMultipleSelection ? HasMultipleSelection : 0) | (isReorderable ? IsReorderable : 0)};
}

void NListBox::LoadFromXML(const NXMLItem& item) {
    NRowControl::LoadFromXML(item);
    NLoadAttribute(item, "multiselect", hasMultipleSelection);
    NLoadAttribute(item, "selectonmove", selectsOnMove);
    NLoadAttribute(item, "itemmovable", isReorderable);
    if (int count = 0; NLoadAttribute(item, "columncount", count)) SetColumnCount(count);
    if (item.GetAttribute("computecolumncount", "0").ToInteger() != 0) {
        SetMinimalColumnWidth(static_cast<int>(item.GetAttribute("columnwidth", "10").ToInteger()));
    }

    NList<std::unique_ptr<NRowItem>> rows;
    for (const NXMLItem& child : item.SubItems("item")) {
        rows.Add(std::make_unique<NRowItem>())->LoadFromXML(child);
    }
    if (!rows.IsEmpty()) SetItems(std::move(rows));
    if (int index = 0; NLoadAttribute(item, "selected", index)) SetFocusedItem(index);
}

bool NListBox::SaveState(NXMLItem& item) {
    bool hasState = NRowControl::SaveState(item);
    const NString focused = IsValidIndex(focused_) ? GetRow(focused_).GetText() : NString();
    if (!focused.IsEmpty()) {
        item.SetAttribute("selected", focused);
        hasState = true;
    }
    item.DeleteSubItemsNamed("item");
    for (const auto& row : items_) {
        const bool isChecked = showsItemChecks && row->GetCheck() != NCheckBoxState::Off;
        const bool isSelected = hasMultipleSelection && row->isSelected;
        if (!isChecked && !isSelected) continue;
        const NString text = row->GetText();
        if (text.IsEmpty()) continue;
        NXMLItem& rowState = item.AddSubItem("item");
        rowState.SetAttribute("id", text);
        if (isChecked) rowState.SetAttribute("check", static_cast<int>(row->GetCheck()));
        if (isSelected) rowState.SetAttribute("selected", 1);
        hasState = true;
    }
    return hasState;
}

/** Rows are known by their texts, whatever has become of their order. The first one of a text counts. */
void NListBox::LoadState(const NXMLItem& item) {
    struct Hash {
        std::size_t operator()(const NString& text) const { return text.Hash(); }
    };
    struct IsSame {
        bool operator()(const NString& a, const NString& b) const { return a.EqualsNoCase(b); }
    };

    NRowControl::LoadState(item);
    std::unordered_map<NString, int, Hash, IsSame> indices;
    for (int index = 0; index < GetItemCount(); ++index) {
        NRowItem& row = GetRow(index);
        row.SetCheck(NCheckBoxState::Off);
        row.isSelected = false;
        indices.try_emplace(row.GetText(), index);
    }
    const auto find = [&](const NString& text) {
        const auto found = indices.find(text);
        return text.IsEmpty() || found == indices.end() ? -1 : found->second;
    };

    bool hasNewSelection = SetFocusedItem(find(item.GetAttribute("selected")));
    for (const NXMLItem& rowState : item.SubItems("item")) {
        const int index = find(rowState.GetAttribute("id"));
        if (index < 0) continue;
        NRowItem& row = GetRow(index);
        if (ShowsCheck(row)) row.LoadCheck(rowState);
        if (row.GetCheck() != NCheckBoxState::Off) OnItemCheck.Post({.source = this, .item = &row});
        const bool isSelected = rowState.GetAttribute("selected", "0").ToInteger() != 0;
        hasNewSelection |= SetItemSelected(index, isSelected);
    }
    UpdateRows();
    if (hasNewSelection) PostSelectionChange();
}
