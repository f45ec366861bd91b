#include "audiogui/NLoudnessDistributionGraph.h"

#include "core/NFormat.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

void NLoudnessDistributionGraph::Paint(NDrawer& drawer) {
    drawer.SetClipRect(drawer.GetClipRect() & GetEditor().GetArea());
    const NGraphMapping mapping = GetMapping();
    const auto getPoint = [&](int index) {
        return mapping.ToPixel({curve.heights[index], double(NLoudnessDistribution::lowestLevel + index)});
    };
    drawer.MoveToF(getPoint(0));
    for (int index = 1; index < NLoudnessDistribution::levelCount; ++index)
        drawer.LineToF(getPoint(index), GetColor(drawer));
    if (showsRange && curve.range) PaintRange(drawer);
}

void NLoudnessDistributionGraph::PaintRange(NDrawer& drawer) const {
    const auto [low, high] = *curve.range;
    NRect band = GetEditor().GetArea();
    band.top = GetMapping().ToNearestPixel({0, high}).y;
    band.bottom = GetMapping().ToNearestPixel({0, low}).y;
    const NColor full = GetColor(drawer);
    drawer.FillRectangle(band, full.Faded(64));
    drawer.AlignedTextOut(drawer.GetStdFont(), band,
                          NFormatText("{0.1}dB ({1.1}dB .. {2.1}dB)", high - low, low, high),
                          NTextAlignment::Right | NTextAlignment::Bottom, full);
}
