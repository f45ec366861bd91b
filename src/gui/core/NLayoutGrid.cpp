#include "gui/core/NLayoutGrid.h"

#include <span>

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NControl.h"

NLayoutGrid::NLayoutGrid(int columnCount, int rowCount)
    : columnCount_(std::clamp(columnCount, 1, maximalCount)) {
    SetRowCount(rowCount);
}

void NLayoutGrid::AddRow() {
    fillRow_ = GetRowCount();
    fillColumn_ = 0;
    SetRowCount(fillRow_ + 1);
}

void NLayoutGrid::SkipCells(int count) {
    for (; count > 0; --count) {
        if (fillRow_ == GetRowCount()) AddRow();
        if (++fillColumn_ < columnCount_) continue;
        fillColumn_ = 0;
        ++fillRow_;
    }
}

void NLayoutGrid::AddControl(NControl& control) {
    if (fillRow_ == GetRowCount()) AddRow();
    NControl*& cell = rows_[fillRow_].cells[fillColumn_];
    if (NControl* const before = std::exchange(cell, nullptr)) NLayout::RemoveControl(*before);
    cell = &control;
    AttachControl(control);
    control.placement.span = {1, 1};
    SkipCells(1);
}

void NLayoutGrid::RemoveControl(NControl& control) {
    NLayout::RemoveControl(control);
    const auto row = std::ranges::find_if(rows_, [&](Row& candidate) {
        const auto cell = std::ranges::find(candidate.cells, &control);
        if (cell == candidate.cells.end()) return false;
        *cell = nullptr;
        return true;
    });
    if (row == rows_.end() || std::ranges::any_of(row->cells, [](NControl* cell) { return cell; })) return;
    const auto index = row - rows_.begin();
    rows_.erase(row);
    if (fillRow_ == index) fillColumn_ = 0;
    if (fillRow_ > index) --fillRow_;
}

void NLayoutGrid::SetRowCount(int count) {
    count = std::clamp(count, 0, maximalCount);
    rows_.resize(count, {.cells = std::vector<NControl*>(columnCount_)});
    fillRow_ = std::min(fillRow_, count);
}

void NLayoutGrid::SetColumnCount(int count) {
    columnCount_ = std::clamp(count, 1, maximalCount);
    for (Row& row : rows_) {
        for (; std::ssize(row.cells) > columnCount_; row.cells.pop_back())
            if (row.cells.back()) NLayout::RemoveControl(*row.cells.back());
        row.cells.resize(columnCount_);
    }
    fillColumn_ = std::min(fillColumn_, columnCount_ - 1);
}

void NLayoutGrid::LoadFromXML(const NXMLItem& item) {
    NLayout::LoadFromXML(item);
    if (int count = 0; NLoadAttribute(item, "columns", count)) SetColumnCount(count);
    if (int count = 0; NLoadAttribute(item, "rows", count)) SetRowCount(count);
    NLoadAttribute(item, "verticalfill", fillsHeight);
    NLoadAttribute(item, "columnspancount", columnGroupCount);
}

void NLayoutGrid::LoadControlAttributes(NControl& control, const NXMLItem& item) {
    if (NLoadAttribute(item, "hspan", control.placement.span.width))
        SkipCells(std::min(control.placement.span.width - 1, maximalCount));
    NLoadAttribute(item, "vspan", control.placement.span.height);
}

template <class Visitor> void NLayoutGrid::ForEachCell(Visitor visit) {
    for (int column = 0; column < columnCount_; ++column)
        for (Row& row : rows_)
            if (NControl* const control = row.cells[column]) visit(*control, row, column);
}

int NLayoutGrid::GetColumnSpan(const NControl& control, int column) const {
    return std::clamp(control.placement.span.width, 1, columnCount_ - column);
}

void NLayoutGrid::MeasureRows(Sizes sizes) {
    for (Row& row : rows_) row = {.cells = std::move(row.cells)};
    ForEachCell([&](NControl& control, Row& row, int) {
        if (!control.IsVisible() || control.placement.span.height > 1) return;
        row.isPlastic &= control.isPlastic;
        row.height = std::max(row.height, control.GetLayoutExtent(NAxis::Y, sizes));
        row.ratio = std::max(row.ratio, control.placement.ratio.height);
    });
}

void NLayoutGrid::MeasurePlasticRows(const Columns& columns) {
    for (Row& row : rows_)
        if (row.isPlastic) row.height = 0;
    ForEachCell([&](NControl& control, Row& row, int column) {
        if (!row.isPlastic || !control.IsVisible() || control.placement.span.height > 1) return;
        const int width = columns[column].width;
        row.height = std::max(row.height, control.ComputePlasticSizeFramed(NAxis::X, width));
    });
}

/** Rows without a ratio keep their height; the others share the rest. */
void NLayoutGrid::StretchRows(int height) {
    int ratio = 0;
    int usedCount = 0;
    for (const Row& row : rows_) {
        ratio += row.ratio;
        if (row.ratio == 0) height -= row.height;
        usedCount += row.ratio > 0 || row.height > 0;
    }
    height -= (usedCount - 1) * GetGap();
    for (Row& row : rows_) {
        if (row.ratio == 0) continue;
        row.height = row.ratio * height / ratio;
        height -= row.height;
        ratio -= row.ratio;
    }
}

NLayoutGrid::Columns NLayoutGrid::MeasureColumns(Sizes sizes) {
    Columns columns(columnCount_);
    ForEachCell([&](NControl& control, const Row& row, int index) {
        if (row.isPlastic || !control.IsVisible() || GetColumnSpan(control, index) > 1) return;
        Column& column = columns[index];
        if (control.isPlastic) {
            column.width = std::max(column.width, control.ComputePlasticSizeFramed(NAxis::Y, row.height));
        } else {
            column.width = std::max(column.width, control.GetLayoutExtent(NAxis::X, sizes));
            column.ratio = std::max(column.ratio, control.placement.ratio.width);
        }
    });
    ForEachCell([&](NControl& control, const Row& row, int column) {
        const int span = GetColumnSpan(control, column);
        if (row.isPlastic || !control.IsVisible() || span == 1) return;
        WidenSpannedColumns(columns, column, span, control.GetLayoutExtent(NAxis::X, sizes));
    });

    // Columns with a ratio keep their proportions, and each is at least as wide as measured.
    int ratio = 0;
    for (const Column& column : columns) ratio += column.ratio;
    int width = 0;
    for (const Column& column : columns)
        if (column.ratio > 0) width = std::max(width, column.width * ratio / column.ratio);
    for (Column& column : columns)
        if (column.ratio > 0) column.width = column.ratio * width / ratio;
    return columns;
}

NLayoutGrid::Columns NLayoutGrid::ArrangeColumns(int width) {
    Columns columns = MeasureSingleColumns();
    ForEachCell([&](NControl& control, const Row& row, int column) {
        const int span = GetColumnSpan(control, column);
        if (span == 1 || control.placement.ratio.width != 0) return;
        WidenSpannedColumns(columns, column, span,
                            control.isPlastic ? control.ComputePlasticSizeFramed(NAxis::Y, row.height)
                                              : control.GetLayoutExtent(NAxis::X, Current));
    });
    EqualizeGroups(columns);
    ShareWidth(columns, width);
    return columns;
}

/**
 * By the controls that stand in one column each. Hidden ones keep their columns, so that the others stay
 * where they are.
 */
NLayoutGrid::Columns NLayoutGrid::MeasureSingleColumns() {
    Columns columns(columnCount_);
    std::vector<bool> isSpanned(columns.size());
    ForEachCell([&](NControl& control, const Row& row, int index) {
        if (row.isPlastic) return;
        Column& column = columns[index];
        if (GetColumnSpan(control, index) > 1) {
            isSpanned[index] = true;
        } else if (control.isPlastic) {
            column.width = std::max(column.width, control.ComputePlasticSizeFramed(NAxis::Y, row.height));
        } else if (control.placement.ratio.width > 0) {
            column.ratio = std::max(column.ratio, control.placement.ratio.width);
        } else {
            column.width = std::max(column.width, control.GetLayoutExtent(NAxis::X, Current));
        }
    });
    for (int index = 0; index < columnCount_; ++index) {
        Column& column = columns[index];
        const bool isBehindOne = index > 0 && columns[index - 1].width > 0;
        if (column.width == 0 && column.ratio == 0 && (isSpanned[index] || isBehindOne)) column.ratio = 100;
    }
    return columns;
}

/** What the others leave goes to the columns with a ratio. */
void NLayoutGrid::ShareWidth(Columns& columns, int width) const {
    int ratio = 0;
    int free = width - (columnCount_ - 1) * GetGap();
    for (const Column& column : columns) {
        ratio += column.ratio;
        if (column.ratio == 0) free -= column.width;
    }
    for (Column& column : columns) {
        if (column.ratio == 0) continue;
        column.width = std::max(column.ratio * free / ratio, column.width);
        free -= column.width;
        ratio -= column.ratio;
    }
}

/** Gives the missing width to the columns with a ratio, or else to all alike. */
void NLayoutGrid::WidenSpannedColumns(Columns& columns, int first, int span, int width) const {
    const std::span spanned(&columns[first], span);
    int ratio = 0;
    int widthSoFar = 0;
    int fixedWidth = 0;
    bool isEnough = false;
    for (const Column& column : spanned) {
        widthSoFar += column.width;
        if (column.ratio == 0) fixedWidth += column.width;
        if (ratio == 0 && column.ratio > 0) isEnough = widthSoFar >= width;
        ratio += column.ratio;
    }
    if (ratio > 0 && !isEnough) {
        for (Column& column : spanned)
            if (column.ratio > 0)
                column.width = std::max(column.width, column.ratio * (width - fixedWidth) / ratio);
    } else if (ratio == 0 && widthSoFar < width) {
        const int missing = width - widthSoFar;
        for (Column& column : spanned) column.width += missing / span;
        spanned[0].width += missing % span;
    }
}

/** In each group, one fixed column fixes all. */
void NLayoutGrid::EqualizeGroups(Columns& columns) const {
    if (columnGroupCount <= 0 || columnGroupCount >= columnCount_) return;
    for (int first = 0; first < columnGroupCount; ++first) {
        int width = 0;
        bool isFixed = false;
        for (int index = first; index < columnCount_; index += columnGroupCount) {
            width = std::max(width, columns[index].width);
            isFixed |= columns[index].ratio == 0;
        }
        for (int index = first; isFixed && index < columnCount_; index += columnGroupCount)
            if (columns[index].ratio > 0) columns[index] = {.width = width};
    }
}

void NLayoutGrid::Measure(NLayoutNeeds& needs, Sizes sizes) {
    if (std::ranges::none_of(GetControls(), &NControl::IsVisible)) return;
    MeasureRows(sizes);
    Columns columns = MeasureColumns(sizes);
    MeasurePlasticRows(columns);
    EqualizeGroups(columns);

    const int gap = GetGap();
    int width = (columnCount_ - 1) * gap;
    for (const Column& column : columns) width += column.width;
    int height = -gap;
    for (const Row& row : rows_)
        if (row.height > 0) height += row.height + gap;
    height = std::max(height, 0);

    needs.taken.height += height + gap;
    needs.content.height -= height + gap;
    needs.looseBefore = {0, std::max(0, std::min(gap, -needs.content.height))};
    needs.looseAfter.width = 0;
    needs.content = needs.content | NSize{width, 0};
}

NRect NLayoutGrid::Arrange(NRect area) {
    MeasureRows(Current);
    if (fillsHeight) StretchRows(area.Height());
    const Columns columns = ArrangeColumns(area.Width());
    MeasurePlasticRows(columns);
    area.top = PlaceControls(area, columns);
    return area;
}

/** Returns where the rest of the area begins. */
int NLayoutGrid::PlaceControls(const NRect& area, const Columns& columns) {
    const int gap = GetGap();
    int top = area.top;
    for (int row = 0; row < GetRowCount(); ++row) {
        if (rows_[row].height <= 0) continue;
        int left = area.left;
        for (int column = 0; column < columnCount_; ++column) {
            NControl* const control = rows_[row].cells[column];
            if (control)
                control->PlaceInCell(NRect::Of({left, top}, GetSpannedSize(*control, row, column, columns)));
            left += columns[column].width + gap;
        }
        top += rows_[row].height + gap;
    }
    return top;
}

/** The size of all cells that a control covers, with the gaps between them. */
NSize NLayoutGrid::GetSpannedSize(const NControl& control, int row, int column,
                                  const Columns& columns) const {
    const int columnSpan = GetColumnSpan(control, column);
    const int rowSpan = std::clamp(control.placement.span.height, 1, GetRowCount() - row);
    NSize size = {(columnSpan - 1) * GetGap(), (rowSpan - 1) * GetGap()};
    for (int i = 0; i < columnSpan; ++i) size.width += columns[column + i].width;
    for (int i = 0; i < rowSpan; ++i) size.height += rows_[row + i].height;
    return size;
}

NStretch NLayoutGrid::GetLayoutFlags() const {
    NStretch stretch;
    for (const NControl* control : GetControls()) {
        if (!control->IsVisible()) continue;
        const NStretch inside = control->GetLayoutFlags();
        stretch.width |= inside.width && control->placement.ratio.width > 0;
        stretch.height |= inside.height && control->placement.ratio.height > 0 && fillsHeight;
    }
    return stretch;
}
