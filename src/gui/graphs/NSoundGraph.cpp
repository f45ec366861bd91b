#include "gui/graphs/NSoundGraph.h"

#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

void NSoundGraph::SetSound(Sound sound) {
    sound_ = std::move(sound);
    GetEditor().Invalidate();
}

void NSoundGraph::Paint(NDrawer& drawer) {
    if (!sound_ || sound_->empty()) return;
    const NRect area = GetEditor().GetArea();
    drawer.SetClipRect(drawer.GetClipRect() & area);
    const NGraphMapping mapping = GetMapping();
    const auto last = static_cast<double>(sound_->size() - 1);
    const auto find = [&](int column) {
        const double place = std::clamp(mapping.ToValue(NPoint{column, 0}).x, 0.0, 1.0);
        return sound_->begin() + static_cast<std::ptrdiff_t>(place * last);
    };
    const NColor soundColor = GetColor(drawer).Faded(165);
    for (int column = area.left; column <= area.right; ++column) {
        // Up to the first sample of the next column, so that all hang together.
        const auto [lowest, highest] = std::minmax_element(find(column), find(column + 1) + 1);
        drawer.FillRectangle(
            {column, mapping.ToNearestPixel({0, *highest}).y, column, mapping.ToNearestPixel({0, *lowest}).y},
            soundColor);
    }
}
