#include "gui/controls/NAxisRenderer.h"

#include <climits>

#include "gui/draw/NDrawer.h"

/** Labels at the very ends of a scale stay inside it, and always have room. */
bool NAxisRenderer::IsPinnedToStart(const Mark& mark) const {
    return &mark == &marks.front() && marks.size() > 1 && mark.value == 0;
}

bool NAxisRenderer::IsPinnedToEnd(const Mark& mark) const {
    return &mark == &marks.back() && mark.value == 1;
}

/** For marks that are so many pixels apart. */
int NAxisRenderer::GetLabelStep(NDrawer& drawer, NAxis axis, int gap, double distance) const {
    if (!thinsEvenly) return 1;
    int widest = 0;
    for (const Mark& mark : marks)
        widest = std::max(widest, Along(mark.label->CalcSizeWithBorders(drawer), axis));
    int step = 1;
    while (step < std::ssize(marks) && step * distance < widest + gap) step *= 2;
    return step;
}

NAxisRenderer::Placement NAxisRenderer::Render(NDrawer& drawer, const NRect& rectangle, NAxis axis, int gap,
                                               View view) const {
    const bool isHorizontal = axis == NAxis::X;
    const int length = Along(rectangle, axis) - 1;
    const auto getPixel = [&](double value) {
        const double way = length * view.GetPositionOf(value);
        return isHorizontal ? rectangle.left + way : rectangle.bottom - way;
    };

    struct Span {
        int from;  // counted from the start of the axis
        int to;
    };
    const auto getSpan = [&](const Mark& mark) -> Span {
        constexpr double farAway = 1e6;  // when a small part of the scale is seen
        const double way = length * view.GetPositionOf(mark.value);
        const int place = static_cast<int>(std::clamp(way, -farAway, farAway));
        const int extent = Along(mark.label->CalcSizeWithBorders(drawer), axis);
        int from = place - extent / 2;
        if (IsPinnedToStart(mark)) from = place;
        if (IsPinnedToEnd(mark)) from = place - extent + 1;
        return {from, from + extent - 1};
    };
    const auto getRectangle = [&](const Span& span) -> NRect {
        if (isHorizontal) {
            return {rectangle.left + span.from, rectangle.top, rectangle.left + span.to, rectangle.bottom};
        }
        return {rectangle.left, rectangle.bottom - span.to, rectangle.right, rectangle.bottom - span.from};
    };

    Placement placement;
    if (marks.empty()) return placement;
    std::vector<Line> minorLines;
    const int firstFree = IsPinnedToStart(marks.front()) ? getSpan(marks.front()).to + gap + 1 : INT_MIN;
    int lastFree = INT_MAX;
    const double distance = length / (view.end - view.start) / std::max<double>(std::ssize(marks) - 1, 1);
    const int labelStep = GetLabelStep(drawer, axis, gap, distance);
    for (auto mark = marks.rbegin(); mark != marks.rend(); ++mark) {
        const bool isSkipped = (marks.rend() - mark - 1) % labelStep != 0 && !IsPinnedToEnd(*mark);
        const Span span = getSpan(*mark);
        const bool isPinned = IsPinnedToStart(*mark) || IsPinnedToEnd(*mark);
        const double position = view.GetPositionOf(mark->value);
        const double pixel = getPixel(mark->value);
        if (isPinned || (!isSkipped && span.from >= firstFree && span.to <= lastFree)) {
            placement.labels.push_back({mark->label, pixel, getRectangle(span)});
            lastFree = span.from - gap - 1;
            for (const double value : mark->minorValues) minorLines.push_back({getPixel(value), value});
        } else if (hasGridLines && (view.IsWhole() || (position >= 0 && position < 1))) {
            placement.gridLines.push_back({pixel, mark->value});
        }
    }
    std::ranges::reverse(placement.labels);
    if (hasGridLines && placement.gridLines.empty()) placement.gridLines = std::move(minorLines);
    std::ranges::sort(placement.gridLines, {}, &Line::value);
    return placement;
}
