#pragma once

#include "platform/NSystemWindow.h"

/** What there is to know of a window of this program. */
struct DesktopWindow {
    NWindowId handle;
    NSystemWindow::Kind kind;
    NRect place;  // on the screen, or in the host's window
    NWindowHandler handler;
    std::uintptr_t host = 0;  // another program's window that it lies in
    NWindowId owner = NWindowId::None;
    bool isMenu = false;
    bool isVisible = false;
    bool isMinimized = false;
    bool isHostHidden = false;  // so nobody sees it
    bool keepsFocus = false;    // until the user presses elsewhere
    bool wantsKeys = false;
    bool wantsArrows = false;
    bool acceptsFiles = false;
    bool followsHost = false;  // in its size
    NSize leastSize = {1, 1};  // that the user can give it
    NSize mostSize = {0x7FFFFFFF, 0x7FFFFFFF};
    NRect updateArea = {};

    bool IsOnScreen() const { return isVisible && !isMinimized && !isHostHidden; }
    NSize Size() const { return place.Size(); }
    NRect ClientArea() const { return NRect::Of(Size()); }
    bool TakesKeys() const { return wantsKeys || !host; }
    void Invalidate(const NRect& area) { updateArea = updateArea | (area & ClientArea()); }
};
