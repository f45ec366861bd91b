#include "gui/draw/raster/NRasterLines.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

namespace {

/**
 * Calls `plot` with each pixel of a line, and with its weight. Of what lies outside the clip rectangle, only
 * the columns are left out, or the rows of a steep line.
 */
template <class Plot> void WalkLine(NPoint from, NPoint to, int width, const NRect& clip, Plot plot) {
    if (from.x > to.x) std::swap(from, to);
    const std::int64_t columns = to.x - from.x;
    const std::int64_t rows = std::abs(to.y - from.y);
    const int down = to.y < from.y ? -1 : 1;
    const bool isSteep = columns <= rows;
    const std::int64_t length = isSteep ? rows : columns;  // in steps of one pixel
    const std::int64_t drift = isSteep ? columns : rows;   // that many pixels aside in all
    const bool isMirrored = down < 0 && !isSteep;
    const int widthBefore = (isMirrored ? width : width - 1) / 2;  // the odd pixel is the right or lower one

    std::int64_t step = clip.left - from.x;
    std::int64_t last = clip.right - from.x;
    if (isSteep) {
        step = down > 0 ? clip.top - from.y : from.y - clip.bottom;
        last = down > 0 ? clip.bottom - from.y : from.y - clip.top;
    }
    step = std::max<std::int64_t>(step, 0);
    last = std::min(last, length);

    const std::int64_t half = std::max<std::int64_t>(length, 1);  // a pixel has twice as many parts
    std::int64_t aside = (2 * drift * step + half) / (2 * half);
    std::int64_t offset = 2 * (drift * step - half * aside);  // from there to the line, in such parts
    for (; step <= last; ++step) {
        const auto plotAt = [&](std::int64_t place, int weight) {
            const int x = static_cast<int>(isSteep ? place : step);
            const int y = static_cast<int>(isSteep ? step : place);
            plot(from.x + x, from.y + down * y, weight);
        };
        const int share = static_cast<int>(128 * offset / half);
        const int weightBehind = share < 0 ? 255 + share : share;
        const std::int64_t first = (share < 0 ? aside - 1 : aside) - widthBefore;
        plotAt(first, 255 - weightBehind);
        for (int i = 1; i < width; ++i) plotAt(first + i, 255);
        if (weightBehind != 0) plotAt(first + width, weightBehind);

        offset += 2 * drift;
        if (offset < half) continue;
        offset -= 2 * half;
        ++aside;
    }
}

int RoundDown(double value) {
    const int whole = static_cast<int>(value);
    return value < whole ? whole - 1 : whole;
}

/** Shares the colour between the four pixels around a point. */
void PlotBetweenPixels(const NRasterCanvas& canvas, NPointF point) {
    const int x = RoundDown(point.x);
    const int y = RoundDown(point.y);
    const int right = static_cast<int>((point.x - x) * 255);
    const int below = static_cast<int>((point.y - y) * 255);
    const auto plot = [&](int column, int row, int weight) {
        if (weight != 0) canvas.Plot(column, row, weight);
    };
    plot(x + 1, y + 1, below * (right + 1) >> 8);
    plot(x + 1, y, (255 - below) * (right + 1) >> 8);
    plot(x, y + 1, (256 - right) * below >> 8);
    plot(x, y, (256 - right) * (255 - below) >> 8);
}

/** Narrows a range of distances to those at which a coordinate lies between two others. */
void LimitDistances(double& first, double& last, double start, double step, double low, double high) {
    if (step == 0) {
        if (start < low || high < start) last = -1;
        return;
    }
    const auto [enters, leaves] = std::minmax({(low - start) / step, (high - start) / step});
    first = std::max(first, enters);
    last = std::min(last, leaves);
}

}  // namespace

void NDrawLine(const NRasterCanvas& canvas, NPoint from, NPoint to, int width) {
    WalkLine(from, to, width, canvas.GetClip(), [&](int x, int y, int weight) { canvas.Plot(x, y, weight); });
}

void NDrawLineTwoColors(const NRasterCanvas& even, const NRasterCanvas& odd, NPoint from, NPoint to,
                        int width) {
    WalkLine(from, to, width, even.GetClip(),
             [&](int x, int y, int) { (((x / width + y / width) & 1) ? odd : even).Plot(x, y, 255); });
}

/** Brings what is infinite, or nearly so, as near as distances can be calculated. */
static NPointF Limit(NPointF point) {
    constexpr double farthest = 1e9;
    return {std::clamp(point.x, -farthest, farthest), std::clamp(point.y, -farthest, farthest)};
}

void NDrawLine(const NRasterCanvas& canvas, NPointF from, NPointF to, int width) {
    if (canvas.GetClip().IsEmpty()) return;
    from = Limit(from);
    to = Limit(to);
    const double length = std::hypot(to.x - from.x, to.y - from.y);
    if (std::isnan(length)) return;
    const double perPixel = length > 0 ? 1 / length : 0;
    const bool isUpright = std::abs(to.x - from.x) * perPixel < 0.001;
    if (isUpright ? from.y > to.y : from.x > to.x) std::swap(from, to);
    const NPointF step = {(to.x - from.x) * perPixel, (to.y - from.y) * perPixel};

    const NRect& clip = canvas.GetClip();
    double first = 0;
    double last = length;
    LimitDistances(first, last, from.x, step.x, clip.left - width, clip.right + width);
    LimitDistances(first, last, from.y, step.y, clip.top - width, clip.bottom + width);
    first = std::ceil(first);
    if (first > last) return;

    const int points = static_cast<int>(last - first) + 1;
    const NPointF across = isUpright ? NPointF{1, 0} : NPointF{-step.y, step.x};
    for (int side = -(width - 1) / 2; side <= width / 2; ++side) {
        const NPointF start = {from.x + across.x * side, from.y + across.y * side};
        for (int i = 0; i < points; ++i)
            PlotBetweenPixels(canvas, {start.x + step.x * (first + i), start.y + step.y * (first + i)});
    }
}
