#include "platform/NativeWindow.h"

#include "platform/Desktop.h"
#include "platform/Fiber.h"
#include "platform/Handlers.h"

HWND CreateNativeWindow(NativeWindowKind kind, const NRect& place, WNDPROC procedure, void* userData) {
    // Never used twice, and above all numbers that the X server gives to windows.
    static std::uintptr_t lastHandle = 0xFFFFFFFF;
    const HWND handle = reinterpret_cast<HWND>(++lastHandle);

    Desktop& desktop = Desktop::Get();
    const DesktopWindow window = {handle, kind, procedure, userData, place};
    desktop.GetScreen().Create(desktop.windows.emplace(handle, window).first->second);
    return handle;
}

void MakeMenu(HWND window) {
    if (DesktopWindow* const found = Desktop::Get().Find(window)) found->isMenu = true;
}

void* GetUserData(HWND window) {
    const DesktopWindow* const found = Desktop::Get().Find(window);
    return found ? found->userData : nullptr;
}

void DestroyWindow(HWND window) {
    Desktop& desktop = Desktop::Get();
    ShowWindow(window, SW_HIDE);
    desktop.Send(window, WM_DESTROY);
    if (desktop.windows.erase(window) == 0) return;
    EndWaitsFor(window);
    desktop.messages.Drop(window);
    std::erase_if(desktop.timers, [&](const Desktop::Timer& timer) { return timer.window == window; });
    desktop.GetScreen().Destroy(window);
}

void SetParent(HWND window, HWND host) {
    Desktop& desktop = Desktop::Get();
    DesktopWindow* const moved = desktop.Find(window);
    if (!moved) return;
    moved->host = host;
    moved->place = moved->ClientArea();
    desktop.GetScreen().Embed(*moved);
}

void SetOwner(HWND window, HWND owner) {
    if (DesktopWindow* const owned = Desktop::Get().Find(window)) owned->owner = owner;
}

LRESULT DefWindowProcW(HWND window, UINT message, WPARAM, LPARAM lParam) {
    Desktop& desktop = Desktop::Get();
    const DesktopWindow* const found = desktop.Find(window);
    const KeyDetails key = KeyDetails::Unpack(lParam);
    if (message != WM_KEYDOWN || !found || !found->host || key.isKeptFromHost) return 0;
    desktop.keysOfHost.insert(key.code);
    desktop.GetScreen().HandKeyToHost(*found, key, true);
    return 0;
}

void SetWindowTextW(HWND window, const NString& title) {
    Desktop& desktop = Desktop::Get();
    if (desktop.Find(window)) desktop.GetScreen().SetTitle(window, title);
}

void ShowWindow(HWND window, int command) {
    Desktop& desktop = Desktop::Get();
    DesktopWindow* const shown = desktop.Find(window);
    if (!shown) return;
    shown->isVisible = command != SW_HIDE;
    shown->isMinimized = command == SW_MINIMIZE;
    shown->updateArea = shown->ClientArea();
    desktop.GetScreen().Show(*shown);

    if (!shown->IsOnScreen()) {
        if (desktop.capture == window) ReleaseCapture();
        if (desktop.focus == window) SetFocus(nullptr);
    } else if (!shown->host) {
        SetFocus(window);
    }
}

bool IsWindowVisible(HWND window) {
    const DesktopWindow* const found = Desktop::Get().Find(window);
    return found && found->isVisible;
}

bool IsIconic(HWND window) {
    const DesktopWindow* const found = Desktop::Get().Find(window);
    return found && found->isMinimized;
}

void MoveWindow(HWND window, const NRect& place) {
    Desktop& desktop = Desktop::Get();
    DesktopWindow* const moved = desktop.Find(window);
    if (!moved) return;
    const NSize oldSize = moved->Size();
    moved->place = moved->host ? place.MovedBy(-place.TopLeft()) : place;
    desktop.GetScreen().Place(*moved);
    if (moved->Size() != oldSize) desktop.SendSize(window);
}

NRect GetWindowRect(HWND window) {
    Desktop& desktop = Desktop::Get();
    const DesktopWindow* const found = desktop.Find(window);
    return found ? found->ClientArea().MovedBy(desktop.GetScreen().GetOrigin(*found)) : NRect();
}

void ScreenToClient(HWND window, NPoint* point) {
    const NRect place = GetWindowRect(window);
    *point = *point - place.TopLeft();
}

void ClientToScreen(HWND window, NPoint* point) {
    const NRect place = GetWindowRect(window);
    *point = *point + place.TopLeft();
}

void SetWindowShape(HWND window, std::span<const NRect> parts) {
    Desktop::Get().GetScreen().SetShape(window, parts);
}

NString GetWindowTitleAt(NPoint screenPoint) { return Desktop::Get().GetScreen().GetTitleAt(screenPoint); }

NRect GetWorkArea(const NPoint* screenPoint) { return Desktop::Get().GetScreen().GetWorkArea(screenPoint); }

void CloseScreen() {
    Desktop::Get().Close();
    FreeHandlers();
    Fiber::FreeStacks();
}
