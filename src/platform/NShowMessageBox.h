#pragma once

#include "core/NString.h"

/**
 * Tells the user something where there is no style that a window of ours could have: in a plain window, which
 * a click or a key closes, and without a display on the standard error output. It never waits for the user.
 */
void NShowMessageBox(const NString& text);
