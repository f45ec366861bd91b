#include "gui/editors/NColorButton.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

NColorButton::NColorButton(NControl& parent, NString name, NColor* color)
    : NButton(parent, std::move(name)), color_(color ? *color : own_) {}

void NColorButton::SetColor(NColor color) {
    if (color == color_) return;
    color_ = color;
    Invalidate();
}

NSize NColorButton::GetContentSize() { return GetStyle().Scale(NSize{32, 16}); }

void NColorButton::PaintContent(NDrawer& drawer) {
    const auto [borderX, borderY] = drawer.Scale(NSize{4, 4});
    const NRect place = NRect::Of(GetSize()).ShrunkBy(borderX, borderY);
    const NColor outline = drawer.GetStdColor(NStdColor::Shape);
    drawer.Rectangle(place, outline);
    drawer.FillRectangle(place.ShrunkBy(drawer.Scale(1), drawer.Scale(1)), color_.WithAlpha(outline.alpha));
}

void NColorButton::LoadFromXML(const NXMLItem& item) {
    NButton::LoadFromXML(item);
    if (NColor color; NLoadAttribute(item, "color", color)) SetColor(color);
}

bool NColorButton::SaveState(NXMLItem& item) {
    NButton::SaveState(item);
    item.SetAttribute("color", color_.ToString());
    return true;
}

void NColorButton::LoadState(const NXMLItem& item) {
    NButton::LoadState(item);
    if (NColor color; NLoadAttribute(item, "color", color)) SetColor(color);
}
