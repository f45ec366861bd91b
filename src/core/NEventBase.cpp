#include "core/NEventBase.h"

#include <algorithm>

#include "core/NEventTarget.h"

void NEventBase::Link(NEventTarget& target) {
    if (std::ranges::find(target.events_, this) == target.events_.end()) target.events_.push_back(this);
}

void NEventBase::Unlink(NEventTarget& target) { std::erase(target.events_, this); }

void NEventBase::HandlerRemoved(std::size_t index) {
    for (Delivery* delivery = deliveries_; delivery; delivery = delivery->outer_) {
        if (index < delivery->next_) --delivery->next_;
        if (index < delivery->end_) --delivery->end_;
    }
}

void NEventBase::EndDeliveries() {
    for (Delivery* delivery = deliveries_; delivery; delivery = delivery->outer_) {
        delivery->event_ = nullptr;
        delivery->end_ = 0;
    }
}

NEventBase::Delivery::Delivery(NEventBase& event, std::size_t handlerCount)
    : event_(&event), outer_(event.deliveries_), end_(handlerCount) {
    event.deliveries_ = this;
}

NEventBase::Delivery::~Delivery() {
    if (!event_) return;
    Delivery** link = &event_->deliveries_;
    while (*link != this) link = &(*link)->outer_;
    *link = outer_;
}
