#pragma once

#include "gui/draw/NDrawer.h"

/** How an image with a border grows: corners keep their size, edges and centre fill what is between them. */
struct NBitmapLayout {
    NSize border;
    NBitmapFill center = NBitmapFill::Stretch;
    NBitmapFill horizontalEdges = NBitmapFill::Stretch;
    NBitmapFill verticalEdges = NBitmapFill::Stretch;
};

void NDrawBitmapLayout(NDrawer& drawer, const NRect& destination, const NBitmap& bitmap, const NRect& part,
                       const NBitmapLayout& layout, std::uint8_t alpha = 255,
                       NColorOp mode = NColorOp::Alphablend);
