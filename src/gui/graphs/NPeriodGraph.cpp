#include "gui/graphs/NPeriodGraph.h"

#include "gui/draw/NDrawer.h"
#include "gui/draw/NPaintCurve.h"
#include "gui/graphs/NGraphEditor.h"

void NPeriodGraph::SetPeriod(std::vector<float> samples) {
    samples_ = std::move(samples);
    GetEditor().Invalidate();
}

void NPeriodGraph::Paint(NDrawer& drawer) {
    const NRect area = GetEditor().GetArea();
    drawer.SetClipRect(drawer.GetClipRect() & area);
    PaintPeriod(drawer, area, GetMapping(), samples_, baseline, GetColor(drawer));
}

void NPeriodGraph::PaintPeriod(NDrawer& drawer, const NRect& area, std::span<const float> samples,
                               NColor color) {
    PaintPeriod(drawer, area, NGraphMapping({{0, -1}, {1, 1}}, area), samples, 0, color);
}

void NPeriodGraph::PaintPeriod(NDrawer& drawer, const NRect& area, const NGraphMapping& mapping,
                               std::span<const float> samples, double baseline, NColor color) {
    if (samples.empty() || area.IsEmpty()) return;
    const double last = static_cast<double>(samples.size()) - 1;
    std::vector<double> rows;
    for (int column = area.left; column <= area.right; ++column) {
        const double place = std::clamp(mapping.ToValue(NPoint{column, 0}).x, 0.0, 1.0);
        const float sample = samples[static_cast<std::size_t>(place * last)];
        rows.push_back(mapping.ToPixel({0, std::clamp(sample, -1.0f, 1.0f)}).y);
    }
    NPaintCurve(drawer, area.left, rows, mapping.ToPixel({0, baseline}).y, color);
}
