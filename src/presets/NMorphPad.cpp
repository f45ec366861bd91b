#include "presets/NMorphPad.h"

#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

NMorphPad::NMorphPad(NControl& parent, NString name) : NControl(parent, std::move(name)) {
    SetControlType(NControlType::NoBackground);
    isTabStop = false;
}

void NMorphPad::SetHandle(NPointF place) {
    handle_ = {std::clamp(place.x, 0.0, 1.0), std::clamp(place.y, 0.0, 1.0)};
    Invalidate();
}

NSize NMorphPad::GetContentSize() { return GetStyle().Scale(NSize{300, 300}); }

int NMorphPad::GetRadius() const { return GetStyle().Scale(8); }

NPoint NMorphPad::GetHandleCenter() const {
    const NRect range = GetRange();
    return {range.left + static_cast<int>((range.Width() - 1) * handle_.x + 0.5),
            range.top + static_cast<int>((range.Height() - 1) * handle_.y + 0.5)};
}

bool NMorphPad::IsOnHandle(NPoint position) const {
    const int radius = GetRadius();
    return NRect::Of(GetHandleCenter(), {1, 1}).ShrunkBy(-radius, -radius).Contains(position);
}

bool NMorphPad::ProcessEvent(const NSystemEvent& event) {
    const NPoint position = event.position - GetWindowOrigin();
    if (event.type == NSystemEvent::LeftDown) {
        if (!IsOnHandle(position)) Drag(position);
        grip_ = position - GetHandleCenter();
        return true;
    }
    if (event.type == NSystemEvent::MouseMove && IsPressed(0)) {
        Drag(position - grip_);
        return true;
    }
    const bool isReleased = event.type == NSystemEvent::LeftUp || event.type == NSystemEvent::MouseLeave;
    if (isReleased && IsPressed(0)) OnRelease.Post({.source = this});
    return NControl::ProcessEvent(event);
}

void NMorphPad::Drag(NPoint center) {
    const NRect range = GetRange();
    const NPoint way = center - range.TopLeft();
    SetHandle({way.x / std::max(range.Width() - 1.0, 1.0), way.y / std::max(range.Height() - 1.0, 1.0)});
    PostNotify();
}

NStdCursor NMorphPad::GetCursor(NPoint position) const {
    if (IsPressed(0)) return NStdCursor::Hollow;
    return IsOnHandle(position) ? NStdCursor::Move : NControl::GetCursor(position);
}

void NMorphPad::PaintContent(NDrawer& drawer) {
    const NRect area = GetClientRectangle();
    const auto [left, top, right, bottom] = area;
    const NPoint center = area.Center();
    const NColor blue = drawer.GetStdColor(NStdColor::Blue);
    const std::pair<NPoint, NPoint> lines[] = {{{left, top}, {right, bottom}},
                                               {{left, bottom}, {right, top}},
                                               {{center.x, top}, {center.x, bottom}},
                                               {{left, center.y}, {right, center.y}}};
    for (const auto& [from, to] : lines) {
        drawer.MoveTo(from);
        drawer.LineTo(to, blue.Faded(80));
    }
    drawer.FillCircle(center, drawer.Scale(3), blue);

    const int far = 2 * GetRadius() - 1;
    PaintCorner(drawer, {left, top}, "A");
    PaintCorner(drawer, {right - far, top}, "B");
    PaintCorner(drawer, {left, bottom - far}, "C");
    PaintCorner(drawer, {right - far, bottom - far}, "D");

    const NColor color = drawer.GetStdColor(NStdColor::Shape);
    drawer.FillCircle(GetHandleCenter(), GetRadius(), color.Faded(60));
    drawer.Circle(GetHandleCenter(), GetRadius(), color);
    drawer.FillCircle(GetHandleCenter(), drawer.Scale(2), color);
}

void NMorphPad::PaintCorner(NDrawer& drawer, NPoint topLeft, const NString& letter) const {
    const NRect square = NRect::Of(topLeft, {2 * GetRadius(), 2 * GetRadius()});
    drawer.FillRectangle(square, drawer.GetStdColor(NStdColor::Blue));
    drawer.AlignedTextOut(drawer.GetStdFont(), square, letter,
                          NTextAlignment::Center | NTextAlignment::Middle | NTextAlignment::SingleLine,
                          NColor::FromRGB(0, 0, 0));
}
