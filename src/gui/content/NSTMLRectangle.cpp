#include "gui/content/NSTMLRectangle.h"

#include "gui/draw/NDrawer.h"

NSTMLRectangle::NSTMLRectangle(const NSTMLAttributes& attributes) : NSTMLObject(attributes) {
    attributes.Read("color", fill_);
    attributes.Read("bordercolor", border_);
}

void NSTMLRectangle::Draw(const NSTMLContext& context, const NRect& rectangle, bool) const {
    const int border = border_.alpha > 0 ? context.drawer.Scale(1) : 0;
    if (border > 0) context.drawer.Rectangle(rectangle, border_);
    context.drawer.FillRectangle(rectangle.ShrunkBy(border, border), fill_);
}
