#pragma once

#include "gui/content/NSTMLTableCell.h"

/** Cells beside each other: `<tr><td autosize=1>Ratio<td>4:1</tr>`. Each row has columns of its own. */
class NSTMLTableRow : public NSTMLItem {
public:
    NSTMLTableRow() = default;
    explicit NSTMLTableRow(const NSTMLAttributes& attributes);

    NSTMLTableCell& Add(std::unique_ptr<NSTMLTableCell> cell);
    NSTMLTableCell* GetLastCell() const { return cells_.empty() ? nullptr : cells_.back().get(); }

    NSize Measure(const NSTMLContext& context, NSize room) const override;
    int GetMinimalWidth(const NSTMLContext& context) const override;
    void Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;
    bool CanWrap() const override;

private:
    struct Column {
        const NSTMLTableCell& cell;
        int share = 0;  // in percent of what the others leave, or 0 for a cell with a width of its own
        int width = 0;
        NSize used = {};

        /** How much the columns with shares have together when this one is so wide. */
        int GetRoomFor(int columnWidth) const;
    };
    std::vector<Column> LayOut(const NSTMLContext& context, NSize room) const;
    std::vector<Column> ShareRoom() const;
    /** What the frame takes, and the gaps between cells. */
    NSize GetFrameSize(const NDrawer& drawer) const;

    std::vector<std::unique_ptr<NSTMLTableCell>> cells_;
    NSTMLSize height_;
    NSTMLFrame frame_;
    int gap_ = 0;  // between cells, in design units
};
