/*
 * Paints the curve with its filled area, then the handles on top, and last the rectangle of a
 * selection in progress. All of it comes from a single layout, made from one copy of the envelope,
 * so the parts fit together even if the envelope changes meanwhile. Handles are left out when the
 * graph is disabled or in drawing mode, where they can't be dragged.
 */
#include "audiogui/NEnvelopeGraph.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NPaintCurve.h"

using ControlPoint = NEnvelope::ControlPoint;

void NEnvelopeGraph::Paint(NDrawer& drawer) {
    Layout layout = GetLayout();
    if (layout.envelope.points.empty()) return;
    const NRect clip = drawer.GetClipRect();
    const NRect area = GetEditor().GetArea();
    drawer.SetClipRect(clip & area);
    PaintCurve(drawer, layout);
    if (!isEnabled || layout.envelope.isInDrawingMode) return;

    const int overlap = drawer.Scale(10);  // of what stands at an edge
    // Shrinking by a negative amount grows the area. The curve has been painted by now and stays
    // inside, but handles may reach over the edge.
    drawer.SetClipRect(clip & area.ShrunkBy(-overlap, -overlap));
    PaintHandles(drawer, layout);
    if (!drag_ || drag_->GetTool() != Tool::Select) return;
    const NColor blue = drawer.GetStdColor(NStdColor::Blue);
    drawer.FillRectangle(drag_->GetRectangle(), blue.Faded(50));
    drawer.Rectangle(drag_->GetRectangle(), blue);
}

void NEnvelopeGraph::PaintCurve(NDrawer& drawer, Layout& layout) const {
    const NRect area = GetEditor().GetArea();
    std::vector<double> rows;
    // One row for each column, with the right edge included: an area from 0 to 299 gives 300 rows.
    for (int column = area.left; column <= area.right; ++column) rows.push_back(layout.GetRow(column));
    NPaintCurve(drawer, area.left, rows, layout.mapping.ToPixel({0, baseline}).y, GetColor(drawer));
}

/** Darker than any of its kind. */
static NColor GetGround(NColor color) {
    constexpr std::uint8_t darkness = 28;
    // Only the brightness is replaced, so the ground keeps the hue of its handle.
    NHSV hsv = color.ToHSV();
    hsv.value = darkness;
    return NColor::FromHSV(hsv);
}

void NEnvelopeGraph::PaintHandles(NDrawer& drawer, Layout& layout) const {
    const int count = static_cast<int>(layout.envelope.points.size());
    const NColor shade = GetColor(drawer);
    // Controllers come first and points last, each kind in a loop of its own, so that points lie
    // on top. NEnvelopeLayout::Find searches in the opposite order, and what is seen on top is
    // what the mouse takes.
    for (int index = 0; index < count; ++index) PaintController(drawer, layout, index);
    for (int index = 0; index < count; ++index) {
        const std::optional<NPoint> center = layout.FindCircle(index);
        if (!center) continue;
        drawer.FillCircle(*center, drawer.Scale(4), shade);
        drawer.FillCircle(*center, drawer.Scale(3), GetGround(shade));
    }
    for (int index = 0; index < count; ++index) PaintPoint(drawer, layout, index);
}

void NEnvelopeGraph::PaintController(NDrawer& drawer, const Layout& layout, int index) const {
    const std::optional<NEnvelopeLayout::Controller> controller = layout.FindController(index);
    if (!controller) return;
    const auto& [point, left, right] = *controller;
    const int row = point.y, half = drawer.Scale(3), width = drawer.Scale(1);
    const NColor shade = GetColor(drawer).Faded(150);
    // The bar leaves out the columns of both ends, so no pixel gets the faded shade twice. With
    // ends at 10 and 30 and a width of 1, it goes from 11 to 29.
    drawer.FillRectangle({left + width, row, right - 1, row + width - 1}, shade);
    for (const int column : {left, right})
        drawer.FillRectangle({column, row - half, column + width - 1, row + half}, shade);
}

void NEnvelopeGraph::PaintPoint(NDrawer& drawer, const Layout& layout, int index) const {
    const std::optional<NPoint> center = layout.FindPoint(index);
    if (!center) return;
    const ControlPoint& point = layout.envelope.points[index];
    NColor shade = GetColor(drawer);
    if (point.Has(ControlPoint::IsLocked)) shade = drawer.GetStdColor(NStdColor::Red);
    // Comes after the test for a lock, so a point that is both locked and selected is green.
    if (point.Has(ControlPoint::IsSelected)) shade = drawer.GetStdColor(NStdColor::Green);
    drawer.FillCircle(*center, drawer.Scale(5), GetGround(shade));
    drawer.FillCircle(*center, drawer.Scale(4), shade);
}
