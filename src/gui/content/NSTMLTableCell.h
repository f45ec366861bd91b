#pragma once

#include "gui/content/NSTMLContainer.h"
#include "gui/content/NSTMLFrame.h"
#include "gui/content/NVerticalObjectLayout.h"

/** A cell of a table, `<td width=30%>`. The whole text inside it may be a table again. */
class NSTMLTableCell : public NSTMLContainer {
public:
    NSTMLTableCell() = default;
    explicit NSTMLTableCell(const NSTMLAttributes& attributes);

    /** Whether it is a part of what the others leave. */
    bool IsElastic() const { return width.IsPercent() && !isAutosize; }
    bool HasEqualShare() const { return IsElastic() && width.value == 0; }
    /** The size of one that is no such part. */
    NSize MeasureOwnWidth(const NSTMLContext& context, int heightRoom) const;

    NSize Measure(const NSTMLContext& context, NSize room) const override;
    int GetMinimalWidth(const NSTMLContext& context) const override;
    void Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;

    NSTMLFrame frame = {.padding = 2};
    NSTMLSize width = {NSTMLSize::Unit::Percent, 0};  // 0% for an equal share of the rest
    bool isAutosize = false;                          // as wide as its content
    NVerticalObjectLayout alignment = NVerticalObjectLayout::Top;
};
