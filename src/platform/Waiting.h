#pragma once

#include <functional>

#include "platform/NWindowEvent.h"

// Each event is handled on a stack of its own. So a handler can wait for the end of a dialog while the
// host, whose thread it is, goes on.

/**
 * Waits until EndDialog, or until the dialog or its editor closes. Handlers of one editor go on innermost
 * first. Hold no other lock than GuiLock.
 */
void WaitForDialog(NWindowId dialog);
void EndDialog(NWindowId dialog);

/** Runs code of an editor that may wait: until its end or until it does. */
void RunHandler(NWindowId editor, std::function<void()> handler);

/** Every call into the host goes through this: it runs on the host's own stack, without a lock of the GUI. */
void CallHost(const std::function<void()>& call);
