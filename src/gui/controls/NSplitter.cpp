#include "gui/controls/NSplitter.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

static constexpr int maximalCount = 1000;  // of columns and rows that a definition can ask for

NSplitter::NSplitter(NControl& parent, NString name, bool isFramed)
    : NPanel(parent, std::move(name), isFramed), grid_(AddLayout<NSplitterGrid>(*this)) {
    isHelpGroup = true;
    followsMouse = true;
    if (!isFramed) SetControlType(NControlType::NoBackground);
}

void NSplitter::SetGridSize(int columnCount, int rowCount) {
    grid_.SetSize(columnCount, rowCount);
    UpdateLayout();
}

void NSplitter::SetCell(NPoint cell, NControl* control) {
    grid_.SetCell(cell, control);
    if (control) control->LayoutChildren();
    UpdateLayout();
}

NSplitter::Separators NSplitter::FindSeparators(NPoint position) const {
    return {grid_.FindSeparator(NAxis::X, position), grid_.FindSeparator(NAxis::Y, position)};
}

void NSplitter::SetHovered(Separators separators) {
    if (separators == hovered_) return;
    hovered_ = separators;
    Invalidate();
}

/** Follows the mouse even when it moves on to a control in a cell. */
bool NSplitter::PreviewEvent(const NSystemEvent& event) {
    if (event.type == NSystemEvent::MouseMove) SetHovered(FindSeparators(event.position - GetWindowOrigin()));
    return NPanel::PreviewEvent(event);
}

bool NSplitter::ProcessEvent(const NSystemEvent& event) {
    const NPoint position = event.position - GetWindowOrigin();
    switch (event.type) {
        case NSystemEvent::LeftDown:
            BeginDrag(position);
            return true;
        case NSystemEvent::MouseMove:
            ContinueDrag(position);
            return true;
        case NSystemEvent::LeftUp:
            EndDrag();
            return true;
        case NSystemEvent::MouseLeave:  // or the mouse was taken away
            SetHovered(none);
            EndDrag();
            break;
        default:
            break;
    }
    return NPanel::ProcessEvent(event);
}

/** Where two separators cross, both are dragged. */
void NSplitter::BeginDrag(NPoint position) {
    dragged_ = FindSeparators(position);
    for (const NAxis axis : NAxes) {
        const int index = Along(dragged_, axis);
        if (index >= 0)
            Along(grip_, axis) = Along(position, axis) - Start(grid_.GetSeparator(axis, index), axis);
    }
    Invalidate();
}

void NSplitter::ContinueDrag(NPoint position) {
    if (dragged_ == none) return;
    for (const NAxis axis : NAxes) {
        const int index = Along(dragged_, axis);
        if (index >= 0) grid_.MoveSeparator(axis, index, Along(position - grip_, axis));
    }
    UpdateLayout();
}

void NSplitter::EndDrag() {
    dragged_ = none;
    Invalidate();
}

NStdCursor NSplitter::GetCursor(NPoint position) const {
    const auto [column, row] = dragged_ == none ? FindSeparators(position) : dragged_;
    if (column >= 0 && row >= 0) return NStdCursor::Size;
    if (column >= 0) return NStdCursor::ArrowLeftRight;
    return row >= 0 ? NStdCursor::ArrowUpDown : NPanel::GetCursor(position);
}

void NSplitter::PaintContent(NDrawer& drawer) {
    const int state = drawer.GetState() & ~(NControlState::Hovered | NControlState::Pressed);
    for (const NAxis axis : NAxes) {
        for (int i = 0; i < grid_.GetSeparatorCount(axis); ++i) {
            const int hovered = Along(hovered_, axis) == i ? NControlState::Hovered : 0;
            const int pressed = Along(dragged_, axis) == i ? NControlState::Pressed : 0;
            drawer.SetState(state | hovered | pressed);
            GetStyle().PaintSplitter(drawer, grid_.GetSeparator(axis, i), axis);
        }
    }
}

/** The children fill the cells row by row. */
void NSplitter::LoadFromXML(const NXMLItem& item) {
    NPanel::LoadFromXML(item);
    if (bool isSet; NLoadAttribute(item, "background", isSet))
        SetControlType(isSet ? NControlType::Control : NControlType::NoBackground);
    int columnCount = 1;
    int rowCount = 1;
    NLoadAttribute(item, "columns", columnCount);
    NLoadAttribute(item, "rows", rowCount);
    columnCount = std::clamp(columnCount, 0, maximalCount);
    rowCount = std::clamp(rowCount, 0, maximalCount);
    SetGridSize(columnCount, rowCount);
    int index = 0;
    for (NControl* child : GetChildren()) {
        if (index >= columnCount * rowCount) return;
        SetCell({index % columnCount, index / columnCount}, child);
        ++index;
    }
}

static NString GetAttributeName(NAxis axis, std::size_t index) {
    return NString::Borrow(axis == NAxis::X ? "columns" : "row") + NString::FromUnsigned(index);
}

bool NSplitter::SaveState(NXMLItem& item) {
    NPanel::SaveState(item);
    for (const NAxis axis : NAxes) {
        const std::vector<double> sizes = grid_.GetSizes(axis);
        for (std::size_t i = 0; i < sizes.size(); ++i) item.SetAttribute(GetAttributeName(axis, i), sizes[i]);
    }
    return true;
}

void NSplitter::LoadState(const NXMLItem& item) {
    NPanel::LoadState(item);
    for (const NAxis axis : NAxes) {
        std::vector<double> sizes = grid_.GetSizes(axis);
        for (std::size_t i = 0; i < sizes.size(); ++i)
            sizes[i] = item.GetAttribute(GetAttributeName(axis, i)).ParseDouble().value_or(sizes[i]);
        grid_.SetSizes(axis, sizes);
    }
    UpdateLayout();
}

NControlDescription NSplitter::GetDescription() const {
    static constexpr NControlDescription::Item items[] = {
        {"<control>Drag a separator</control> to resize a row or column."},
        {"<control>Drag a crossing of two separators</control> to resize all affected rows and columns."},
    };
    return {"Splitter", "Splitter is typically used to subdivide an area between multiple editors. ", items};
}
