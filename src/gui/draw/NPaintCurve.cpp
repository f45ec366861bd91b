#include "gui/draw/NPaintCurve.h"

#include "core/NRound.h"
#include "gui/draw/NDrawer.h"

static void FillTo(double baseline, NDrawer& drawer, int left, std::span<const double> heights,
                   NColor color) {
    const int base = static_cast<int>(NRound(baseline));
    for (int column = left; const double height : heights) {
        const int row = static_cast<int>(NRound(height));
        drawer.FillRectangle({column, std::min(row, base), column, std::max(row, base)}, color);
        ++column;
    }
}

void NPaintCurve(NDrawer& drawer, int left, std::span<const double> heights, std::optional<double> baseline,
                 NColor color) {
    constexpr int fillOpacity = 100;
    if (heights.empty()) return;
    if (baseline) FillTo(*baseline, drawer, left, heights, color.Faded(fillOpacity));
    drawer.MoveToF({static_cast<double>(left), heights.front()});
    for (double column = left; const double height : heights) drawer.LineToF({column++, height}, color);
}
