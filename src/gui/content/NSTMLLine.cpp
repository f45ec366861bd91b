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

NSize NSTMLLine::GetNaturalSize(const NSTMLContext& context) const {
    const NSize margin = context.drawer.Scale(margin_);
    return NSize{1, context.drawer.Scale(thickness_)} + margin + margin;
}

void NSTMLLine::Draw(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const {
    const NColor color = context.drawer.GetStdColor(color_).Faded(alpha_);
    const int thickness = context.drawer.Scale(thickness_);
    const int margin = context.drawer.ScaleX(margin_.width);
    const int top = rectangle.top + (rectangle.Height() - thickness) / 2;
    const NRect line = {rectangle.left + margin, top, rectangle.right - margin, top + thickness - 1};
    context.drawer.FillRectangle(line, isInverted ? color.Inverted() : color);
}
