#include "platform/Input.h"

#include <utility>

#include "platform/Desktop.h"

void SetFocus(HWND window) {
    Desktop& desktop = Desktop::Get();
    const HWND loser = desktop.focus;
    if (window == loser) return;
    desktop.focus = window;
    desktop.GetScreen().SetFocus(desktop.Find(window));
    desktop.Send(loser, WM_KILLFOCUS, reinterpret_cast<WPARAM>(window));
    const bool isStillWanted = desktop.focus == window;  // the loser may have taken it back
    if (isStillWanted) desktop.Send(window, WM_SETFOCUS);
}

HWND GetFocus() { return Desktop::Get().focus; }

void WantKeys(HWND window, bool wanted) {
    Desktop& desktop = Desktop::Get();
    DesktopWindow* const found = desktop.Find(window);
    if (!found || found->wantsKeys == wanted) return;
    found->wantsKeys = wanted;
    if (desktop.focus == window) desktop.GetScreen().SetFocus(found);
}

void WantArrows(HWND window, bool wanted) {
    if (DesktopWindow* const found = Desktop::Get().Find(window)) found->wantsArrows = wanted;
}

std::uint8_t GetHeldKeys() { return Desktop::Get().GetScreen().GetPointer().held; }

void SetCapture(HWND window) {
    Desktop& desktop = Desktop::Get();
    const HWND loser = std::exchange(desktop.capture, window);
    if (loser != window) desktop.LetGoOfPointer();
    if (loser != window) desktop.Send(loser, WM_CAPTURECHANGED, 0, reinterpret_cast<LPARAM>(window));
    desktop.PostLeave();
}

void ReleaseCapture() { SetCapture(nullptr); }

void TrackMouseLeave(HWND window) {
    Desktop& desktop = Desktop::Get();
    desktop.leaving = window;
    desktop.PostLeave();
}

NPoint GetCursorPos() { return Desktop::Get().GetScreen().GetPointer().point; }

void HoldPointer(NPoint start) {
    Desktop& desktop = Desktop::Get();
    if (desktop.capture) desktop.heldPointer.emplace(start, GetCursorPos());
}

HCURSOR MakeCursor(const Picture& picture, NPoint hotSpot) {
    return Desktop::Get().GetScreen().MakeCursor(picture, hotSpot);
}

void DestroyCursor(HCURSOR cursor) {
    Desktop& desktop = Desktop::Get();
    if (desktop.HasScreen()) desktop.GetScreen().DestroyCursor(cursor);  // else it went with its screen
}

void SetCursor(HCURSOR cursor) {
    Desktop& desktop = Desktop::Get();
    desktop.GetScreen().SetCursor(desktop.MouseTarget(), cursor);
}

void DragAcceptFiles(HWND window, bool accept) { Desktop::Get().GetScreen().AcceptFiles(window, accept); }

const NStringList& GetDroppedFiles() { return Desktop::Get().droppedFiles; }
