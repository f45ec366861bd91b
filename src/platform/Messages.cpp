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

static void Activate(HWND window, bool hasFocus) {
    if (hasFocus) SetFocus(window);
    if (!hasFocus && GetFocus() == window) SetFocus(nullptr);
}

/** The host gets the release of exactly those keys that it was given. */
static bool HandReleaseToHost(const MSG& message) {
    Desktop& desktop = Desktop::Get();
    const KeyDetails key = KeyDetails::Unpack(message.lParam);
    const DesktopWindow* const window = desktop.Find(message.hwnd);
    if (!window || desktop.keysOfHost.erase(key.code) == 0) return false;
    desktop.GetScreen().HandKeyToHost(*window, key, false);
    return true;
}

LRESULT DispatchMessageW(const MSG* message) {
    Desktop& desktop = Desktop::Get();
    switch (message->message) {
        case WM_ACTIVATE:
            Activate(message->hwnd, message->wParam != 0);
            return 0;
        case WM_SIZE:
            return desktop.SendSize(message->hwnd);
        case WM_KEYUP:
            if (HandReleaseToHost(*message)) return 0;
            break;
    }
    return desktop.Send(message->hwnd, message->message, message->wParam, message->lParam);
}

void PostMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    Desktop::Get().messages.Add({window, message, wParam, lParam});
}

void SetTimer(HWND window, WPARAM id, int periodMs, bool goesOnUnseen) {
    KillTimer(window, id);
    Desktop::Get().timers.push_back({window, id, periodMs, GetTickCount64() + periodMs, goesOnUnseen});
}

void KillTimer(HWND window, WPARAM id) {
    std::erase_if(Desktop::Get().timers,
                  [&](const Desktop::Timer& timer) { return timer.window == window && timer.id == id; });
}

std::int64_t GetTickCount64() { return Desktop::Get().GetScreen().Now(); }
