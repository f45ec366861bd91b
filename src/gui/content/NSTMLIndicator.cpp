#include "gui/content/NSTMLIndicator.h"

#include <cmath>

#include "gui/draw/NDrawer.h"

NSTMLIndicator::NSTMLIndicator(const NSTMLAttributes& attributes) : NSTMLObject(attributes) {
    attributes.Read("color", fill_);
    attributes.Read("bordercolor", border_);
    attributes.Read("value", value_);
    attributes.Read("min", lowest_);
    attributes.Read("max", highest_);
    attributes.Read("middle", middle_);
}

int NSTMLIndicator::GetColumn(const NRect& rectangle, double value) const {
    const double share = (std::clamp(value, lowest_, highest_) - lowest_) / (highest_ - lowest_);
    return rectangle.left + static_cast<int>(share * (rectangle.right - rectangle.left));
}

void NSTMLIndicator::Draw(const NSTMLContext& context, const NRect& rectangle, bool) const {
    const bool hasRange = lowest_ < highest_ && std::isfinite(highest_ - lowest_);
    if (!hasRange) return;
    const int middle = GetColumn(rectangle, middle_);
    const int value = GetColumn(rectangle, value_);
    constexpr int shade = 16;
    context.drawer.FillRectangleShaded(
        {std::min(middle, value), rectangle.top + 1, std::max(middle, value), rectangle.bottom - 1}, fill_,
        shade);

    if (border_.alpha == 0) return;
    const int line = context.drawer.Scale(1);
    const NRect frame = rectangle.ShrunkBy(line, line);
    context.drawer.Rectangle(frame, border_);
    const NRect marker = {middle - line, frame.top + line, middle + line, frame.bottom - line};
    context.drawer.FillRectangle(marker & rectangle, border_);
}
