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

/** Where the scale lies on the screen. */
struct NAxisRenderer::Edge {
    NRect rectangle;
    NAxis axis;
    View view;

    double GetWay(double value) const { return (Along(rectangle, axis) - 1) * view.GetPositionOf(value); }
    double GetPixel(double value) const {
        return axis == NAxis::X ? rectangle.left + GetWay(value) : rectangle.bottom - GetWay(value);
    }
    NRect GetRectangle(const Span& span) const {
        if (axis == NAxis::X)
            return {rectangle.left + span.from, rectangle.top, rectangle.left + span.to, rectangle.bottom};
        return {rectangle.left, rectangle.bottom - span.to, rectangle.right, rectangle.bottom - span.from};
    }
};

/** The label stands in the middle of its mark. */
NAxisRenderer::Span NAxisRenderer::GetSpan(NDrawer& drawer, const Edge& edge, const Mark& mark) const {
    constexpr double farAway = 1e6;  // when a small part of the scale is seen
    const int place = static_cast<int>(std::clamp(edge.GetWay(mark.value), -farAway, farAway));
    const int extent = Along(mark.label->CalcSizeWithBorders(drawer), edge.axis);
    int from = place - extent / 2;
    if (IsPinnedToStart(mark)) from = place;
    if (IsPinnedToEnd(mark)) from = place - extent + 1;
    return {from, from + extent - 1};
}

/** From the end on: its label matters more than those before it. */
NAxisRenderer::Placement NAxisRenderer::Render(NDrawer& drawer, const NRect& rectangle, NAxis axis, int gap,
                                               View view) const {
    Placement placement;
    if (marks.empty()) return placement;
    const Edge edge = {rectangle, axis, view};
    const double distance = (edge.GetWay(1) - edge.GetWay(0)) / std::max<double>(std::ssize(marks) - 1, 1);
    const int labelStep = GetLabelStep(drawer, axis, gap, distance);
    const int firstFree =
        IsPinnedToStart(marks.front()) ? GetSpan(drawer, edge, marks.front()).to + gap + 1 : INT_MIN;
    int lastFree = INT_MAX;
    std::vector<Line> minorLines;
    for (auto mark = marks.rbegin(); mark != marks.rend(); ++mark) {
        const bool isPinned = IsPinnedToStart(*mark) || IsPinnedToEnd(*mark);
        const bool isSkipped = (marks.rend() - mark - 1) % labelStep != 0;
        const Span span = GetSpan(drawer, edge, *mark);
        const double pixel = edge.GetPixel(mark->value);
        if (isPinned || (!isSkipped && span.from >= firstFree && span.to <= lastFree)) {
            placement.labels.push_back({mark->label, pixel, edge.GetRectangle(span)});
            lastFree = span.from - gap - 1;
            for (const double value : mark->minorValues) minorLines.push_back({edge.GetPixel(value), value});
        } else if (hasGridLines && view.Shows(mark->value)) {
            placement.gridLines.push_back({pixel, mark->value});
        }
    }
    std::ranges::reverse(placement.labels);
    if (hasGridLines && placement.gridLines.empty()) placement.gridLines = std::move(minorLines);
    std::ranges::sort(placement.gridLines, {}, &Line::value);
    return placement;
}
