#include "platform/Messages.h"

#include <algorithm>

#include "platform/Desktop.h"
#include "platform/Handlers.h"

bool PeekMessageW(MSG* message) {
    Desktop& desktop = Desktop::Get();
    desktop.GetScreen().ReadEvents();
    std::optional<MSG> next;
    do {
        next = desktop.TakePosted();
    } while (next && OfferToHandlers(*next));
    if (!next) next = desktop.TakeTick(GetTickCount64());
    if (!next) next = desktop.FindRepaint();
    if (next) *message = *next;
    return next.has_value();
}

LRESULT DispatchMessageW(const MSG* message) {
    Desktop& desktop = Desktop::Get();
    const auto [window, kind, wParam, lParam] = *message;
    if (kind == WM_SIZE) return desktop.SendSize(window);
    if (kind != WM_ACTIVATE) return desktop.Send(window, kind, wParam, lParam);

    if (wParam) {
        SetFocus(window);
    } else if (desktop.focus == window) {
        SetFocus(nullptr);
    }
    return 0;
}

void PostMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    Desktop::Get().messages.Add({window, message, wParam, lParam});
}

void SetTimer(HWND window, WPARAM id, int periodMs) {
    KillTimer(window, id);
    Desktop::Get().timers.push_back({window, id, periodMs, GetTickCount64() + periodMs});
}

void KillTimer(HWND window, WPARAM id) {
    std::erase_if(Desktop::Get().timers,
                  [&](const Desktop::Timer& timer) { return timer.window == window && timer.id == id; });
}

std::int64_t GetTickCount64() { return Desktop::Get().GetScreen().Now(); }
