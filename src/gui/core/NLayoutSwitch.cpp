#include "gui/core/NLayoutSwitch.h"

#include "gui/core/NControl.h"

void NLayoutSwitch::Measure(NLayoutNeeds& needs, Sizes sizes) {
    int height = 0;
    for (const NControl* control : GetControls()) {
        height = std::max(height, control->GetLayoutExtent(NAxis::Y, sizes));
    }
    int width = 0;
    for (NControl* control : GetControls()) {
        width = std::max(width, control->isPlastic ? control->ComputePlasticSizeFramed(NAxis::Y, height)
                                                   : control->GetLayoutExtent(NAxis::X, sizes));
    }
    needs.content = needs.content | NSize{width, height};
    needs.looseBefore = needs.looseAfter = {};
}

/** A control without a ratio leaves the room behind it. */
NRect NLayoutSwitch::Arrange(NRect area) {
    const auto shown = std::ranges::find_if(GetControls(), &NControl::IsVisible);
    if (shown == GetControls().end()) return area;
    NControl& control = **shown;
    NRect cell = area;
    for (const NAxis axis : NAxes) {
        if (Along(control.placement.ratio, axis) != 0) continue;
        const int end = Start(area, axis) + Along(control.GetSize(), axis) - 1;
        End(cell, axis) = std::min(end, End(area, axis));
        Start(area, axis) = std::min(end + GetGap(), End(area, axis));
    }
    control.PlaceInCell(cell);
    const NSize ratio = control.placement.ratio;
    return ratio.width > 0 && ratio.height > 0 ? NRect() : area;
}

NStretch NLayoutSwitch::GetLayoutFlags() const {
    NStretch stretch;
    for (const NControl* control : GetControls()) stretch = stretch | control->GetLayoutFlags();
    return stretch;
}
