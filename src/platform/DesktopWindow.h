#pragma once

#include "platform/NativeWindow.h"

/** A window as this program sees it. */
struct DesktopWindow {
    HWND handle;
    NativeWindowKind kind;
    WNDPROC procedure;
    void* userData;
    RECT place;           // on the screen, or in the host's window
    HWND host = nullptr;  // another program's window that it lies in
    HWND owner = nullptr;
    bool isMenu = false;
    bool isVisible = false;
    bool isMinimized = false;
    bool wantsKeys = false;
    bool followsHost = false;  // in its size
    RECT updateArea = {};

    bool IsOnScreen() const { return isVisible && !isMinimized; }
    SIZE Size() const { return {place.right - place.left, place.bottom - place.top}; }
    RECT ClientArea() const { return {0, 0, Size().cx, Size().cy}; }
    bool TakesKeys() const { return wantsKeys || !host; }
};
