#include "gui/core/NWindows.h"

#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "platform/NativeWindow.h"

NWindows::NWindows(std::unique_ptr<NStyle> style, NString dataFolder)
    : dataFolder_(std::move(dataFolder)), style_(std::move(style)) {
    instance_ = this;
}

NWindows::~NWindows() {
    instance_ = nullptr;
    CloseScreen();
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
