#include "audiogui/NEqualizerResponseGraph.h"

#include "core/NRound.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

/** Sound goes on with its own, while the curve is computed. */
void NEqualizerResponseGraph::CopyFilters() {
    const double sampleRate = [this] {
        const NScopedLock guard(source_.lock);
        const NEqualizer& equalizer = source_.object;
        shown_.bands = equalizer.bands;
        shown_.lowCut = equalizer.lowCut;
        shown_.highCut = equalizer.highCut;
        shown_.gainScale = equalizer.gainScale;
        shown_.autoListens = equalizer.autoListens;
        shown_.selectedBand = equalizer.selectedBand;
        shown_.listening = equalizer.listening;
        return equalizer.SampleRate();
    }();
    shown_.Update(sampleRate);
}

/** A pixel for each column. */
std::vector<NPointF> NEqualizerResponseGraph::GetCurve(int firstColumn, int lastColumn) const {
    const NGraphMapping mapping = GetMapping();
    std::vector<NPointF> curve;
    for (int column = firstColumn; column <= lastColumn; ++column) {
        const double exponent = mapping.ToValue(NPoint{column, 0}).x;
        const double gain = shown_.GetGainDb(std::pow(10, exponent));
        const double row = mapping.ToPixel({exponent, std::clamp(gain, -highestGain, highestGain)}).y;
        curve.push_back({static_cast<double>(column), row});
    }
    return curve;
}

void NEqualizerResponseGraph::Paint(NDrawer& drawer) {
    CopyFilters();
    const NRect clip = drawer.GetClipRect() & GetEditor().GetArea();
    drawer.SetClipRect(clip);
    // The neighbours of what is painted have a share in its smooth edges.
    const std::vector<NPointF> curve = GetCurve(clip.left - 2, clip.right + 2);
    const NColor lineColor = GetColor(drawer);
    const int baseRow = GetMapping().ToNearestPixel({0, baseGain}).y;

    drawer.MoveToF(curve.front());
    for (const NPointF& point : curve) {
        if (hasLine) drawer.LineToF(point, lineColor);
        const int column = static_cast<int>(point.x), row = static_cast<int>(NRound(point.y));
        const NRect filling = {column, std::min(baseRow, row), column, std::max(baseRow, row)};
        if (isFilled) drawer.FillRectangle(filling, lineColor.Faded(fillingAlpha));
    }
    if (!isThick) return;
    for (const NPoint offset : {NPoint{0, 1}, NPoint{-1, 1}, NPoint{1, 1}}) {
        drawer.MoveToF(curve.front() + offset);
        for (const NPointF& point : curve) drawer.LineToF(point + offset, lineColor);
    }
}
