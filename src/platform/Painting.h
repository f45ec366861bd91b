#pragma once

#include "platform/NativeTypes.h"

// Repainting. What has changed in a window is one rectangle. WM_PAINT comes when no other message waits:
//
//     NRect area;
//     if (!GetUpdateRect(window, &area)) return;
//     ValidateRect(window);
//     ... draw into the picture ...
//     ShowPicture(window, area, picture);

/** Without a rectangle, the whole window. */
void InvalidateRect(HWND window, const NRect* area);
void ValidateRect(HWND window);
/** False when nothing has to be repainted. */
bool GetUpdateRect(HWND window, NRect* area);
/** Sends WM_PAINT at once if there is something to repaint. */
void UpdateWindow(HWND window);

/** Copies an area of the picture, which is that of the whole window, to the same place on the screen. */
void ShowPicture(HWND window, const NRect& area, const Picture& picture);
