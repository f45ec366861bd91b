#pragma once

#include <span>

#include "core/NString.h"
#include "platform/NativeTypes.h"

// Windows. Each is one flat picture without a frame, and belongs to the GUI thread. What a call causes, the
// window hears of within the call.

using WNDPROC = LRESULT (*)(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

enum class NativeWindowKind { Normal, Tool };  // tools do not stand in the task bar

/** Makes a hidden window, which sends its messages to the procedure. */
HWND CreateNativeWindow(NativeWindowKind kind, const NRect& place, WNDPROC procedure, void* userData);

/** Makes the window a menu, before it is shown: it takes all input while it has the focus. */
void MakeMenu(HWND window);

/** What the window was made with. Null for other programs' windows and for those that are gone. */
void* GetUserData(HWND window);

/** Sends WM_DESTROY. Timers and waiting messages go with the window. */
void DestroyWindow(HWND window);

/** Puts the window into the corner of a host's one, or with null takes it out again. */
void SetParent(HWND window, HWND host);

/** The window stays above its owner. Its dialogs end before those of the owner. */
void SetOwner(HWND window, HWND owner);

/** What a window procedure does with messages that it does not use: keys go to the host. */
LRESULT DefWindowProcW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

void SetWindowTextW(HWND window, const NString& title);

enum { SW_HIDE = 0, SW_SHOWNORMAL = 1, SW_MINIMIZE = 6, SW_RESTORE = 9 };

/** A window that shows up gets the focus, unless it lies in a host's; one that is hidden loses it. */
void ShowWindow(HWND window, int command);
bool IsWindowVisible(HWND window);
bool IsIconic(HWND window);

/** Sends WM_SIZE when the size changes. In a host's window it stays in the corner. */
void MoveWindow(HWND window, const NRect& place);
/** Its place on the screen. */
NRect GetWindowRect(HWND window);
void ScreenToClient(HWND window, NPoint* point);
void ClientToScreen(HWND window, NPoint* point);

/** Leaves only these parts of the window. None means all of it. */
void SetWindowShape(HWND window, std::span<const NRect> parts);

/** The title of the window that lies there, of whatever program. */
NString GetWindowTitleAt(NPoint screenPoint);

/** What panels leave of the screen that is nearest to a point; without one, of the first screen. */
NRect GetWorkArea(const NPoint* screenPoint);

/** Gives back all that the windows needed. For the end, when they are gone; a new window begins anew. */
void CloseScreen();
