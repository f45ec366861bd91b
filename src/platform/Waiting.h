#pragma once

#include <functional>

#include "platform/NativeTypes.h"

// Each message is handled on a stack of its own. So a handler can wait for the end of a dialog while the
// host, whose thread it is, goes on.

/**
 * Waits until `message` is posted to the window from now on. Handlers of one editor go on innermost first.
 * False when it won't come any more: the window or the editor closes. Hold no other lock than GuiLock.
 *
 *     ShowWindow(dialog, SW_SHOWNORMAL);
 *     WaitForMessage(dialog, WM_USER);  // its buttons post it
 */
bool WaitForMessage(HWND window, UINT message);

/** Runs code of an editor that may wait: until its end or until it does. */
void RunHandler(HWND editor, std::function<void()> handler);

/** Every call into the host goes through this: it runs on the host's own stack, without a lock of the GUI. */
void CallHost(const std::function<void()>& call);
