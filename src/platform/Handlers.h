#pragma once

#include "platform/Messages.h"
#include "platform/Waiting.h"

// How handlers of events run and wait: see Waiting.h.

/** Whether there is a handler that need not wait any more. */
bool CanContinueHandlers();
void ContinueHandlers();

/** True when a handler waits for the message, which is used up then. */
bool OfferToHandlers(const MSG& message);
/** Ends all waiting for messages to a window. */
void EndWaitsFor(HWND window);
/** Ends all waiting for the dialogs of an editor. */
void EndWaitsOf(HWND editor);

/** Gives back what is kept for the next ones. */
void FreeHandlers();
