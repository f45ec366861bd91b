#include "gui/content/NSTMLTableCell.h"

#include "gui/draw/NDrawer.h"

NSTMLTableCell::NSTMLTableCell(const NSTMLAttributes& attributes) {
    attributes.Read("width", width);
    attributes.Read("autosize", isAutosize);
    attributes.Read("valign", alignment);
    frame.ReadBorder(attributes);
    frame.ReadFill(attributes);
}

NSize NSTMLTableCell::Measure(const NSTMLContext& context, NSize room) const {
    const int around = 2 * frame.GetInset(context.drawer);
    const NSize content =
        NSTMLContainer::Measure(context, {Less(room.width, around), Less(room.height, around)});
    return {Sum(content.width, around), Sum(content.height, around)};
}

NSize NSTMLTableCell::MeasureOwnWidth(const NSTMLContext& context, int heightRoom) const {
    if (isAutosize) return Measure(context, {unlimited, heightRoom});
    const int ownWidth = width.GetFixed(context.drawer, NAxis::X) + 2 * frame.GetInset(context.drawer);
    return {ownWidth, Measure(context, {ownWidth, heightRoom}).height};
}

int NSTMLTableCell::GetMinimalWidth(const NSTMLContext& context) const {
    const int content = NSTMLContainer::GetMinimalWidth(context);
    return std::max(content, width.GetFixed(context.drawer, NAxis::X)) + 2 * frame.GetInset(context.drawer);
}

void NSTMLTableCell::Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const {
    isInverted = frame.Paint(context, rectangle, isInverted);
    const int inset = frame.GetInset(context.drawer);
    NRect inside = rectangle.ShrunkBy(inset, inset);
    const int room = inside.Height() - NSTMLContainer::Measure(context, inside.Size()).height;
    inside.top += std::max(room, 0) * static_cast<int>(alignment) / 2;
    NSTMLContainer::Paint(context, inside, isInverted);
}
