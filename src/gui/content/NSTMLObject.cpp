#include "gui/content/NSTMLObject.h"

#include "gui/draw/NDrawer.h"

NSTMLObject::NSTMLObject(const NSTMLAttributes& attributes, NSTMLSize usualWidth) : width_(usualWidth) {
    attributes.Read("width", width_);
    attributes.Read("height", height_);
    attributes.Read("align", column_);
    attributes.Read("valign", row_);
}

NSize NSTMLObject::Measure(const NSTMLContext& context, NSize) const {
    const NSize wanted = {width_.GetFixed(context.drawer, NAxis::X),
                          height_.GetFixed(context.drawer, NAxis::Y)};
    return GetNaturalSize(context) | wanted;
}

int NSTMLObject::GetMinimalWidth(const NSTMLContext& context) const { return GetNaturalSize(context).width; }

void NSTMLObject::Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const {
    const NSize wanted = {width_.GetIn(context.drawer, NAxis::X, rectangle.Width()),
                          height_.GetIn(context.drawer, NAxis::Y, rectangle.Height())};
    const NSize size = GetNaturalSize(context) | wanted;
    const auto place = [](int room, auto layout) {  // at the start, in the middle, at the end
        return std::max(room, 0) * static_cast<int>(layout) / 2;
    };
    const NPoint corner = {rectangle.left + place(rectangle.Width() - size.width, column_),
                           rectangle.top + place(rectangle.Height() - size.height, row_)};
    Draw(context, NRect::Of(corner, size) & rectangle, isInverted);
}
