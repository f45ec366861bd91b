#include "gui/content/NSTMLTableRow.h"

#include "gui/draw/NDrawer.h"

NSTMLTableRow::NSTMLTableRow(const NSTMLAttributes& attributes) {
    attributes.Read("height", height_);
    attributes.ReadLength("cellspaces", gap_);
    frame_.ReadBorder(attributes);
}

NSTMLTableCell& NSTMLTableRow::Add(std::unique_ptr<NSTMLTableCell> cell) {
    cells_.push_back(std::move(cell));
    return *cells_.back();
}

NSize NSTMLTableRow::GetFrameSize(const NDrawer& drawer) const {
    const auto gaps = std::max<std::int64_t>(std::ssize(cells_) - 1, 0) * drawer.ScaleX(gap_);
    const int frame = 2 * frame_.GetInset(drawer);
    return {frame + static_cast<int>(std::min<std::int64_t>(gaps, unlimited)), frame};
}

NSize NSTMLTableRow::Measure(const NSTMLContext& context, NSize room) const {
    NSize size;
    int shared = 0;
    for (const Column& column : LayOut(context, room)) {
        size.height = std::max(size.height, column.used.height);
        if (!column.cell.IsElastic()) size.width = Sum(size.width, column.width);
        shared = std::max(shared, column.GetRoomFor(column.used.width));
    }
    const NSize frame = GetFrameSize(context.drawer);
    const int wantedHeight = height_.GetIn(context.drawer, NAxis::Y, room.height);
    return {Sum(Sum(size.width, shared), frame.width),
            std::max(Sum(size.height, frame.height), wantedHeight)};
}

int NSTMLTableRow::GetMinimalWidth(const NSTMLContext& context) const {
    int width = GetFrameSize(context.drawer).width;
    int shared = 0;
    for (const Column& column : LayOut(context, {0, unlimited})) {
        if (column.cell.IsElastic())
            shared = std::max(shared, column.GetRoomFor(column.cell.GetMinimalWidth(context)));
        else
            width = Sum(width, column.width);
    }
    return Sum(width, shared);
}

void NSTMLTableRow::Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const {
    isInverted = frame_.Paint(context, rectangle, isInverted);
    const int clipRight = context.drawer.GetClipRect().right;
    const int inset = frame_.GetInset(context.drawer);
    NRect place = rectangle.ShrunkBy(inset, inset);
    for (const Column& column : LayOut(context, rectangle.Size())) {
        if (place.left > clipRight) return;
        place.right = place.left + column.width - 1;
        column.cell.Paint(context, place, isInverted);
        place.left += column.width + context.drawer.ScaleX(gap_);
    }
}

bool NSTMLTableRow::CanWrap() const {
    return std::ranges::any_of(cells_, [](const auto& cell) { return cell->CanWrap(); });
}

static int GetPart(int room, int percent) {
    if (room == NSTMLItem::unlimited && percent > 0) return room;
    return static_cast<int>(std::int64_t{room} * std::min(percent, 100) / 100);
}

/** Cells with widths of their own come first. The others share the rest. */
std::vector<NSTMLTableRow::Column> NSTMLTableRow::LayOut(const NSTMLContext& context, NSize room) const {
    const NSize frame = GetFrameSize(context.drawer);
    int width = Less(room.width, frame.width);
    const int height = Less(room.height, frame.height);
    std::vector<Column> columns = ShareRoom();
    for (Column& column : columns) {
        if (column.cell.IsElastic()) continue;
        column.used = column.cell.MeasureOwnWidth(context, height);
        column.width = column.used.width;
        width = Less(width, column.width);
    }
    for (Column& column : columns) {
        if (!column.cell.IsElastic()) continue;
        column.width = GetPart(width, column.share);
        column.used = column.cell.Measure(context, {column.width, height});
    }
    return columns;
}

/** Cells without a width get equal parts of what the others leave of the hundred percent. */
std::vector<NSTMLTableRow::Column> NSTMLTableRow::ShareRoom() const {
    std::vector<Column> columns;
    int rest = 100;
    int equalCells = 0;
    for (const auto& cell : cells_) {
        const int share = cell->IsElastic() ? cell->width.value : 0;
        columns.push_back({*cell, share});
        rest = std::max(rest - share, 0);
        if (cell->HasEqualShare()) ++equalCells;
    }
    for (Column& column : columns) {
        if (!column.cell.HasEqualShare()) continue;
        column.share = rest / equalCells--;
        rest -= column.share;
    }
    return columns;
}

int NSTMLTableRow::Column::GetRoomFor(int columnWidth) const {
    if (share == 0) return 0;
    const std::int64_t room = (std::int64_t{columnWidth} * 100 + share - 1) / share;
    return static_cast<int>(std::min<std::int64_t>(room, unlimited));
}
