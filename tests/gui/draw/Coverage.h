#pragma once

#include <functional>
#include <string>

#include "gui/draw/NDrawer.h"

/** How much of each pixel is drawn: "." for nothing, "#" for 255. `draw` gets an opaque colour to copy. */
inline std::string GetCoverage(NSize size, const std::function<void(NDrawer&, NColor, NColorOp)>& draw) {
    NBitmap bitmap(size);
    NDrawer drawer(bitmap);
    draw(drawer, NColor::FromRGB(1, 2, 3), NColorOp::Copy);
    std::string map;
    for (int y = 0; y < size.height; ++y) {
        for (int x = 0; x < size.width; ++x) {
            const int covered = bitmap.GetRow(y)[x].alpha;
            map += covered == 0 ? "." : covered == 255 ? "#" : std::to_string(covered);
            map += x + 1 < size.width ? ' ' : '\n';
        }
    }
    return map;
}

inline std::string GetMapRow(const std::string& map, int y) {
    std::size_t start = 0;
    for (; y > 0; --y) start = map.find('\n', start) + 1;
    return map.substr(start, map.find('\n', start) - start);
}
