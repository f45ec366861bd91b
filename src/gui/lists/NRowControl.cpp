#include "gui/lists/NRowControl.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

// In design units.
static constexpr int contentMargin = 2;  // at both sides
static constexpr int checkGap = 4;       // between check box and content

NRowControl::NRowControl(NControl& parent, NString name, NControlType type, const Metrics& metrics)
    : NControl(parent, std::move(name)), metrics_(metrics), scrollBar_(Add<NScrollBar>("VScrollBar")) {
    showsPress = false;
    usesArrows = true;
    SetControlType(type);
    ClearSize();
    scrollBar_.savesState = false;
    scrollBar_.OnNotify.Connect<&NRowControl::OnScroll>(this);
    AddLayout<NLayoutRight>().AddControl(scrollBar_);
}

void NRowControl::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    NLoadAttribute(item, "itemchecks", showsItemChecks);
    NLoadAttribute(item, "minvisiblerows", minimalVisibleRows);
    if (int height = 0; NLoadAttribute(item, "itemheight", height)) SetItemHeight(height);
}

bool NRowControl::SetFocusedItem(int index) {
    if (index == focused_ || !IsValidIndex(index)) return false;
    InvalidateItem(focused_);
    focused_ = index;
    InvalidateItem(focused_);
    const bool isClicked = IsPressed(0);  // perhaps twice, which is to meet the same row
    if (!isClicked) EnsureVisible(focused_);
    return true;
}

NCheckBoxState NRowControl::GetToggledCheck(int index) const {
    return GetRow(index).GetCheck() == NCheckBoxState::Off ? NCheckBoxState::On : NCheckBoxState::Off;
}

void NRowControl::CheckItem(int index, NCheckBoxState check) {
    NRowItem& item = GetRow(index);
    if (!item.isEnabled || item.GetCheck() == check) return;
    item.SetCheck(check);
    InvalidateItem(index);
    OnItemCheck.Post({.source = this, .item = &item});
}

void NRowControl::RollWheel(const NSystemEvent& event) {
    SetFirstVisible(firstVisible_ - NWheelSteps(event) * GetRowStep());
}

std::optional<int> NRowControl::GetTargetOfKey(int key) const {
    switch (key) {
        case NKey::PageUp:
            return focused_ - GetPageStep();
        case NKey::PageDown:
            return focused_ + GetPageStep();
        case NKey::Home:
            return 0;
        case NKey::End:
            return GetItemCount() - 1;
        case NKey::Up:
            return focused_ - GetRowStep();
        case NKey::Down:
            return focused_ + GetRowStep();
        default:
            return {};
    }
}

/** Any height in the row will do. */
bool NRowControl::IsOnCheck(int index, NPoint position) const {
    const NRect check = GetCheckRect(index);
    return ShowsCheck(GetRow(index)) && position.x >= check.left && position.x <= check.right;
}

NStdCursor NRowControl::GetCursor(NPoint position) const {
    const int index = GetRowAt(position);
    if (index < 0 || !IsOnCheck(index, position)) return NControl::GetCursor(position);
    return GetRow(index).isEnabled ? NStdCursor::Link : NStdCursor::No;
}

void NRowControl::PaintContent(NDrawer& drawer) {
    const NRect clip = drawer.GetClipRect();
    const int state = drawer.GetState();
    for (int index = firstVisible_; index < firstVisible_ + GetVisibleCount(); ++index) {
        const NRect row = GetItemRect(index);
        const NRect visible = row & GetClientRectangle() & clip;
        if (visible.IsEmpty()) continue;
        drawer.SetClipRect(visible);
        drawer.SetState(GetRow(index).isEnabled ? state : state & ~NControlState::Enabled);
        PaintRow(drawer, index, row);
    }
    drawer.SetState(state);
    drawer.SetClipRect(clip);
}

void NRowControl::PaintRow(NDrawer& drawer, int index, const NRect& row) {
    const NRowItem& item = GetRow(index);
    GetStyle().PaintItemBackground(*this, drawer, row, IsItemSelected(index), index == focused_);
    PaintBranches(drawer, index, row);
    if (ShowsCheck(item)) {
        GetStyle().PaintItemCheckBox(drawer, GetCheckRectangle(item, row), item.GetCheck());
    }
    PaintItemContent(drawer, item, GetContentRectangle(item, row));
}

void NRowControl::PaintItemContent(NDrawer& drawer, const NRowItem& item, const NRect& rectangle) {
    item.GetContent()->Draw(drawer, rectangle);
}

NRect NRowControl::GetCheckRectangle(const NRowItem& item, const NRect& row) const {
    const int size = GetStyle().GetMetric(metrics_.checkSize);
    const int left = row.left + GetIndent(item) + GetStyle().ScaleX(metrics_.checkMargin);
    return NRect::Of({left, row.top + row.Height() / 2 - size / 2}, {size, size});
}

NRect NRowControl::GetContentRectangle(const NRowItem& item, const NRect& row) const {
    NRect content = row;
    content.left = ShowsCheck(item) ? GetCheckRectangle(item, row).right + GetStyle().ScaleX(checkGap)
                                    : row.left + GetIndent(item);
    return content.ShrunkBy(GetStyle().ScaleX(contentMargin), 0);
}

NRect NRowControl::GetCheckRect(int index) const {
    const NRect row = GetItemRect(index);
    return row.IsEmpty() ? row : GetCheckRectangle(GetRow(index), row);
}

// What it needs for measuring stands beside what it paints.

int NRowControl::MeasureHeight(const NRowItem& item) {
    NDrawer drawer = GetMeasuringDrawer();
    const int width = GetContentRectangle(item, NRect::Of({columnWidth_, 1})).Width();
    const NContentDataRef content = item.GetContent();
    return width > 0 ? content->CalcSizeAtWidth(drawer, width).height : content->CalcNaturalHeight(drawer);
}
