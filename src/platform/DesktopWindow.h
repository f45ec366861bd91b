#pragma once

#include "platform/NativeWindow.h"

/** A window as this program sees it. */
struct DesktopWindow {
    HWND handle;
    NativeWindowKind kind;
    WNDPROC procedure;
    void* userData;
    NRect place;          // on the screen, or in the host's window
    HWND host = nullptr;  // another program's window that it lies in
    HWND owner = nullptr;
    bool isMenu = false;
    bool isVisible = false;
    bool isMinimized = false;
    bool wantsKeys = false;
    bool wantsArrows = false;
    bool followsHost = false;  // in its size
    NRect updateArea = {};

    bool IsOnScreen() const { return isVisible && !isMinimized; }
    NSize Size() const { return place.Size(); }
    NRect ClientArea() const { return NRect::Of(Size()); }
    bool TakesKeys() const { return wantsKeys || !host; }
};
