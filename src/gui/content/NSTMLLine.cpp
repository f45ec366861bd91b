#include "gui/content/NSTMLLine.h"

#include "gui/draw/NDrawer.h"

NSTMLLine::NSTMLLine(const NSTMLAttributes& attributes)
    : NSTMLObject(attributes, {NSTMLSize::Unit::Percent, 100}) {
    attributes.ReadLength("size", thickness_);
    attributes.Read("color", color_);
    attributes.Read("alpha", alpha_);
    attributes.ReadLength("hspace", margin_.width);
    attributes.ReadLength("vspace", margin_.height);
}

NSize NSTMLLine::GetNaturalSize(const NSTMLContext&) const {
    return NSize{1, thickness_} + margin_ + margin_;
}

void NSTMLLine::Draw(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const {
    const NColor color = context.drawer.GetStdColor(color_).Faded(alpha_);
    const int top = rectangle.top + (rectangle.Height() - thickness_) / 2;
    const NRect line = {rectangle.left + margin_.width, top, rectangle.right - margin_.width,
                        top + thickness_ - 1};
    context.drawer.FillRectangle(line, isInverted ? color.Inverted() : color);
}
