#include "gui/core/NLayout.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NControl.h"
#include "gui/core/NStyle.h"

NLayout::~NLayout() {
    while (!controls_.IsEmpty()) NLayout::RemoveControl(*controls_[0]);
}

void NLayout::AddControl(NControl& control) {
    AttachControl(control);
    control.placement.space = 0;
}

void NLayout::AttachControl(NControl& control) {
    if (defaultBorder.width >= 0) control.placement.border.width = defaultBorder.width;
    if (defaultBorder.height >= 0) control.placement.border.height = defaultBorder.height;
    control.placingLayout_ = this;
    control.isLayoutManaged_ = true;
    controls_.Add(&control);
}

void NLayout::RemoveControl(NControl& control) {
    if (control.placingLayout_ != this) throw NException("Index out of range.");
    control.placingLayout_ = nullptr;
    control.isLayoutManaged_ = false;
    controls_.Remove(&control);
}

void NLayout::LoadFromXML(const NXMLItem& item) {
    NLoadAttribute(item, "layoutspace", space);
    NLoadAttribute(item, "deflayoutborderx", defaultBorder.width);
    NLoadAttribute(item, "deflayoutbordery", defaultBorder.height);
}

int NLayout::GetGap() const {
    if (controls_.IsEmpty()) return 0;
    const NStyle& style = controls_[0]->GetStyle();
    return style.GetMetric(styleSpace) + style.Scale(space);
}
