#include "gui/core/NLayoutOccupyBorder.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NControl.h"
#include "gui/core/NStyle.h"

void NLayoutOccupyBorder::AddControl(NControl&) {
    throw NException("Service \"add control to occupy-space layout\" is not implemented.");
}

void NLayoutOccupyBorder::LoadFromXML(const NXMLItem& item) {
    NLayout::LoadFromXML(item);
    NLoadAttribute(item, "x1", edges_.before.width);
    NLoadAttribute(item, "y1", edges_.before.height);
    NLoadAttribute(item, "x2", edges_.after.width);
    NLoadAttribute(item, "y2", edges_.after.height);
}

NLayoutOccupyBorder::Edges NLayoutOccupyBorder::GetEdges() const {
    const NStyle& style = GetOwner()->GetStyle();
    return {style.Scale(edges_.before), style.Scale(edges_.after)};
}

void NLayoutOccupyBorder::Measure(NLayoutNeeds& needs, Sizes) {
    const auto [before, after] = GetEdges();
    const NSize border = before + after;
    needs.taken = needs.taken + border;
    needs.content = (needs.content - border) | NSize{0, border.height};
    needs.looseBefore = needs.looseAfter = {};
}

NRect NLayoutOccupyBorder::Arrange(NRect area) {
    const auto [before, after] = GetEdges();
    for (const NAxis axis : NAxes) {
        Start(area, axis) += Along(before, axis);
        End(area, axis) = std::max(End(area, axis) - Along(after, axis), Start(area, axis));
    }
    return area;
}
