#include "gui/controls/NRepeaterButton.h"

static constexpr int firstIntervalMs = 200;
static constexpr int shortestIntervalMs = 40;

void NRepeaterButton::BeginPress(NPoint position) {
    const bool isRepeating = intervalMs_ > 0;  // held by mouse and key
    if (isRepeating) return;
    PressAgainIn(firstIntervalMs);
    Press(position);
}

void NRepeaterButton::EndPress(NPoint, bool) { PressAgainIn(0); }

void NRepeaterButton::Refresh() {
    if (!IsHeld()) return PressAgainIn(0);
    PressAgainIn(std::max(intervalMs_ * 9 / 10, shortestIntervalMs));
    Press(GetMousePosition());
}

void NRepeaterButton::PressAgainIn(int intervalMs) {
    intervalMs_ = intervalMs;
    if (intervalMs > 0) return StartTimer(intervalMs);
    StopTimer();
}
