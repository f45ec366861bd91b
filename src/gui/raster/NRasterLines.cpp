#include "gui/raster/NRasterLines.h"

#include <cmath>
#include <cstdlib>
#include <utility>

namespace {

/** Calls `plot` with each pixel in the columns or rows that the line leads through, and with its weight. */
template <class Plot> void WalkLine(NPoint from, NPoint to, const NRect& clip, Plot plot) {
    if (from.x > to.x) std::swap(from, to);
    const NPoint way = to - from;
    const bool isSteep = way.x <= std::abs(way.y);
    const int direction = way.y < 0 ? -1 : 1;
    const std::int64_t length = std::max(isSteep ? std::abs(way.y) : way.x, 1);
    const std::int64_t slope = isSteep ? way.x : std::abs(way.y);  // steps aside in `length` steps

    std::int64_t step = clip.left - from.x;
    std::int64_t last = clip.right - from.x;
    if (isSteep) {
        step = direction > 0 ? clip.top - from.y : from.y - clip.bottom;
        last = direction > 0 ? clip.bottom - from.y : from.y - clip.top;
    }
    step = std::max<std::int64_t>(step, 0);
    last = std::min(last, isSteep && way.y == 0 ? 0 : length);

    std::int64_t aside = (2 * slope * step + length) / (2 * length);
    std::int64_t offset = 2 * (slope * step - aside * length);  // from the nearest pixel, out of 2 * length
    for (; step <= last; ++step) {
        const auto plotAt = [&](std::int64_t place, int weight) {
            const int along = static_cast<int>(step);
            const int across = static_cast<int>(place);
            if (isSteep) return plot(from.x + across, from.y + direction * along, weight);
            plot(from.x + along, from.y + direction * across, weight);
        };
        const int share = static_cast<int>(128 * offset / length);
        plotAt(aside, 255 - std::abs(share));
        if (share != 0) plotAt(aside + (share > 0 ? 1 : -1), std::abs(share));

        offset += 2 * slope;
        if (offset < length) continue;
        offset -= 2 * length;
        ++aside;
    }
}

/** Shares the colour between the four pixels around a point. No coordinate is below -1. */
void PlotBetweenPixels(const NRasterCanvas& canvas, NPointF point) {
    const int x = static_cast<int>(point.x + 1) - 1;
    const int y = static_cast<int>(point.y + 1) - 1;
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

void NDrawLine(const NRasterCanvas& canvas, NPoint from, NPoint to) {
    WalkLine(from, to, canvas.GetClip(), [&](int x, int y, int weight) { canvas.Plot(x, y, weight); });
}

void NDrawLineTwoColors(const NRasterCanvas& even, const NRasterCanvas& odd, NPoint from, NPoint to) {
    WalkLine(from, to, even.GetClip(),
             [&](int x, int y, int) { (((x + y) & 1) ? odd : even).Plot(x, y, 255); });
}

void NDrawLine(const NRasterCanvas& canvas, NPointF from, NPointF to) {
    const double length = std::hypot(to.x - from.x, to.y - from.y);
    if (!std::isfinite(length)) return;
    const double perPixel = length > 0 ? 1 / length : 0;
    const bool isUpright = std::abs(to.x - from.x) * perPixel < 0.001;
    if (isUpright ? from.y > to.y : from.x > to.x) std::swap(from, to);
    const NPointF step = {(to.x - from.x) * perPixel, (to.y - from.y) * perPixel};

    const NRect& clip = canvas.GetClip();
    double first = 0;
    double last = length;
    LimitDistances(first, last, from.x, step.x, clip.left - 1, clip.right + 1);
    LimitDistances(first, last, from.y, step.y, clip.top - 1, clip.bottom + 1);
    first = std::ceil(first);
    if (first > last) return;

    const int points = static_cast<int>(last - first) + 1;
    for (int i = 0; i < points; ++i)
        PlotBetweenPixels(canvas, {from.x + step.x * (first + i), from.y + step.y * (first + i)});
}
