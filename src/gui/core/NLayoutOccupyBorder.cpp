#include "gui/core/NLayoutOccupyBorder.h"

#include "gui/content/NLoadAttribute.h"

void NLayoutOccupyBorder::AddControl(NControl&) {
    throw NException("Service \"add control to occupy-space layout\" is not implemented.");
}

void NLayoutOccupyBorder::LoadFromXML(const NXMLItem& item) {
    NLayout::LoadFromXML(item);
    NLoadAttribute(item, "x1", before_.width);
    NLoadAttribute(item, "y1", before_.height);
    NLoadAttribute(item, "x2", after_.width);
    NLoadAttribute(item, "y2", after_.height);
}

void NLayoutOccupyBorder::Measure(NLayoutNeeds& needs, Sizes) {
    const NSize border = before_ + after_;
    needs.taken = needs.taken + border;
    needs.content = (needs.content - border) | NSize{0, border.height};
    needs.looseBefore = needs.looseAfter = {};
}

NRect NLayoutOccupyBorder::Arrange(NRect area) {
    for (const NAxis axis : NAxes) {
        Start(area, axis) += Along(before_, axis);
        End(area, axis) = std::max(End(area, axis) - Along(after_, axis), Start(area, axis));
    }
    return area;
}
