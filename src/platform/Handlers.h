#pragma once

#include "platform/Waiting.h"

// How handlers of events run and wait: see Waiting.h.

/** Whether there is a handler that need not wait any more. */
bool CanContinueHandlers();
void ContinueHandlers();

/** Ends all waiting for the dialogs of an editor. */
void EndWaitsOf(NWindowId editor);

/** Gives back what is kept for the next ones. */
void FreeHandlers();
