#include "gui/controls/NStaticAxis.h"

#include "gui/draw/NDrawer.h"

NStaticAxis::NStaticAxis(NControl& parent, NString name, const NAxisRenderer* renderer)
    : NControl(parent, std::move(name)), renderer_(renderer) {
    isTabStop = false;
    isMouseTransparent = true;
    minimalClientSize = {12, 12};
    SetControlType(NControlType::Static);
    SetStdFont(NStdFont::Small);
    ClearSize();
}

NRect NStaticAxis::CutStrip(NRect& rectangle, NAxis across, int extent) const {
    NRect strip = rectangle;
    if (isMirrored) {
        End(strip, across) = Start(strip, across) + extent - 1;
        Start(rectangle, across) += extent;
    } else {
        Start(strip, across) = End(strip, across) - extent + 1;
        End(rectangle, across) -= extent;
    }
    return strip;
}

/** Has room for the largest label; the border on its other side may lie outside. */
NSize NStaticAxis::GetContentSize() {
    NSize size;
    if (!renderer_) return size;
    NDrawer drawer = GetMeasuringDrawer();
    for (const NAxisRenderer::Mark& mark : renderer_->marks)
        size = size | mark.label->CalcSizeWithBorders(drawer);
    return size - NSize{drawer.GetStyleMetric(NStdMetric::ContentBorderX), 0};
}

void NStaticAxis::PaintContent(NDrawer& drawer) {
    if (!renderer_) return;
    const NRect& area = GetClientRectangle();
    const NAxis axis = area.Width() > area.Height() ? NAxis::X : NAxis::Y;
    const NAxis across = Across(axis);
    for (auto& [content, pixel, rectangle] :
         renderer_->Render(drawer, area, axis, drawer.Scale(gap)).labels) {
        if (showsTicks) {
            NRect tick = CutStrip(rectangle, across, drawer.Scale(tickLength));
            Start(tick, axis) = static_cast<int>(pixel);
            End(tick, axis) = Start(tick, axis) + drawer.Scale(1) - 1;
            drawer.FillRectangle(tick, drawer.GetStdColor(NStdColor::Shape));
        }
        const int extent = Along(content->CalcSizeWithBorders(drawer), across);
        content->Draw(drawer, CutStrip(rectangle, across, extent));
    }
}
