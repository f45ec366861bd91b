#include "gui/core/NWindow.h"

// The focus is a path from the window down: each control knows the child that leads on.

bool NControl::IsFocused() const { return window_.focusedControl_ == this; }

bool NControl::HasFocus() const {
    const NControl* control = window_.focusedControl_;
    while (control && control != this) control = control->parent_;
    return control == this;
}

bool NControl::CanReceiveFocus() const {
    if (!isTabStop || !takesInput || !IsEnabledRecursive()) return false;
    return IsShownRecursive() || !window_.IsWindowVisible();
}

void NControl::TakeFocus() {
    if (!parent_) window_.ActivateWindow();
    if (!CanReceiveFocus()) return;
    NWindow& window = window_;
    NControl* const before = window.focusedControl_;
    window.SetFocusedControl(this);
    if (before == this) return;
    focusedChild_ = nullptr;
    for (NControl* control = this; control->parent_; control = control->parent_) {
        control->parent_->focusedChild_ = control;
    }
    if (before) before->DispatchEvent({.type = NSystemEvent::FocusLost});
    const bool hasKeptFocus = window.focusedControl_ == this;  // or else it may be gone
    if (hasKeptFocus) DispatchEvent({.type = NSystemEvent::FocusGained});
}

void NControl::MoveFocusAway() { MoveFocus(1); }

void NControl::MoveFocusBack() { MoveFocus(-1); }

/** Goes round all controls of the window, each followed by those inside it. */
void NControl::MoveFocus(int step) {
    std::vector<NControl*> order;
    window_.ForEach([&](NControl& control) { order.push_back(&control); });
    const auto count = static_cast<int>(order.size());
    const auto start = static_cast<int>(std::ranges::find(order, this) - order.begin());
    for (int distance = 1; distance < count; ++distance) {
        NControl& next = *order[static_cast<std::size_t>((start + count + step * distance) % count)];
        if (!next.CanReceiveFocus()) continue;
        next.ScrollIntoView();
        return next.TakeFocus();
    }
}

void NControl::ScrollIntoView() {
    for (NControl* parent = parent_; parent; parent = parent->parent_) parent->ScrollTo(*this);
}

void NControl::MakeDefaultButton() {
    SetStdFont(NStdFont::Bold);
    AddEventHook();
}

void NControl::AddEventHook() { window_.eventHooks_.Add(this); }
