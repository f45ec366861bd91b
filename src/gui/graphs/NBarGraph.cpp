#include "gui/graphs/NBarGraph.h"

#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

NGraphRange NBarGraph::GetRange() const {
    const auto count = static_cast<double>(bars_.get().size());
    return {{0, bars_.minimum}, {std::max(count, 1.0), bars_.maximum}};
}

/** Where bars are narrower than a pixel, each column shows the one that reaches farthest. */
void NBarGraph::Paint(NDrawer& drawer) {
    const NRect area = GetEditor().GetArea();
    drawer.SetClipRect(drawer.GetClipRect() & area);
    const std::span<const float> values = bars_.get();
    const NGraphMapping mapping = GetMapping();
    const int base = mapping.ToNearestPixel({0, bars_.baseline}).y;
    const auto getLeft = [&](std::size_t index) {
        return mapping.ToNearestPixel({static_cast<double>(index), 0}).x;
    };
    const auto getHeight = [&](float value) { return std::abs(value - bars_.baseline); };

    const NColor topColor = GetColor(drawer);
    for (std::size_t index = 0, next; index < values.size(); index = next) {
        const int left = getLeft(index);
        float farthest = values[index];
        for (next = index + 1; next < values.size() && getLeft(next) == left; ++next)
            if (getHeight(values[next]) > getHeight(farthest)) farthest = values[next];
        const int right = std::max(left, getLeft(next) - 1);
        const int end = mapping.ToNearestPixel({0, farthest}).y;
        drawer.FillRectangle({left, std::min(base, end), right, std::max(base, end)},
                             topColor.Faded(index % 2 == 0 ? 100 : 80));
        drawer.FillRectangle({left, end, right, end}, topColor);
    }
}
