#include "gui/graphs/NBarGraph.h"

#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

NGraphRange NBarGraph::GetRange() const {
    const auto count = static_cast<double>(bars_.get().size());
    return {{0, bars_.minimum}, {std::max(count, 1.0), bars_.maximum}};
}

/** Where bars are narrower than a pixel, each column shows the one that reaches farthest. */
void NBarGraph::Paint(NDrawer& drawer) {
    if (!isPainted) return;
    drawer.SetClipRect(drawer.GetClipRect() & GetEditor().GetArea());
    const std::vector<float> values = bars_.get();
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

NBarGraph::Place NBarGraph::GetPlace(NPoint position) const {
    const auto [first, last] = GetRange();
    const auto [x, y] = GetMapping().ToValue(position);
    const double value = isResetting_ ? bars_.baseline : std::clamp(y, first.y, last.y);
    return {static_cast<int>(std::clamp(x, 0.0, last.x - 1)), static_cast<float>(value)};
}

bool NBarGraph::BeginDrag(const NSystemEvent& event) {
    constexpr int middleButton = 2;
    if (!bars_.replace || event.Button() == middleButton) return false;
    if (!GetEditor().GetArea().Contains(event.position)) return false;
    isResetting_ = event.Button() == 1;
    last_ = GetPlace(event.position);
    Draw(last_, last_);
    return true;
}

void NBarGraph::Drag(const NSystemEvent& event) {
    const Place place = GetPlace(event.position);
    if (place != last_) Draw(last_, place);
    last_ = place;
}

/** A quick mouse skips bars: they lie on the way to the new one. */
void NBarGraph::Draw(const Place& from, const Place& to) {
    const int way = to.index - from.index, count = std::max(std::abs(way), 1);
    std::vector<float> values;
    for (int step = 1; step <= count; ++step)
        values.push_back(
            std::lerp(from.value, to.value, static_cast<float>(step) / static_cast<float>(count)));
    if (way < 0) std::ranges::reverse(values);
    bars_.replace(way > 0 ? from.index + 1 : to.index, values);
}
