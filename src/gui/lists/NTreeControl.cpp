#include "gui/lists/NTreeControl.h"

#include "gui/core/NStyle.h"

// In design units.
static constexpr int margin = 2;      // at both sides of the rows
static constexpr int stepWidth = 14;  // of each level
static constexpr int lineOffset = 5;  // of the line down to the next item
static constexpr int expanderSize = 9;
static constexpr int lineGap = 4;  // between a line and the content

NTreeControl::NTreeControl(NControl& parent, NString name)
    : NRowControl(parent, std::move(name), NControlType::TreeControl,
                  {.rowHeight = NStdMetric::DefaultTreeItemHeight,
                   .checkSize = NStdMetric::TreeItemCheckBoxSize,
                   .checkMargin = 0}) {}

void NTreeControl::SetRoot(std::unique_ptr<NTreeItem> root) {
    rows_.Clear();
    root_ = std::move(root);
    focused_ = firstVisible_ = 0;
    Actualise();
}

void NTreeControl::DeleteItem(NTreeItem& item) {
    if (&item == root_.get()) return SetRoot(nullptr);
    const bool wasSelected = IsSelectedInside(item);
    const int row = FindRow(&item);
    LeaveBranch(item, row > 0 ? rows_[row - 1] : item.GetParent());
    item.GetParent()->Delete(item);
    Actualise();
    if (wasSelected) PostSelectionChange();
}

bool NTreeControl::SetSelectedItem(NTreeItem& item) {
    for (NTreeItem* parent = item.GetParent(); parent; parent = parent->GetParent()) parent->SetOpen(true);
    UpdateRows();
    return SetFocusedItem(FindRow(&item));
}

void NTreeControl::SetItemOpen(NTreeItem& item, bool isOpen) {
    if (isOpen == item.IsOpen() || !item.HasChildren()) return;
    const bool hidesSelected = !isOpen && GetSelectedItem() != &item && IsSelectedInside(item);
    if (!isOpen) LeaveBranch(item, &item);
    item.SetOpen(isOpen);
    const int childCount = isOpen ? item.GetChildren().Count() : 0;
    if (childCount == 0) item.SetOpen(false);  // a folder may turn out to be empty, until it is opened again
    Actualise();
    if (hidesSelected) PostSelectionChange();
    if (childCount == 0) return;
    EnsureVisible(FindRow(item.GetChildren()[childCount - 1].get()));
    EnsureVisible(FindRow(&item));
}

/** Focus and view go along with their items. */
void NTreeControl::UpdateRows() {
    NTreeItem* const selected = GetSelectedItem();
    NTreeItem* const first = IsValidIndex(firstVisible_) ? &GetItem(firstVisible_) : nullptr;
    rows_.Clear();
    if (root_) ListRows(*root_);
    focused_ = FindRow(selected);
    firstVisible_ = FindRow(first);
    NRowControl::UpdateRows();
}

void NTreeControl::ListRows(NTreeItem& item) {
    const bool isHidden = &item == root_.get() && !showsRoot;
    if (!isHidden) rows_.Add(&item);
    if (!isHidden && !item.IsOpen()) return;
    for (const auto& child : item.GetChildren()) ListRows(*child);
}

/** The row of an item, or of the nearest one above it that is displayed. */
int NTreeControl::FindRow(const NTreeItem* item) const {
    for (; item; item = item->GetParent()) {
        const auto found = std::ranges::find(rows_, item);
        if (found != rows_.end()) return static_cast<int>(found - rows_.begin());
    }
    return 0;
}

bool NTreeControl::IsSelectedInside(const NTreeItem& branch) const {
    const NTreeItem* const selected = GetSelectedItem();
    return selected && selected->IsInside(branch);
}

/** Has focus and view go elsewhere, if they are in a branch that is about to go. */
void NTreeControl::LeaveBranch(const NTreeItem& branch, NTreeItem* refuge) {
    for (NTreeItem*& row : rows_)
        if (row->IsInside(branch)) row = refuge;
}

NRect NTreeControl::GetRowArea() const {
    return NRowControl::GetRowArea().ShrunkBy(GetStyle().ScaleX(margin), 0);
}

int NTreeControl::GetIndent(const NRowItem& item) const {
    const int level = static_cast<const NTreeItem&>(item).GetDepth() + showsRoot;
    return level * GetStyle().ScaleX(stepWidth);
}

void NTreeControl::PaintBranches(NDrawer& drawer, int index, const NRect& row) {
    const NStyle& style = GetStyle();
    NTreeItem& item = GetItem(index);
    const int step = style.ScaleX(stepWidth);
    const int contentLeft = row.left + GetIndent(item);
    const int middle = row.Center().y;
    int x = contentLeft - step + style.ScaleX(lineOffset);
    style.PaintTreeLine(drawer, {x, row.top}, {x, item.IsLastChild() ? middle : row.bottom});
    style.PaintTreeLine(drawer, {x, middle}, {contentLeft - style.ScaleX(lineGap), middle});
    for (const NTreeItem* parent = item.GetParent(); parent; parent = parent->GetParent()) {
        x -= step;
        if (!parent->IsLastChild()) style.PaintTreeLine(drawer, {x, row.top}, {x, row.bottom});
    }

    if (!item.HasChildren()) return;
    x = contentLeft - step + style.ScaleX(lineOffset);
    const int size = style.Scale(expanderSize);
    const NRect box = {x - size / 2, middle - size / 2, x - size / 2 + size, middle - size / 2 + size};
    style.PaintTreeExpander(drawer, box, {x, middle}, item.IsOpen());
}

bool NTreeControl::IsOnExpander(int index, NPoint position) const {
    const int distance = GetItemRect(index).left + GetIndent(GetRow(index)) - position.x;
    return distance > 0 && distance <= GetStyle().ScaleX(stepWidth) && GetItem(index).HasChildren();
}

NStdCursor NTreeControl::GetCursor(NPoint position) const {
    const int index = GetRowAt(position);
    return index >= 0 && IsOnExpander(index, position) ? NStdCursor::Link : NRowControl::GetCursor(position);
}

bool NTreeControl::ProcessEvent(const NSystemEvent& event) {
    if (rows_.IsEmpty()) return NRowControl::ProcessEvent(event);
    switch (event.type) {
        case NSystemEvent::LeftDown:
        case NSystemEvent::LeftDoubleClick:
            Press(event);
            return true;
        case NSystemEvent::MouseWheel:
            RollWheel(event);
            return true;
        case NSystemEvent::KeyDown:
            return ProcessKey(event.key) || NRowControl::ProcessEvent(event);
        default:
            return NRowControl::ProcessEvent(event);
    }
}

void NTreeControl::Press(const NSystemEvent& event) {
    const NPoint position = event.position - GetWindowOrigin();
    const int index = GetRowAt(position);
    if (index < 0) return;
    if (IsOnCheck(index, position)) return CheckItem(index, GetToggledCheck(index));
    if (IsOnExpander(index, position)) return ToggleItemOpen(index);
    Select(index);
    if (event.type == NSystemEvent::LeftDoubleClick) ToggleItemOpen(index);
}

void NTreeControl::Select(int index) {
    if (SetFocusedItem(index)) PostSelectionChange();
}

void NTreeControl::ToggleItemOpen(int index) {
    NTreeItem& item = GetItem(index);
    if (!item.HasChildren()) return;
    SetItemOpen(item, !item.IsOpen());
    OnItemOpen.Post({.source = this, .item = &item});
}

bool NTreeControl::ProcessKey(int key) {
    if (const std::optional<int> target = GetTargetOfKey(key)) {
        Select(std::clamp(*target, 0, GetItemCount() - 1));
        return true;
    }
    const bool checks = key == NKey::Space && ShowsCheck(GetRow(focused_));
    if (checks) CheckItem(focused_, GetToggledCheck(focused_));
    if (!checks && (key == NKey::Enter || key == NKey::Space)) ToggleItemOpen(focused_);
    return key == NKey::Enter || key == NKey::Space;
}

NControlDescription NTreeControl::GetDescription() const {
    static constexpr NControlDescription::Item items[] = {
        {"<control>Left mouse button</control> selects an item. A click on a check box checks or unchecks "
         "the item."},
        {"<control>Mouse wheel</control> scrolls the view."},
        {"<control>Up</control> and <control>down</control> arrow keys, <control>Page Up</control> and "
         "<control>Page Down</control> move the selection."},
        {"<control>Enter</control> opens or closes the selected item."},
        {"<control>Space</control> checks or unchecks the selected item. One without a check box is opened or "
         "closed."},
        {"<control>Home</control> key selects the topmost item, <control>End</control> selects the last "
         "one."}};
    return {.title = "Tree-control", .items = items};
}
