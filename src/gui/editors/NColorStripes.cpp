#include "gui/editors/NColorStripes.h"

#include "gui/draw/NDrawer.h"

void NColorStripes::Paint(const NContentData& content, NDrawer& drawer, const NRect& rectangle) const {
    const NSize size = GetNaturalSize(content, drawer);
    const int width = size.width / static_cast<int>(colors_.size());
    NPoint corner = rectangle.TopLeft();
    for (const NColor color : colors_) {
        drawer.FillRectangle(NRect::Of(corner, {width, size.height}), color);
        corner.x += width;
    }
}

NSize NColorStripes::GetNaturalSize(const NContentData&, NDrawer& drawer) const {
    const int count = static_cast<int>(colors_.size());
    return {count * drawer.ScaleX(24 * widthFactor_), drawer.ScaleY(24)};
}
