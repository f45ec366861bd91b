#pragma once

#include "gui/draw/NBitmap.h"
#include "platform/NativeTypes.h"

/** What the window system keeps for a window. */
class NMSWindowsWindowDescriptor {
public:
    HWND handle = nullptr;
    NBitmap backBuffer;      // the whole window as it was painted last
    NRect restoreRectangle;  // where it was before it was maximized
    bool isMaximized = false;
};
