#include "gui/core/NStyle.h"
#include "gui/lists/NRowControl.h"

// The view is known by its first row. All else follows: where each row in view lies, and with that what is
// painted, what a click hits and how far the view can scroll.

void NRowControl::SetItemHeight(int height) {
    if (itemHeight_ == height) return;
    itemHeight_ = std::max(height, 0);
    Actualise();
}

int NRowControl::GetRowHeight() const {
    if (HasMeasuredRows()) return 0;
    return std::max(itemHeight_ ? GetStyle().ScaleY(*itemHeight_) : GetStyle().GetMetric(metrics_.rowHeight),
                    1);
}

void NRowControl::UpdateVisibleRectangle() {
    NControl::UpdateVisibleRectangle();
    Actualise();
    if (!HasGeometry()) EnsureVisible(focused_);
}

void NRowControl::Actualise() {
    heights_.clear();
    UpdateRows();
}

void NRowControl::UpdateRows() {
    focused_ = std::clamp(focused_, 0, std::max(GetItemCount() - 1, 0));
    const int width = GetRowArea().Width();
    if (minimalColumnWidth_ > 0) {
        columnCount_ = std::max(width / std::max(GetStyle().ScaleX(minimalColumnWidth_), 1), 1);
    }
    columnWidth_ = std::max(width / columnCount_, 1);
    UpdateView();
}

void NRowControl::UpdateView() {
    Invalidate();
    places_.clear();
    if (GetRowArea().IsEmpty()) return;
    const int count = GetItemCount();
    const int lastFirst = FindFirstThatShows(count - 1);
    firstVisible_ = std::clamp(firstVisible_, 0, lastFirst);
    firstVisible_ -= firstVisible_ % GetRowStep();
    places_ = PlaceRows(firstVisible_);
    scrollBar_.step = GetRowStep();
    scrollBar_.SetRange(0, std::max(count - 1, 0), firstVisible_, std::max(count - lastFirst, 1));
}

void NRowControl::SetFirstVisible(int index) {
    const int before = std::exchange(firstVisible_, index);
    UpdateView();
    if (firstVisible_ != before) OnFirstVisibleChange.Post({.source = this});
}

void NRowControl::EnsureVisible(int index) {
    if (!IsValidIndex(index) || GetRowArea().IsEmpty()) return;
    const int nearest = std::clamp(firstVisible_, FindFirstThatShows(index), index);
    if (nearest != firstVisible_) SetFirstVisible(nearest);
}

/** Where the earliest view begins that has the whole row in it. */
int NRowControl::FindFirstThatShows(int index) {
    const NRect area = GetRowArea();
    if (!HasMeasuredRows()) {
        const int rowsInView = std::max(area.Height() / GetRowHeight(), 1);
        return std::max(index / columnCount_ - rowsInView + 1, 0) * columnCount_;
    }
    const auto isShownFrom = [&](int first) {
        const std::vector<NRect> places = PlaceRows(first);
        const auto offset = static_cast<std::size_t>(index - first);
        return offset < places.size() && places[offset].bottom <= area.bottom;
    };
    int first = std::max(index, 0);
    while (first > 0 && isShownFrom(first - 1)) --first;
    return first;
}

/** The last one may be cut off. */
std::vector<NRect> NRowControl::PlaceRows(int first) {
    const NRect area = GetRowArea();
    std::vector<NRect> places;
    for (int index = first; index < GetItemCount(); ++index) {
        const int offset = index - first;
        const int height = GetHeight(index);
        const NRect place = HasMeasuredRows() ? PlaceBelow(places, height)
                                              : NRect::Of({area.left + offset % columnCount_ * columnWidth_,
                                                           area.top + offset / columnCount_ * height},
                                                          {columnWidth_, height});
        if (place.top > area.bottom) break;
        places.push_back(place);
    }
    return places;
}

/** Only the last column has a row that is cut off. */
NRect NRowControl::PlaceBelow(const std::vector<NRect>& places, int height) const {
    const NRect area = GetRowArea();
    const NSize size = {columnWidth_, height};
    if (places.empty()) return NRect::Of(area.TopLeft(), size);
    const NRect& last = places.back();
    const NRect below = NRect::Of({last.left, last.bottom + 1}, size);
    const bool isInLastColumn = (last.left - area.left) / columnWidth_ >= columnCount_ - 1;
    return below.bottom <= area.bottom || isInLastColumn ? below
                                                         : NRect::Of({last.right + 1, area.top}, size);
}

int NRowControl::GetHeight(int index) {
    if (!HasMeasuredRows()) return GetRowHeight();
    heights_.resize(static_cast<std::size_t>(GetItemCount()));
    int& height = heights_[static_cast<std::size_t>(index)];
    if (height == 0) height = std::max(MeasureHeight(GetRow(index)), 1);
    return height;
}

NRect NRowControl::GetItemRect(int index) const {
    const int offset = index - firstVisible_;
    return offset >= 0 && offset < GetVisibleCount() ? places_[static_cast<std::size_t>(offset)] : NRect();
}

void NRowControl::InvalidateItem(int index) { InvalidateRectangle(GetItemRect(index)); }

int NRowControl::GetRowAt(NPoint position) const {
    const int index = FindRowBefore(position);
    return GetItemRect(index).Contains(position) ? index : -1;
}

int NRowControl::FindRowBefore(NPoint position) const {
    int index = firstVisible_ + GetVisibleCount() - 1;
    const auto isBehind = [&](const NRect& place) {
        return place.left > position.x || place.top > position.y;
    };
    while (index > firstVisible_ && isBehind(GetItemRect(index))) --index;
    return index;
}
