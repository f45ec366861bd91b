#pragma once

#include "core/NStringList.h"
#include "platform/NativeTypes.h"

// Focus, keyboard and mouse.

/** Keys that are not listed have the character on them: 'A', '0'. */
enum {
    VK_LBUTTON = 1,
    VK_RBUTTON = 2,
    VK_MBUTTON = 4,
    VK_BACK = 8,
    VK_TAB = 9,
    VK_RETURN = 13,
    VK_SHIFT = 16,
    VK_CONTROL = 17,
    VK_MENU = 18,  // Alt
    VK_ESCAPE = 27,
    VK_SPACE = 32,
    VK_PRIOR = 33,
    VK_NEXT = 34,
    VK_END = 35,
    VK_HOME = 36,
    VK_LEFT = 37,
    VK_UP = 38,
    VK_RIGHT = 39,
    VK_DOWN = 40,
    VK_INSERT = 45,
    VK_DELETE = 46,
    VK_F1 = 112,
    VK_PACKET = 231  // only brings a character
};

enum { MK_LBUTTON = 1, MK_RBUTTON = 2, MK_SHIFT = 4, MK_CONTROL = 8, MK_MBUTTON = 16, MK_ALT = 32 };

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

/** MK_ flags of the mouse buttons and keys that are held now. */
WPARAM GetHeldKeys();

/**
 * Has all mouse messages sent to the window, until another one captures the mouse or it is released. The
 * window that loses them receives WM_CAPTURECHANGED.
 */
void SetCapture(HWND window);
void ReleaseCapture();

/** Asks for one WM_MOUSELEAVE. */
void TrackMouseLeave(HWND window);

POINT GetCursorPos();
/** False when the pointer does not follow, as under some compositors. */
bool SetCursorPos(POINT screenPoint);

using HCURSOR = struct NativeCursor*;
HCURSOR MakeCursor(const Picture& picture, POINT hotSpot);
void DestroyCursor(HCURSOR cursor);
/** Sets the cursor of the window under the pointer. */
void SetCursor(HCURSOR cursor);

/** Whether files can be dropped on the window. */
void DragAcceptFiles(HWND window, bool accept);
/** The paths that the latest WM_DROPFILES is about. */
const NStringList& GetDroppedFiles();
