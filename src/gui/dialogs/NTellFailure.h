#pragma once

#include "core/NException.h"
#include "gui/dialogs/NMessageDialogWindow.h"

/** Does what the user has asked for. When it fails, a message says why. */
template <class Action> void NTellFailure(NControl& owner, Action action) {
    try {
        action();
    } catch (const NException& exception) {
        NMessageDialogWindow::ShowError(exception.Message(), &owner);
    }
}
