#include "gui/core/NPanel.h"

#include "gui/core/NSpacer.h"

NPanel::NPanel(NControl& parent, NString name, bool isFramed) : NControl(parent, std::move(name)) {
    isTabStop = false;
    isMouseTransparent = true;
    SetControlType(isFramed ? NControlType::Panel : NControlType::Empty);
    ClearSize();
}

NSpacer::NSpacer(NControl& parent, NString name, NSize size) : NControl(parent, std::move(name)) {
    SetControlType(NControlType::Empty);
    placement.ratio = {0, 0};
    minimalClientSize = size;
}
