#pragma once

#include "gui/lists/NListBox.h"

/** The entries of a menu: the window is as large as they are, and the focus follows the mouse. */
class NMenuList : public NListBox {
public:
    explicit NMenuList(NControl& menu, NString name);

    int leastColumnCount = 1;

    /** In so many columns that all are on the screen. */
    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override { return {}; }
    bool HasColumnBeside(int direction) const;

protected:
    int GetRowHeight() const override { return rowHeight_; }
    void PaintItemContent(NDrawer& drawer, const NRowItem& item, const NRect& rectangle) override;
    NStdCursor GetCursor(NPoint) const override { return NStdCursor::Link; }

private:
    /** The room that all entries leave for it, when any has a menu. */
    int GetArrowWidth() const;

    int rowHeight_ = 1;
};
