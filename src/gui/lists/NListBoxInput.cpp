#include "gui/lists/NListBox.h"

bool NListBox::ProcessEvent(const NSystemEvent& event) {
    if (items_.IsEmpty()) return NRowControl::ProcessEvent(event);
    switch (event.type) {
        case NSystemEvent::LeftDown:
            Press(event);
            return true;
        case NSystemEvent::MouseMove:
            FollowMouse(event);
            return true;
        case NSystemEvent::LeftUp:
            if (std::exchange(hasMovedItems_, false)) OnItemMoveEnd.Post({.source = this});
            return true;
        case NSystemEvent::MouseWheel:
            if (!selectsOnMove) RollWheel(event);
            return true;
        case NSystemEvent::KeyDown:
            return ProcessKey(event) || NRowControl::ProcessEvent(event);
        default:
            return NRowControl::ProcessEvent(event);
    }
}

void NListBox::Press(const NSystemEvent& event) {
    holdsRow_ = false;
    const NPoint position = event.position - GetWindowOrigin();
    if (!GetClientRectangle().Contains(position)) return;
    const int index = GetItemAtPoint(position);
    if (event.type == NSystemEvent::LeftDown && IsOnCheck(index, position)) return ToggleItemCheck(index);
    if (skipsDisabledItems && !GetRow(index).isEnabled) return;
    holdsRow_ = true;
    SelectItem(index, event);
}

void NListBox::FollowMouse(const NSystemEvent& event) {
    if (selectsOnMove) return Press(event);
    if (!isReorderable || !holdsRow_ || !IsPressed(0) || !event.Holds(NInputState::LeftButton)) return;
    const int index = GetItemAtPoint(event.position - GetWindowOrigin());
    if (index == focused_) return;
    MoveSelectedItems(index - focused_);
    Actualise();
    SetFocusedItem(index);
    EnsureVisible(index);
    hasMovedItems_ = true;
    OnItemMove.Post({.source = this});
}

/** Items that come to an end of the list stay there, in their order. */
void NListBox::MoveSelectedItems(int distance) {
    if (!hasMultipleSelection) return items_.Move(focused_, focused_ + distance);
    const int count = GetItemCount();
    if (distance > 0) {
        int last = count - 1;
        for (int index = count - 1; index >= 0; --index) {
            if (!GetRow(index).isSelected) continue;
            const int target = std::min(index + distance, last);
            items_.Move(index, target);
            last = target - 1;
        }
    } else {
        int first = 0;
        for (int index = 0; index < count; ++index) {
            if (!GetRow(index).isSelected) continue;
            const int target = std::max(index + distance, first);
            items_.Move(index, target);
            first = target + 1;
        }
    }
}

int NListBox::GetItemAtPoint(NPoint position) const {
    const NRect view = GetRowArea();
    const int y = std::clamp(position.y, view.top, view.bottom);
    const int height = std::max(GetItemRect(firstVisible_).Height(), 1);
    const int index = FindRowBefore({position.x, y}) + (position.y - y) / height * GetRowStep();
    return std::clamp(index, 0, GetItemCount() - 1);
}

bool NListBox::ProcessKey(const NSystemEvent& event) {
    if (const std::optional<int> target = GetTargetOfKey(event.key)) {
        const bool goesBack = event.key == NKey::End || (event.key != NKey::Home && *target < focused_);
        const int index = SkipDisabledItems(*target, goesBack ? -1 : 1);
        if (index != focused_ && IsValidIndex(index)) SelectItem(index, event);
        return true;
    }
    switch (event.key) {
        case NKey::Enter:
            return event.isRepeated || PressEnter();
        case NKey::Space:
            if (!ShowsCheck(GetRow(focused_))) return false;
            ToggleItemCheck(focused_);
            return true;
        case 'A':
            if (!hasMultipleSelection || !event.Holds(NInputState::Control)) return false;
            SelectAll(true);
            PostSelectionChange();
            return true;
        default:
            return false;
    }
}

std::optional<int> NListBox::GetTargetOfKey(int key) const {
    switch (key) {
        case NKey::Left:
            return GetRowInNextColumn(-1);
        case NKey::Right:
            return GetRowInNextColumn(1);
        default:
            return NRowControl::GetTargetOfKey(key);
    }
}

int NListBox::GetRowInNextColumn(int direction) const {
    if (columnCount_ == 1) return focused_;
    if (!HasMeasuredRows()) return focused_ + direction;
    const NRect row = GetItemRect(focused_);
    const NPoint beside = {row.left + direction * columnWidth_, row.top};
    if (beside.x < GetRowArea().left) return firstVisible_;
    if (beside.x + columnWidth_ > GetRowArea().right + 1) return firstVisible_ + GetVisibleCount() - 1;
    return FindRowBefore(beside);
}

int NListBox::SkipDisabledItems(int index, int step) const {
    while (skipsDisabledItems && IsValidIndex(index) && !GetRow(index).isEnabled) index += step;
    return index;
}

/** False when nobody waits for it. */
bool NListBox::PressEnter() {
    if (hasMultipleSelection) {
        SetItemSelected(focused_, !GetRow(focused_).isSelected);
        PostSelectionChange();
        return true;
    }
    if (!ShowsCheck(GetRow(focused_))) return OnItemActivate.Post({.source = this});
    ToggleItemCheck(focused_);
    return true;
}

/** Ticks all selected rows alike when the row is one of them. */
void NListBox::ToggleItemCheck(int index) {
    const NCheckBoxState check = GetToggledCheck(index);
    if (!hasMultipleSelection || !GetRow(index).isSelected) return CheckItem(index, check);
    for (int other = 0; other < GetItemCount(); ++other)
        if (GetRow(other).isSelected) CheckItem(other, check);
}

void NListBox::SelectItem(int index, const NSystemEvent& event) {
    if (hasMultipleSelection) return SelectOneOfMany(index, event);
    if (SetFocusedItem(index)) PostSelectionChange();
}

void NListBox::SelectOneOfMany(int index, const NSystemEvent& event) {
    const bool extends = event.Holds(NInputState::Shift);
    const bool adds = event.Holds(NInputState::Control);
    const bool isOther = index != focused_;
    const int anchor = anchor_;
    if (isOther && !adds) SelectAll(false);
    SetFocusedItem(index);
    if (extends) {
        anchor_ = anchor;
        for (int i = std::min(anchor, index); i <= std::max(anchor, index); ++i) SetItemSelected(i, true);
    } else if (adds) {
        SetItemSelected(index, !GetRow(index).isSelected);
    } else if (isOther) {
        SetItemSelected(index, true);
    }
    PostSelectionChange();
}
