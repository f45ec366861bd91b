#pragma once

#include "core/NStringList.h"
#include "platform/NativeTypes.h"

// Focus, keyboard and mouse.

/**
 * Gives the window the focus among those of this program: an embedded editor has it while the host keeps the
 * keys (see WantKeys). Sends WM_KILLFOCUS and WM_SETFOCUS, or nothing when it has the focus already.
 */
void SetFocus(HWND window);
/** The window that has it, or null. */
HWND GetFocus();

/**
 * Whether a window inside a host's takes the keys while it has the focus. At first it does not, so the space
 * bar goes on starting the transport; a text that is edited wants them. Other windows always have their keys.
 */
void WantKeys(HWND window, bool wanted);

/** Whether such a window takes the arrows, Home and End all the same while the pointer is over it. */
void WantArrows(HWND window, bool wanted);

/** The mouse buttons and keys that are held now, as in NInputState. */
std::uint8_t GetHeldKeys();

/**
 * Has all mouse messages sent to the window, until another one captures the mouse or it is released. The
 * window that loses them receives WM_CAPTURECHANGED.
 */
void SetCapture(HWND window);
void ReleaseCapture();

/** Asks for one WM_MOUSELEAVE. */
void TrackMouseLeave(HWND window);

NPoint GetCursorPos();

/**
 * Lets a drag go on without end: until the capture ends, mouse moves count on past the edges of the screen.
 * Then the pointer is back at the start.
 */
void HoldPointer(NPoint start);

using HCURSOR = struct NativeCursor*;
HCURSOR MakeCursor(const Picture& picture, NPoint hotSpot);
void DestroyCursor(HCURSOR cursor);
/** Sets the cursor of the window under the pointer. */
void SetCursor(HCURSOR cursor);

/** Whether files can be dropped on the window. */
void DragAcceptFiles(HWND window, bool accept);
/** The paths that the latest WM_DROPFILES is about. */
const NStringList& GetDroppedFiles();
