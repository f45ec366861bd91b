#include "gui/controls/NRepeaterButton.h"

static constexpr int firstIntervalMs = 200;
static constexpr int shortestIntervalMs = 40;

void NRepeaterButton::BeginPress(const NSystemEvent& event) {
    const bool isRepeating = intervalMs_ > 0;  // held by mouse and key
    if (isRepeating) return;
    PressAgainIn(firstIntervalMs);
    Press(event);
}

void NRepeaterButton::EndPress(const NSystemEvent&, bool) { PressAgainIn(0); }

void NRepeaterButton::Refresh() {
    if (!IsHeld()) return PressAgainIn(0);
    PressAgainIn(std::max(intervalMs_ * 9 / 10, shortestIntervalMs));
    Press({.type = NSystemEvent::LeftDown, .position = GetMousePosition()});
}

void NRepeaterButton::PressAgainIn(int intervalMs) {
    intervalMs_ = intervalMs;
    if (intervalMs > 0) return StartTimer(intervalMs);
    StopTimer();
}
