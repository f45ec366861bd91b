#include "audiogui/NEnvelopeDrag.h"

#include "values/NUnitTexts.h"

using Type = NEnvelopePointType;

const NEnvelopeDrag::Description NEnvelopeDrag::tools_[] = {
    {&NEnvelopeDrag::Select, NStdCursor::Arrow},
    {&NEnvelopeDrag::MovePoints, NStdCursor::Move},
    {&NEnvelopeDrag::Bend, NStdCursor::Link},
    {&NEnvelopeDrag::SizeController, NStdCursor::ArrowLeftRight},
    {&NEnvelopeDrag::SizeController, NStdCursor::ArrowLeftRight},
    {&NEnvelopeDrag::Lift, NStdCursor::ArrowUpDown},
    {&NEnvelopeDrag::Draw, NStdCursor::Pen, true},
    {&NEnvelopeDrag::Erase, NStdCursor::Eraser, true}};

NEnvelopeDrag::NEnvelopeDrag(const NGraphEditor& editor, const NEnvelope& envelope, const Limits& limits,
                             Tool tool, int index, const NSystemEvent& press)
    : editor_(editor),
      start_(envelope),
      limits_(limits),
      tool_(tool),
      index_(index),
      press_(press),
      lastMouse_(press.position),
      hint_(Describe(envelope)) {
    const double x = Layout(envelope, editor).mapping.ToValue(press.position).x;
    place_ = {x, envelope.GetValueAt(x)};
    if (tool == Tool::Move) place_ = {envelope.points[index].x, envelope.points[index].y};
}

NEnvelope NEnvelopeDrag::Move(const NEnvelope& last, const NSystemEvent& event) {
    const auto& [apply, cursor, goesOn] = tools_[static_cast<int>(tool_)];
    const Layout before(goesOn ? last : start_, editor_);
    NEnvelope changed = before.envelope;
    (this->*apply)(changed, before, event);
    lastMouse_ = event.position;
    hint_ = Describe(changed);
    changed.ClampPoints();
    return changed;
}

// Selecting

NRect NEnvelopeDrag::GetRectangle() const {
    const auto [left, right] = std::minmax(press_.position.x, lastMouse_.x);
    const auto [top, bottom] = std::minmax(press_.position.y, lastMouse_.y);
    return {left, top, right, bottom};
}

void NEnvelopeDrag::Select(NEnvelope& envelope, const Layout& before, const NSystemEvent& event) {
    lastMouse_ = event.position;
    for (ControlPoint& point : envelope.points) {
        const bool isInside = GetRectangle().Contains(before.mapping.ToNearestPixel({point.x, point.y}));
        const bool wasSelected = press_.Holds(NInputState::Shift) && point.Has(ControlPoint::IsSelected);
        point.Set(ControlPoint::IsSelected, isInside || wasSelected);
    }
}

// Moving

/** Where in the envelope the mouse wants what it drags. With Shift it goes slowly, and past the grid. */
NPointF NEnvelopeDrag::FindGoal(const Layout& before, const NSystemEvent& event) {
    constexpr double shareOfPixel = 0.0001;  // of the range
    const NPointF mouse = before.mapping.ToValue(event.position);
    if (!event.Holds(NInputState::Shift)) return before.Snap({mouse.x + lag_.x, mouse.y + lag_.y});

    const NPoint way = event.position - lastMouse_;
    const NPointF goal = {place_.x + way.x * shareOfPixel * (start_.maxX - start_.minX),
                          place_.y - way.y * shareOfPixel * (start_.maxY - start_.minY)};
    lag_ = {goal.x - mouse.x, goal.y - mouse.y};
    return goal;
}

void NEnvelopeDrag::MovePoints(NEnvelope& envelope, const Layout& before, const NSystemEvent& event) {
    const ControlPoint& held = start_.points[index_];
    const NPointF goal = FindGoal(before, event);
    std::vector<int> indices = {index_};
    if (held.Has(ControlPoint::IsSelected)) indices = start_.GetSelected();
    envelope.Move(indices, {held.CanMoveX() ? goal.x - held.x : 0, held.CanMoveY() ? goal.y - held.y : 0});
    place_ = {envelope.points[index_].x, envelope.points[index_].y};
}

/** The curve passes through the mouse, as far as both ends can go. */
void NEnvelopeDrag::Lift(NEnvelope& envelope, const Layout& before, const NSystemEvent& event) {
    const int ends[] = {index_, index_ + 1};
    const NPointF goal = FindGoal(before, event);
    const double x = std::clamp(goal.x, start_.points[index_].x, start_.points[index_ + 1].x);
    const double height = start_.GetValueAt(x);
    place_ = {goal.x, height + envelope.Move(ends, {0, goal.y - height}).y};
}

void NEnvelopeDrag::Bend(NEnvelope& envelope, const Layout& before, const NSystemEvent& event) {
    constexpr double bendOfPixel = 0.005;
    ControlPoint& from = envelope.points[index_];
    const ControlPoint& to = envelope.points[index_ + 1];
    const auto getShare = [](double place, double first, double last) {
        return std::clamp(2 * (place - first) / (last - first) - 1, -1.0, 1.0);
    };
    const NPointF mouse = before.mapping.ToValue(event.position);
    if (from.type == Type::Free1 && from.x != to.x) from.curvatureX = getShare(mouse.x, from.x, to.x);
    if (from.y == to.y) return;  // level, whatever its curvature
    if (!NIsHandleOnCurve(from.type)) {
        from.curvature = getShare(mouse.y, from.y, to.y);
        return;
    }
    const double bend = (event.position.y - press_.position.y) * bendOfPixel;
    from.curvature = std::clamp(from.curvature + (from.y < to.y ? bend : -bend), -1.0, 1.0);
}

void NEnvelopeDrag::SizeController(NEnvelope& envelope, const Layout& before, const NSystemEvent& event) {
    const bool isLeft = tool_ == Tool::SizeLeft;
    ControlPoint& point = envelope.points[index_];
    const auto [left, right] = NEnvelope::GetCornerRoom(envelope.points, index_);
    const double room = isLeft ? left : right;
    const double way = before.mapping.ToValue(event.position).x - point.x;
    if (room <= 0) return;
    const double share = std::clamp((isLeft ? -way : way) / room, 0.0, 1.0);
    if (isLeft || point.Has(ControlPoint::LocksSides)) point.smoothX1 = share;
    if (!isLeft || point.Has(ControlPoint::LocksSides)) point.smoothX2 = share;
}

// Drawing

/** What the pen has passed since the last move. */
struct NEnvelopeDrag::Stroke {
    static constexpr int width = 3;  // to either side

    NPoint from;
    NPoint to;

    bool HasPassed(int column) const {
        if (from.x < to.x) return column > from.x && column <= to.x + width;
        if (from.x > to.x) return column < from.x && column >= to.x - width;
        return IsAtEnd(column);
    }
    bool IsAtEnd(int column) const { return std::abs(column - to.x) <= width; }
    NPointF GetPixel(int column) const {
        const double share = from.x == to.x ? 1 : static_cast<double>(column - from.x) / (to.x - from.x);
        return {static_cast<double>(column), std::lerp(from.y, to.y, std::clamp(share, 0.0, 1.0))};
    }
};

NEnvelopeDrag::Stroke NEnvelopeDrag::GetStrokeTo(NPoint mouse) const {
    const auto keepInside = [area = editor_.GetArea()](NPoint pixel) -> NPoint {
        return {std::clamp(pixel.x, area.left, area.right), std::clamp(pixel.y, area.top, area.bottom)};
    };
    return {keepInside(lastMouse_), keepInside(mouse)};
}

void NEnvelopeDrag::Draw(NEnvelope& envelope, const Layout& before, const NSystemEvent& event) {
    const Stroke stroke = GetStrokeTo(event.position);
    if (envelope.snapsToGridX) return DrawOnGrid(envelope, before, stroke);
    DrawFreely(envelope, before, stroke);
}

/** Each line that the pen has passed gets a point, where it has none. */
void NEnvelopeDrag::DrawOnGrid(NEnvelope& envelope, const Layout& before, const Stroke& stroke) const {
    std::vector<NPointF> places;
    const int way = std::abs(stroke.to.x - stroke.from.x), step = stroke.to.x < stroke.from.x ? -1 : 1;
    for (int index = 0; index <= way; ++index) {
        const NPointF pixel = stroke.GetPixel(stroke.from.x + index * step);
        const NPointF place = before.Snap(before.mapping.ToValue(pixel));
        if (!places.empty() && places.back().x == place.x) places.pop_back();
        places.push_back(place);
    }
    for (const NPointF& place : places) {
        bool hasPoint = false;
        for (ControlPoint& point : envelope.points) {
            if (before.Snap({point.x, point.y}).x != place.x) continue;
            if (point.CanMoveY()) point.y = place.y;
            hasPoint = true;
        }
        if (!hasPoint && std::ssize(envelope.points) < limits_.mostPoints) envelope.Insert(place);
    }
}

/** A new point takes the place of those that the pen has passed. Fixed ones move up or down. */
void NEnvelopeDrag::DrawFreely(NEnvelope& envelope, const Layout& before, const Stroke& stroke) {
    std::vector<int> passed;
    bool isAtFixedPoint = false;
    for (int index = 0; index < std::ssize(envelope.points); ++index) {
        ControlPoint& point = envelope.points[index];
        const int column = before.mapping.ToNearestPixel({point.x, point.y}).x;
        if (!stroke.HasPassed(column)) continue;
        if (point.CanBeRemoved()) passed.push_back(index);
        if (point.CanBeRemoved() || !point.CanMoveY()) continue;
        point.y = before.Snap(before.mapping.ToValue(stroke.GetPixel(column))).y;
        isAtFixedPoint |= stroke.IsAtEnd(column);
    }
    envelope.Remove(passed, limits_.fewestPoints - 1);
    if (isAtFixedPoint || std::ssize(envelope.points) >= limits_.mostPoints) return path_.clear();
    const NPointF place = before.Snap(before.mapping.ToValue(stroke.to));
    JoinLines(envelope, envelope.Insert(place), before.mapping.ToNearestPixel(place));
}

/** Leaves out the point drawn before this one when a straight line passes all that the pen has. */
void NEnvelopeDrag::JoinLines(NEnvelope& envelope, int drawn, NPoint pixel) {
    const auto isOnLine = [start = path_.empty() ? pixel : path_.front(), end = pixel](NPoint place) {
        const double share = static_cast<double>(place.x - start.x) / (end.x - start.x);
        return share > 0 && share < 1 && std::abs(std::lerp(start.y, end.y, share) - place.y) <= 1;
    };
    if (path_.size() > 1 && std::all_of(path_.begin() + 1, path_.end(), isOnLine)) {
        const int last[] = {path_.back().x < pixel.x ? drawn - 1 : drawn + 1};
        envelope.Remove(last, limits_.fewestPoints);
    } else if (!path_.empty()) {
        path_ = {path_.back()};
    }
    path_.push_back(pixel);
}

void NEnvelopeDrag::Erase(NEnvelope& envelope, const Layout& before, const NSystemEvent& event) {
    const Stroke stroke = GetStrokeTo(event.position);
    std::vector<int> passed;
    for (int index = 0; index < std::ssize(envelope.points); ++index) {
        const ControlPoint& point = envelope.points[index];
        if (stroke.HasPassed(before.mapping.ToNearestPixel({point.x, point.y}).x)) passed.push_back(index);
    }
    envelope.Remove(passed, limits_.fewestPoints);
}

// What stands beside the mouse

NString NEnvelopeDrag::Describe(const NEnvelope& envelope) const {
    const auto describe = [this](NPointF place, const NString& separator) {
        return editor_.horizontal.toText(place.x) + separator + editor_.vertical.toText(place.y);
    };
    const auto describePoint = [&](int index, const NString& separator) {
        return describe({envelope.points[index].x, envelope.points[index].y}, separator);
    };
    const auto describePixel = [&](NPoint pixel) {
        return describe(Layout(envelope, editor_).mapping.ToValue(pixel), ", ");
    };
    switch (tool_) {
        case Tool::Select:
            return describePixel(press_.position) + "\n" + describePixel(lastMouse_);
        case Tool::Move:
            return describePoint(index_, "\n");
        case Tool::Bend:
            return envelope.points[index_].GetShapeText();
        case Tool::SizeLeft:
            return NFormatPercentage(envelope.points[index_].smoothX1);
        case Tool::SizeRight:
            return NFormatPercentage(envelope.points[index_].GetSmoothX2());
        case Tool::Lift:
            return "A = " + describePoint(index_, ", ") + "\nB = " + describePoint(index_ + 1, ", ");
        case Tool::Draw:
        case Tool::Erase:
            break;
    }
    return {};
}
