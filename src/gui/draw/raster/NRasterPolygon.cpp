#include "gui/draw/raster/NRasterPolygon.h"

#include <algorithm>
#include <vector>

namespace {

struct Side {
    NPoint top;
    NPoint bottom;
    int direction;  // down or up, in the order of the corners
    int x;          // in the current row

    void MoveTo(int y) {
        const std::int64_t width = bottom.x - top.x;
        x = top.x + static_cast<int>(width * (y - top.y) / (bottom.y - top.y));
    }
};

/** All sides but level ones, from the top. Of two that begin in one corner the later one comes first. */
std::vector<Side> GetSides(std::span<const NPoint> corners) {
    std::vector<Side> sides;
    for (std::size_t i = corners.size(); i-- > 0;) {
        const NPoint from = corners[i == 0 ? corners.size() - 1 : i - 1];
        const NPoint to = corners[i];
        if (from.y < to.y) sides.push_back({from, to, 1, from.x});
        if (from.y > to.y) sides.push_back({to, from, -1, to.x});
    }
    std::ranges::stable_sort(sides, [](const Side& a, const Side& b) {
        return a.top.y != b.top.y ? a.top.y < b.top.y : a.top.x < b.top.x;
    });
    return sides;
}

/** Which side ends the run that begins with side `first`. Corners may put two sides into one place. */
int FindEndOfRun(const std::vector<Side>& sides, int first) {
    const int last = static_cast<int>(sides.size()) - 1;
    const int direction = sides[first].direction;
    int end = first + 1;
    while (end < last) {
        const bool isTurn = end + 1 < last && sides[end].x == sides[end + 1].x &&
                            sides[end].direction != sides[end + 1].direction;
        if (!isTurn && sides[end].direction != direction) break;
        end += isTurn ? 2 : 1;
    }
    if (end <= last && sides[end].x != sides[end - 1].x)
        while (end + 1 < last && sides[end + 1].direction != direction) ++end;
    return std::min(end, last);
}

void FillRow(const NRasterCanvas& canvas, const std::vector<Side>& sides, int y) {
    const NRect& clip = canvas.GetClip();
    int next = clip.left;  // no pixel is drawn twice
    for (int first = 0; first < static_cast<int>(sides.size());) {
        const int end = FindEndOfRun(sides, first);
        const int left = std::max(next, sides[first].x);
        const int right = std::max(left, sides[end].x);
        next = left;
        if (left <= clip.right && sides[end].x >= clip.left) {
            canvas.FillRow(left, right, y);
            next = right + 1;
        }
        first = end + 1;
    }
}

}  // namespace

void NFillPolygon(const NRasterCanvas& canvas, std::span<const NPoint> corners) {
    const std::vector<Side> sides = GetSides(corners);
    if (sides.empty()) return;

    std::vector<Side> crossed;
    auto coming = sides.begin();
    // The row before the first visible one tells in which order sides come to one place.
    for (int y = std::max(sides.front().top.y, canvas.GetClip().top - 1); y <= canvas.GetClip().bottom; ++y) {
        for (; coming != sides.end() && coming->top.y <= y; ++coming) crossed.push_back(*coming);
        std::erase_if(crossed, [y](const Side& side) { return side.bottom.y < y; });
        if (crossed.empty() && coming == sides.end()) return;
        for (Side& side : crossed) side.MoveTo(y);
        std::ranges::stable_sort(crossed, {}, &Side::x);
        FillRow(canvas, crossed, y);
    }
}
