#include "gui/graphs/NLineGraph.h"

#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

std::optional<int> NLineGraph::FindPixel() const {
    const std::optional<double> place = value_.getPlace();
    if (!place) return {};
    return Along(GetEditor().GetMapping({}).ToNearestPixel({*place, *place}), axis_);
}

bool NLineGraph::IsNear(NPoint position) const {
    const int reach = GetEditor().GetStyle().Scale(3);
    const std::optional<int> pixel = FindPixel();
    return pixel && GetEditor().GetArea().Contains(position) &&
           std::abs(*pixel - Along(position, axis_)) <= reach;
}

void NLineGraph::Paint(NDrawer& drawer) {
    const std::optional<int> pixel = FindPixel();
    if (!pixel) return;
    const NRect area = GetEditor().GetArea();
    drawer.SetClipRect(drawer.GetClipRect() & area);
    const int width = drawer.Scale(1);
    const auto paintAt = [&](int place, NColor shade) {
        NRect line = area;
        Start(line, axis_) = place;
        End(line, axis_) = place + width - 1;
        drawer.FillRectangle(line, shade);
    };
    const NColor lineColor = GetColor(drawer).Faded(120);
    paintAt(*pixel, lineColor);
    if (!isDragged_ && !isHovered_) return;
    paintAt(*pixel - width, lineColor.Faded(128));
    paintAt(*pixel + width, lineColor.Faded(128));
}

bool NLineGraph::ProcessEvent(const NSystemEvent& event) {
    if (!event.IsMouse()) return false;
    const bool isNear = event.type != NSystemEvent::MouseLeave && IsNear(event.position);
    if (std::exchange(isHovered_, isNear) != isNear) GetEditor().Invalidate();
    return false;
}

bool NLineGraph::BeginDrag(const NSystemEvent& event) {
    isDragged_ = event.type == NSystemEvent::LeftDown && IsNear(event.position);
    if (isDragged_) value_.setHeld(true);
    return isDragged_;
}

void NLineGraph::Drag(const NSystemEvent& event) {
    const auto [x, y] = GetEditor().GetMapping({}).ToValue(event.position);
    value_.setPlace(std::clamp(axis_ == NAxis::X ? x : y, 0.0, 1.0));
}

void NLineGraph::EndDrag() {
    if (std::exchange(isDragged_, false)) value_.setHeld(false);
}

std::optional<NStdCursor> NLineGraph::GetCursor(NPoint position) const {
    if (!isDragged_ && !IsNear(position)) return {};
    return axis_ == NAxis::X ? NStdCursor::ArrowLeftRight : NStdCursor::ArrowUpDown;
}
