#include "gui/core/NWindows.h"

#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"

NWindows::NWindows(std::unique_ptr<NStyle> style, NString dataFolder)
    : dataFolder_(std::move(dataFolder)), style_(std::move(style)) {
    instance_ = this;
}

NWindows::~NWindows() {
    instance_ = nullptr;
    windowSystem_.Close();
}

void NWindows::UpdateWindowsOfStyle(const NStyle& style) {
    for (NWindow* window : windows_)
        if (&window->NControl::GetStyle() == &style) window->InvalidateStyleLayout();
}

void NWindows::ForceCursor(std::optional<NStdCursor> cursor) {
    forcedCursor_ = cursor;
    UpdateForegroundCursor();
}

void NWindows::UpdateForegroundCursor() {
    if (NWindow* const window = GetForegroundWindow()) window->UpdateCursor();
}

NWindow* NWindows::Find(NWindowId id) const {
    for (NWindow* const window : windows_)
        if (window->GetSystemWindow().Id() == id) return window;
    return nullptr;
}

NWindow* NWindows::GetForegroundWindow() const {
    for (NWindow* const window : windows_)
        if (window->GetSystemWindow().HasFocus()) return window;
    return nullptr;
}

void NWindows::SetTabletMode(bool isOn) {
    constexpr int distanceForMice = 4, distanceForFingers = 16;
    isTabletMode_ = isOn;
    windowSystem_.SetDoubleClickDistance(isOn ? distanceForFingers : distanceForMice);
}

void NWindows::DropClicksForNow() { dropsClicksUntilMs_ = windowSystem_.Now() + 100; }
bool NWindows::DropsClicks() const { return windowSystem_.Now() < dropsClicksUntilMs_; }
