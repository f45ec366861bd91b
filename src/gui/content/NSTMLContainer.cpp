#include "gui/content/NSTMLContainer.h"

#include "gui/draw/NDrawer.h"

NSize NSTMLContainer::Measure(const NSTMLContext& context, NSize room) const {
    NSize size;
    for (const auto& [item, gapAbove] : parts_) {
        size.height = Sum(size.height, context.drawer.ScaleY(gapAbove));
        const NSize part = item->Measure(context, {room.width, Less(room.height, size.height)});
        size = {std::max(size.width, part.width), Sum(size.height, part.height)};
    }
    return size;
}

int NSTMLContainer::GetMinimalWidth(const NSTMLContext& context) const {
    int width = 0;
    for (const Part& part : parts_) width = std::max(width, part.item->GetMinimalWidth(context));
    return width;
}

void NSTMLContainer::Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const {
    const NRect clip = context.drawer.GetClipRect();
    NRect rest = rectangle;
    for (const auto& [item, gapAbove] : parts_) {
        rest.top += context.drawer.ScaleY(gapAbove);
        if (rest.top > clip.bottom) return;
        const int height = item->Measure(context, {rest.Width(), std::max(rest.Height(), 0)}).height;
        const NRect place = NRect::Of(rest.TopLeft(), {rest.Width(), height});
        if (place.bottom >= clip.top) item->Paint(context, place, isInverted);
        rest.top += height;
    }
}

bool NSTMLContainer::CanWrap() const {
    return std::ranges::any_of(parts_, [](const Part& part) { return part.item->CanWrap(); });
}
