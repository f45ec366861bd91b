#include "gui/lists/NScrollBar.h"

#include "core/NRound.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/core/NStyle.h"

NScrollBar::NScrollBar(NControl& parent, NString name, NAxis axis) : NControl(parent, std::move(name)) {
    isTabStop = false;
    usesParentHelp = true;
    followsMouse = true;
    SetAxis(axis);
}

void NScrollBar::SetAxis(NAxis axis) {
    SetControlType(axis == NAxis::X ? NControlType::HScrollBar : NControlType::VScrollBar);
    placement.ratio = {0, 0};
    Along(placement.ratio, axis) = 100;
    ClearSize();
}

void NScrollBar::SetRange(int minimum, int maximum, int position, int pageSize) {
    minimum_ = minimum;
    maximum_ = maximum;
    pageSize_ =
        static_cast<int>(std::clamp<std::int64_t>(pageSize, 0, std::max<std::int64_t>(CountUnits(), 0)));
    SetPosition(position);
    SetEnabled(CanScroll());
    Invalidate();
}

void NScrollBar::SetPosition(int position) {
    const std::int64_t last = std::max<std::int64_t>(minimum_ + CountUnits() - pageSize_, minimum_);
    position = static_cast<int>(std::clamp<std::int64_t>(position, minimum_, last));
    if (position == position_) return;
    position_ = position;
    Invalidate();
}

/** Notifies, unlike SetPosition: the user does it. */
void NScrollBar::MoveTo(std::int64_t position) {
    const int before = position_;
    SetPosition(static_cast<int>(std::clamp<std::int64_t>(position, minimum_, maximum_)));
    if (position_ != before) PostNotify();
}

NRect NScrollBar::GetThumbRectangle() const {
    const auto [arrow, minimalThumb] = GetStyle().GetScrollBarSizes(*this);
    const int track = std::max(Along(GetSize(), GetAxis()) - 2 * arrow, 0);
    const std::int64_t units = CountUnits();
    const std::int64_t hidden = units - pageSize_;

    int thumb = track;
    int start = 0;
    if (hidden > 0) {
        const double share = static_cast<double>(pageSize_) / units;
        thumb = std::min(std::max(static_cast<int>(NRound(track * share)), minimalThumb), track);
        const double passed = (static_cast<double>(position_) - minimum_) / hidden;
        start = static_cast<int>(NRound((track - thumb) * passed));
    }
    NRect rectangle = NRect::Of(GetSize());
    Start(rectangle, GetAxis()) = arrow + start;
    End(rectangle, GetAxis()) = arrow + start + thumb - 1;
    return rectangle;
}

int NScrollBar::GetTravel() const {
    const int track = Along(GetSize(), GetAxis()) - 2 * GetStyle().GetScrollBarSizes(*this).arrow;
    return track - Along(GetThumbRectangle(), GetAxis());
}

NScrollBar::Part NScrollBar::FindPart(int place) const {
    const int arrow = GetStyle().GetScrollBarSizes(*this).arrow;
    const NRect thumb = GetThumbRectangle();
    if (place < arrow) return Part::FirstArrow;
    if (place >= Along(GetSize(), GetAxis()) - arrow) return Part::LastArrow;
    if (place < Start(thumb, GetAxis())) return Part::TrackBefore;
    if (place > End(thumb, GetAxis())) return Part::TrackBehind;
    return Part::Thumb;
}

bool NScrollBar::ProcessEvent(const NSystemEvent& event) {
    const int place = Along(event.position - GetWindowOrigin(), GetAxis());
    switch (event.type) {
        case NSystemEvent::LeftDown:
            BeginPress(place);
            return true;
        case NSystemEvent::MouseMove:
            if (!dragStart_) break;
            Drag(place);
            return true;
        case NSystemEvent::LeftUp:
            dragStart_.reset();
            return true;
        case NSystemEvent::MouseLeave:  // or the capture was lost
            dragStart_.reset();
            break;
        case NSystemEvent::MouseWheel:
            Roll(event.wheelDelta);
            return true;
        case NSystemEvent::KeyDown:
            if (ProcessKey(event)) return true;
            break;
        default:
            break;
    }
    return NControl::ProcessEvent(event);
}

bool NScrollBar::ProcessKey(const NSystemEvent& event) {
    const std::optional<std::int64_t> target = GetTargetOfKey(event.key);
    if (target) MoveTo(*target);
    return target.has_value();
}

void NScrollBar::BeginPress(int place) {
    const std::int64_t position = position_;
    switch (FindPart(place)) {
        case Part::FirstArrow:
            return MoveTo(position - step);
        case Part::LastArrow:
            return MoveTo(position + step);
        case Part::TrackBefore:
            return MoveTo(position - pageSize_);
        case Part::TrackBehind:
            return MoveTo(position + pageSize_);
        case Part::Thumb:
            dragStart_ = {place, position_};
    }
}

void NScrollBar::Drag(int place) {
    const int travel = GetTravel();
    if (travel <= 0) return;
    const double way = static_cast<double>(place) - dragStart_->place;
    const double moved = way * (CountUnits() - pageSize_) / travel;
    MoveTo(dragStart_->position + static_cast<std::int64_t>(NRound(moved)));
}

void NScrollBar::Roll(int wheelDelta) {
    const bool isLessThanNotch = std::abs(wheelDelta) < 120;
    const double notches = isLessThanNotch ? (wheelDelta > 0) - (wheelDelta < 0) : wheelDelta / 120.0;
    const auto distance = static_cast<std::int64_t>(NRound(step * notches));
    MoveTo(GetAxis() == NAxis::X ? position_ + distance : position_ - distance);
}

/** Left and Right go the other way than one expects, but users know it so. */
std::optional<std::int64_t> NScrollBar::GetTargetOfKey(int key) const {
    const std::int64_t position = position_;
    switch (key) {
        case NKey::PageUp:
            return position - pageSize_;
        case NKey::PageDown:
            return position + pageSize_;
        case NKey::Home:
            return minimum_;
        case NKey::End:
            return maximum_;
        case NKey::Up:
        case NKey::Right:
            return position - step;
        case NKey::Down:
        case NKey::Left:
            return position + step;
        default:
            return {};
    }
}

NStdCursor NScrollBar::GetCursor(NPoint position) const {
    if (dragStart_) return NStdCursor::Move;
    switch (FindPart(Along(position, GetAxis()))) {
        case Part::Thumb:
            return NStdCursor::Move;
        case Part::FirstArrow:
        case Part::LastArrow:
            return NStdCursor::Link;
        default:
            return NStdCursor::Arrow;
    }
}

void NScrollBar::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    bool isVertical = true;
    NLoadAttribute(item, "vertical", isVertical);
    SetAxis(isVertical ? NAxis::Y : NAxis::X);
    NLoadAttribute(item, "increase", step);
    LoadRange(item, "position");
}

bool NScrollBar::SaveState(NXMLItem& item) {
    NControl::SaveState(item);
    item.SetAttribute("mmin", minimum_);
    item.SetAttribute("mmax", maximum_);
    item.SetAttribute("pos", position_);
    item.SetAttribute("pagesize", pageSize_);
    return true;
}

void NScrollBar::LoadState(const NXMLItem& item) {
    NControl::LoadState(item);
    LoadRange(item, "pos");
}

void NScrollBar::LoadRange(const NXMLItem& item, const NString& positionAttribute) {
    int minimum = minimum_;
    int maximum = maximum_;
    int position = position_;
    int pageSize = pageSize_;
    NLoadAttribute(item, "mmin", minimum);
    NLoadAttribute(item, "mmax", maximum);
    NLoadAttribute(item, "pagesize", pageSize);
    NLoadAttribute(item, positionAttribute, position);
    SetRange(minimum, maximum, position, pageSize);
}
