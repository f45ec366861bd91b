#include "gui/core/NWindows.h"

#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "platform/NativeWindow.h"

NWindows::NWindows(std::unique_ptr<NStyle> style, NString dataFolder)
    : dataFolder_(std::move(dataFolder)), style_(std::move(style)) {
    style_->Initialize();  // fails where its files are damaged
    instance_ = this;
    invalidatorThread_.Start(NThread::Priority::Idle);
    waker_.Start(NThread::Priority::Low);
}

NWindows::~NWindows() {
    invalidatorThread_.Stop();
    waker_.Stop();
    instance_ = nullptr;
    CloseScreen();
}

int NWindows::NForceExecuteEventsThread::Thread() {
    for (; !StopRequested(); Sleep(10))
        if (isPending.exchange(false)) Get().windowSystem_.SendForceExecuteEvents();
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
    if (NWindow* const window = windowSystem_.GetForegroundControl()) window->UpdateCursor();
}
