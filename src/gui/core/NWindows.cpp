#include "gui/core/NWindows.h"

#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"

NWindows::NWindows(std::unique_ptr<NStyle> style, NString dataFolder)
    : dataFolder_(std::move(dataFolder)), style_(std::move(style)) {
    instance_ = this;
    style_->Initialize();
    invalidatorThread_.Start(NThread::Priority::Idle);
    waker_.Start(NThread::Priority::Low);
}

NWindows::~NWindows() {
    invalidatorThread_.Stop();
    waker_.Stop();
    instance_ = nullptr;
    windowSystem_.Close();
}

int NWindows::NForceExecuteEventsThread::Thread() {
    for (; !StopRequested(); Sleep(10))
        if (isPending.exchange(false)) WakeGuiThread();
    return 0;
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

void NWindows::DropClicksForNow() { dropsClicksUntilMs_ = windowSystem_.Now() + 100; }
bool NWindows::DropsClicks() const { return windowSystem_.Now() < dropsClicksUntilMs_; }
