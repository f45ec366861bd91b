#include "gui/draw/NBitmapLayout.h"

#include <array>

/** Cuts a rectangle into three columns and three rows. */
static std::array<NRect, 9> Cut(const NRect& whole, NSize border) {
    const std::array<int, 4> x = {whole.left, whole.left + border.width, whole.right - border.width + 1,
                                  whole.right + 1};
    const std::array<int, 4> y = {whole.top, whole.top + border.height, whole.bottom - border.height + 1,
                                  whole.bottom + 1};
    std::array<NRect, 9> pieces;
    for (int i = 0; i < 9; ++i) pieces[i] = {x[i % 3], y[i / 3], x[i % 3 + 1] - 1, y[i / 3 + 1] - 1};
    return pieces;
}

void NDrawBitmapLayout(NDrawer& drawer, const NRect& destination, const NBitmap& bitmap, const NRect& part,
                       const NBitmapLayout& layout, std::uint8_t alpha, NColorOp mode) {
    if (destination.Size() == part.Size())
        return drawer.BitBlt(destination, bitmap, part.TopLeft(), alpha, mode);

    using enum NBitmapFill;
    constexpr NBitmapFill corner = Pattern;  // it fits, so that it is drawn as it is
    const NBitmapFill fills[3][3] = {{corner, layout.horizontalEdges, corner},
                                     {layout.verticalEdges, layout.center, layout.verticalEdges},
                                     {corner, layout.horizontalEdges, corner}};
    const std::array<NRect, 9> places = Cut(destination, layout.border);
    const std::array<NRect, 9> sources = Cut(part, layout.border);
    for (int i = 0; i < 9; ++i) {
        const NBitmapFill fill = fills[i / 3][i % 3];
        if (places[i].IsEmpty()) continue;
        if (fill == None) throw NException("Invalid bitmap layout flags specified for processing.");
        drawer.StretchBlt(places[i], bitmap, sources[i], alpha, mode, fill);
    }
}
