#include "audiogui/NEqualizerResponseGraph.h"

#include "core/NRound.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

/** Sound goes on with its own, while the curve is computed. */
void NEqualizerResponseGraph::CopyFilters() {
    {
        const NScopedLock guard(source_.lock);
        shown_.bands = source_.equalizer.bands;
        shown_.lowCut = source_.equalizer.lowCut;
        shown_.highCut = source_.equalizer.highCut;
        sampleRate_ = source_.getSampleRate();
    }
    shown_.Update(sampleRate_);
}

void NEqualizerResponseGraph::Paint(NDrawer& drawer) {
    CopyFilters();
    const NRect area = GetEditor().GetArea();
    const NRect clip = drawer.GetClipRect() & area;
    drawer.SetClipRect(clip);
    const NGraphMapping mapping = GetMapping();
    const NColor lineColor = GetColor(drawer);
    const int zeroRow = mapping.ToNearestPixel({0, 0}).y;

    // The neighbours of what is painted have a share in its smooth edges.
    for (int column = clip.left - 2; column <= clip.right + 2; ++column) {
        const double exponent = mapping.ToValue(NPoint{column, 0}).x;
        const double gain = shown_.GetGainDb(std::pow(10, exponent), sampleRate_);
        const double row = mapping.ToPixel({exponent, std::clamp(gain, range.first.y, range.last.y)}).y;
        if (column == clip.left - 2) drawer.MoveToF({double(column), row});
        drawer.LineToF({double(column), row}, lineColor);

        const int nearestRow = static_cast<int>(NRound(row));
        drawer.FillRectangle({column, std::min(zeroRow, nearestRow), column, std::max(zeroRow, nearestRow)},
                             lineColor.Faded(100));
    }
}
