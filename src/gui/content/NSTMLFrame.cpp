#include "gui/content/NSTMLFrame.h"

#include "gui/draw/NDrawer.h"

void NSTMLFrame::ReadBorder(const NSTMLAttributes& attributes) {
    attributes.ReadLength("padding", padding);
    attributes.ReadLength("border", border);
    attributes.ReadHex("borderalpha", borderAlpha);
}

void NSTMLFrame::ReadFill(const NSTMLAttributes& attributes) {
    attributes.Read("invert", isInverted);
    attributes.ReadHex("fillalpha", fillAlpha);
    attributes.Read("fill", fill);
}

int NSTMLFrame::GetInset(const NDrawer& drawer) const {
    return drawer.Scale(padding) + border * drawer.Scale(1);
}

bool NSTMLFrame::Paint(const NSTMLContext& context, NRect rectangle, bool isOutsideInverted) const {
    NDrawer& drawer = context.drawer;
    const NColor ownColor = drawer.GetStdColor(NStdColor::Text);
    const NColor textColor = isOutsideInverted ? ownColor.Inverted() : ownColor;
    for (int line = 0; line < border && !isInverted && !rectangle.IsEmpty(); ++line) {
        drawer.Rectangle(rectangle, textColor.Faded(borderAlpha));
        rectangle = rectangle.ShrunkBy(drawer.Scale(1), drawer.Scale(1));
    }
    const NColor ground = GetFill(textColor, isOutsideInverted);
    constexpr int shade = 16;
    if (ground.alpha > 0) drawer.FillRectangleShaded(rectangle, ground, shade);
    return isOutsideInverted != isInverted;
}

NColor NSTMLFrame::GetFill(NColor textColor, bool isOutsideInverted) const {
    if (isInverted) return textColor;
    if (fillAlpha > 0) return textColor.Faded(fillAlpha);
    return isOutsideInverted ? NInvertBrightness(fill) : fill;
}
