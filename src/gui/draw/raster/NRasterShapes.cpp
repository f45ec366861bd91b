#include "gui/draw/raster/NRasterShapes.h"

#include <cmath>
#include <cstdlib>

namespace {

constexpr int maximalRadius = 46340;  // its square is an int

int LimitRadius(const NRect& rectangle, int radius) {
    return std::clamp(std::min(rectangle.right - rectangle.left, rectangle.bottom - rectangle.top) / 2, 0,
                      std::clamp(radius, 0, maximalRadius));
}

NRect GetSquare(NPoint center, int radius) {
    return {center.x - radius, center.y - radius, center.x + radius, center.y + radius};
}

/** The part of a pixel that lies above the edge of a circle there. */
struct Edge {
    int pixel = 0;
    int weight = 0;

    Edge(int radius, int x) {
        const float height = std::sqrt(static_cast<float>(std::max(radius * radius - x * x, 0)));
        pixel = static_cast<int>(height);
        weight = static_cast<int>(255.0f - (static_cast<float>(pixel + 1) - height) * 255.0f);
    }
};

/** Draws a quarter of a ring inwards from each corner, without the pixels beside and above the centres. */
void DrawArcs(const NRasterCanvas& canvas, const NRect& centers, int radius, int width) {
    const auto plotEachCorner = [&](int x, int y, int weight) {
        canvas.Plot(centers.right + x, centers.bottom + y, weight);
        canvas.Plot(centers.right + x, centers.top - y, weight);
        canvas.Plot(centers.left - x, centers.bottom + y, weight);
        canvas.Plot(centers.left - x, centers.top - y, weight);
    };
    for (int x = 1; x <= radius; ++x) {
        const Edge outer(radius, x);
        const Edge inner(std::max(radius - width + 1, 0), x);
        for (int y = outer.pixel + 1; y >= std::max(inner.pixel, x); --y) {
            int weight = 255;
            if (y == outer.pixel + 1) weight = outer.weight;
            if (y == inner.pixel) weight = 255 - inner.weight;
            plotEachCorner(x, y, weight);
            if (y != x) plotEachCorner(y, x, weight);
        }
        if (outer.pixel <= x) return;  // on the diagonal, behind which all is a mirror image
    }
}

int GetRimWeight(int x, int y, int radius) {
    const float distance = std::sqrt(static_cast<float>(x * x) + static_cast<float>(y * y));
    return static_cast<int>(std::clamp(static_cast<float>(radius) - distance + 1.0f, 0.0f, 1.0f) * 255.0f);
}

/** Fills between and around four centres. `rounding` is added to half the width of a row before it is cut. */
void FillAround(const NRasterCanvas& canvas, const NRect& centers, int radius, float rounding) {
    const NRect& clip = canvas.GetClip();
    canvas.Fill({centers.left - radius, centers.top, centers.right + radius, centers.bottom - 1});
    for (int row = -radius; row <= radius; ++row) {
        const int y = (row < 0 ? centers.top : centers.bottom) + row;
        if (y < clip.top || clip.bottom < y) continue;

        const float nearEdge = static_cast<float>(std::abs(row)) - 0.5f;
        const float halfWidth = std::sqrt(static_cast<float>(radius * radius) - nearEdge * nearEdge);
        const int last = static_cast<int>(halfWidth + rounding);
        const int firstOfRim = std::abs(row) == radius ? 1 : last;
        canvas.FillRow(centers.left - firstOfRim + 1, centers.right + firstOfRim - 1, y);
        for (int x = firstOfRim; x <= last; ++x) {
            const int weight = GetRimWeight(x, row, radius);
            canvas.Plot(centers.left - x, y, weight);
            canvas.Plot(centers.right + x, y, weight);
        }
    }
}

}  // namespace

void NDrawRectangle(const NRasterCanvas& canvas, const NRect& rectangle, int width) {
    const auto [left, right] = std::minmax({rectangle.left, rectangle.right});
    canvas.FillRow(left, right, rectangle.top);
    canvas.FillRow(left, right, rectangle.bottom);
    canvas.FillColumn(left, rectangle.top + 1, rectangle.bottom - 1);
    canvas.FillColumn(right, rectangle.top + 1, rectangle.bottom - 1);
    const NRect inside = rectangle.ShrunkBy(1, 1);
    if (width > 1 && !inside.IsEmpty()) NDrawRectangle(canvas, inside, width - 1);
}

void NDrawRoundRectangle(const NRasterCanvas& canvas, const NRect& rectangle, int radius, int width) {
    if ((rectangle & canvas.GetClip()).IsEmpty()) return;
    const int limited = LimitRadius(rectangle, radius);
    if (limited == 0) return NDrawRectangle(canvas, rectangle, width);
    const NRect centers = rectangle.ShrunkBy(limited, limited);
    canvas.Fill({centers.left, rectangle.top, centers.right, rectangle.top + width - 1});
    canvas.Fill({centers.left, rectangle.bottom - width + 1, centers.right, rectangle.bottom});
    canvas.Fill({rectangle.left, centers.top, rectangle.left + width - 1, centers.bottom});
    canvas.Fill({rectangle.right - width + 1, centers.top, rectangle.right, centers.bottom});
    DrawArcs(canvas, centers, limited, width);
}

void NFillRoundRectangle(const NRasterCanvas& canvas, const NRect& rectangle, int radius) {
    if ((rectangle & canvas.GetClip()).IsEmpty()) return;
    const int limited = LimitRadius(rectangle, radius);
    if (limited == 0) return canvas.Fill(rectangle);
    FillAround(canvas, rectangle.ShrunkBy(limited, limited), limited, 0.99f);
}

void NDrawCircle(const NRasterCanvas& canvas, NPoint center, int radius, int width) {
    if (0 <= radius && radius <= maximalRadius)
        NDrawRoundRectangle(canvas, GetSquare(center, radius), radius, width);
}

void NFillCircle(const NRasterCanvas& canvas, NPoint center, int radius) {
    if (1 <= radius && radius <= maximalRadius)
        FillAround(canvas, {center.x, center.y, center.x, center.y}, radius, 0.5f);
}
