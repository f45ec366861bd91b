#pragma once

#include "gui/dialogs/NMessageDialogWindow.h"

/**
 * Does what the user has asked for. When it fails, a message says why. When a damaged file is in its way, the
 * user may go on with what is left of that, and the action runs again: questions come before it.
 */
void NTellFailure(NControl& owner, const std::function<void()>& action);
