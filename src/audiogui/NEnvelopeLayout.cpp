/*
 * Works out where the parts of an envelope are in pixels, and which of them is under the mouse. It
 * keeps a copy of the envelope, together with a mapping for its ranges and a computer prepared for
 * its curve, so a layout shows one state and has to be made anew after a change. Painting and
 * searching use the same functions for places, which keeps what is seen and what can be taken in
 * line.
 */
#include "audiogui/NEnvelopeLayout.h"

#include "gui/core/NStyle.h"

NEnvelopeLayout::NEnvelopeLayout(NEnvelope shown, const NGraphEditor& editor)
    : envelope(std::move(shown)),
      mapping(editor.GetMapping({{envelope.minX, envelope.minY}, {envelope.maxX, envelope.maxY}})),
      editor_(editor),
      pointCount_(static_cast<int>(envelope.points.size())) {
    computer_.Prepare(envelope);
}

NPointF NEnvelopeLayout::Snap(NPointF place) const {
    const auto snap = [this](NAxis axis, int units, double value, double first, double last) {
        const double share = std::clamp((value - first) / (last - first), 0.0, 1.0);
        // A grid of its own has as many lines as units, with one at each end, so there is one gap
        // less. With 5 units from 0 to 2, a value of 0.6 is a share of 0.3, which is 1.2 gaps,
        // rounds to 1 and gives 0.5.
        const double line = NEnvelope::HasOwnGrid(units) ? std::round(share * (units - 1)) / (units - 1)
                                                         : editor_.SnapToGrid(axis, share);
        return std::lerp(first, last, line);
    };
    const NEnvelope& e = envelope;
    if (e.snapsToGridX) place.x = snap(NAxis::X, e.unitsX, place.x, e.minX, e.maxX);
    if (e.snapsToGridY) place.y = snap(NAxis::Y, e.unitsY, place.y, e.minY, e.maxY);
    return place;
}

double NEnvelopeLayout::GetRow(int column) {
    constexpr double farAway = 1e4;  // when a small part of the curve is seen
    const double x = mapping.ToValue(NPoint{column, 0}).x;
    // The row isn't rounded, so the curve can be drawn between pixels.
    return std::clamp(mapping.ToPixel({x, computer_.GetValue(x)}).y, -farAway, farAway);
}

static std::optional<NPoint> KeepInside(const NRect& area, NPoint pixel) {
    if (!area.Contains(pixel)) return {};
    return pixel;
}

std::optional<NPoint> NEnvelopeLayout::FindPoint(int index) const {
    const ControlPoint& point = envelope.points[index];
    return KeepInside(editor_.GetArea(), mapping.ToNearestPixel({point.x, point.y}));
}

std::optional<NPoint> NEnvelopeLayout::FindCircle(int index) {
    // The circle belongs to the line that starts at this point, so the last point has none.
    if (index + 1 >= pointCount_) return {};
    const ControlPoint &from = envelope.points[index], &to = envelope.points[index + 1];
    if (!NUsesCurvature(from.type)) return {};

    // A curvature of 0 is halfway and 0.5 is three quarters of the way: between 0 and 1 that gives
    // 0.75.
    NPointF place = {(from.x + to.x) / 2, std::lerp(from.y, to.y, (1 + from.curvature) / 2)};
    if (from.type == NEnvelopePointType::Free1) place.x = std::lerp(from.x, to.x, (1 + from.curvatureX) / 2);
    // Has to follow the choice of x, since the height is read from the curve at that place.
    if (NIsHandleOnCurve(from.type)) place.y = computer_.GetValue(place.x);
    return KeepInside(editor_.GetArea(), mapping.ToNearestPixel(place));
}

std::optional<NEnvelopeLayout::Controller> NEnvelopeLayout::FindController(int index) const {
    if (pointCount_ < 2) return {};
    const ControlPoint& point = envelope.points[index];
    const NPoint place = mapping.ToNearestPixel({point.x, point.y});
    const auto [left, right] = NEnvelope::GetCornerRoom(envelope.points, index);
    // Smoothing is a share of the room on its side: with a room of 0.2 and a smoothX1 of 0.5, the
    // left end is 0.1 before the point.
    const int start = mapping.ToNearestPixel({point.x - left * point.smoothX1, 0}).x;
    const int end = mapping.ToNearestPixel({point.x + right * point.GetSmoothX2(), 0}).x;
    const int shortest = editor_.GetStyle().Scale(8);
    // Even a controller without any smoothing gets some length on both sides, or the mouse could
    // not take it.
    return Controller{place, std::min(start, place.x - shortest), std::max(end, place.x + shortest)};
}

// What is under the mouse

NEnvelopeLayout::Target NEnvelopeLayout::Find(NPoint position, Search search) {
    const auto canMove = [&](int index) {
        const ControlPoint& point = envelope.points[index];
        return search == Search::All || point.CanMoveX() || point.CanMoveY();
    };
    // Points go before circles, then controllers, then lines, because these lie close together or
    // on top of each other. A point that can't move is passed over in a search for movable parts,
    // so that something beneath it can be found.
    for (int index = 0; index < pointCount_; ++index)
        if (IsNear(position, FindPoint(index), 5) && canMove(index)) return {Target::Point, index};
    for (int index = 0; index < pointCount_; ++index)
        if (IsNear(position, FindCircle(index), 4) && !IsLocked(index, search))
            return {Target::Circle, index};
    const Target controller = FindController(position, search);
    return controller.part ? controller : FindLine(position, search);
}

bool NEnvelopeLayout::IsNear(NPoint position, std::optional<NPoint> place, int reach) const {
    if (!place) return false;
    const NPoint distance = position - *place;
    // The reach is a square around the place, not a circle.
    return std::max(std::abs(distance.x), std::abs(distance.y)) <= editor_.GetStyle().Scale(reach);
}

bool NEnvelopeLayout::IsLocked(int index, Search search) const {
    return search == Search::Movable && envelope.points[index].Has(ControlPoint::IsLocked);
}

NEnvelopeLayout::Target NEnvelopeLayout::FindController(NPoint position, Search search) const {
    for (int index = 0; index < pointCount_; ++index) {
        const std::optional<Controller> controller = FindController(index);
        if (!controller || position.x < controller->left || position.x > controller->right) continue;
        const NPoint distance = position - controller->point;
        // Goes on with the next point rather than giving up, since controllers of neighbours may
        // overlap.
        if (std::abs(distance.y) > editor_.GetStyle().Scale(5) || IsLocked(index, search)) continue;
        // The column of the point itself counts as the right side.
        return {distance.x < 0 ? Target::LeftController : Target::RightController, index};
    }
    return {};
}

NEnvelopeLayout::Target NEnvelopeLayout::FindLine(NPoint position, Search search) {
    const double x = mapping.ToValue(position).x;
    if (std::abs(GetRow(position.x) - position.y) > editor_.GetStyle().Scale(2)) return {};
    // Finds the first point to the right of x, which needs points in order of x. With points at 0,
    // 0.5 and 1, an x of 0.5 finds the last one, and the line is that from index 1. Before the
    // first point, and from the last one on, there is no line.
    const auto next = std::ranges::upper_bound(envelope.points, x, {}, &ControlPoint::x);
    if (next == envelope.points.begin() || next == envelope.points.end()) return {};
    const int end = static_cast<int>(next - envelope.points.begin());
    // Dragging a line moves the points at both of its ends, so neither may be locked.
    if (IsLocked(end - 1, search) || IsLocked(end, search)) return {};
    return {Target::Line, end - 1};
}
