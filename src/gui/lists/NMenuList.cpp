#include "gui/lists/NMenuList.h"

#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "gui/draw/NDrawer.h"
#include "gui/lists/NMenuItem.h"

// In design units.
static constexpr int arrowSpace = 12;
static constexpr int rowSpace = 2;  // beside the content

NMenuList::NMenuList(NControl& menu, NString name) : NListBox(menu, std::move(name), NControlType::Menu) {
    selectsOnMove = skipsDisabledItems = true;
    hasExactSize = true;
    scrollBar_.SetVisible(false);
}

static bool HasSubmenu(const NRowItem& item) { return static_cast<const NMenuItem&>(item).GetSubmenu(); }

int NMenuList::GetArrowWidth() const {
    for (int index = 0; index < GetItemCount(); ++index)
        if (HasSubmenu(GetRow(index)))
            return GetStyle().GetIcon(NStdIcon::Right).GetWidth() + GetStyle().ScaleX(arrowSpace);
    return 0;
}

NSize NMenuList::GetContentSize() {
    const NRect screen = GetWindow().GetWorkArea();
    const NRect room = NRect::Of({GetStyle().RemoveFrame(*this, NAxis::X, screen.Width()),
                                  GetStyle().RemoveFrame(*this, NAxis::Y, screen.Height())});
    const int count = GetItemCount();
    const int arrowWidth = GetArrowWidth();
    NDrawer drawer = GetMeasuringDrawer();
    NSize row = {1, NListBox::GetRowHeight()};
    for (int index = 0; index < count; ++index) {
        const int contentWidth = GetContentRectangle(GetRow(index), room).Width() - arrowWidth;
        const NSize content = GetRow(index).GetContent()->CalcSizeAtWidth(drawer, contentWidth);
        row = row | (content + NSize{room.Width() - contentWidth, GetStyle().ScaleY(rowSpace)});
    }

    const auto divideUp = [](int number, int divisor) { return (number + divisor - 1) / divisor; };
    const int rowsInRoom = std::max(room.Height() / row.height, 1);
    const int columnsInRoom = std::max(room.Width() / row.width, 1);
    rowHeight_ = row.height;
    const int neededColumns = std::max(divideUp(count, rowsInRoom), leastColumnCount);
    columnCount_ = std::min(neededColumns, columnsInRoom);
    return {columnCount_ * row.width, divideUp(count, columnCount_) * row.height};
}

bool NMenuList::HasColumnBeside(int direction) const {
    const int column = focused_ % columnCount_ + direction;
    return column >= 0 && column < columnCount_;
}

void NMenuList::PaintItemContent(NDrawer& drawer, const NRowItem& item, const NRect& rectangle) {
    NRect content = rectangle;
    content.right -= GetArrowWidth();
    NListBox::PaintItemContent(drawer, item, content);
    if (!HasSubmenu(item)) return;
    const NBitmap& arrow = drawer.GetStdIcon(NStdIcon::Right);
    const NRect place = {content.right + 1, content.top, rectangle.right, content.bottom};
    drawer.AlignedBitBlt(place, arrow, arrow.GetRect(), 0, drawer.GetContentAlpha());
}
