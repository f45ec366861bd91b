#include "presets/NConfirm.h"

#include "gui/dialogs/NMessageDialogWindow.h"
#include "plugin/NPluginConfiguration.h"

bool NConfirm(NControl& owner, const NString& question) {
    const bool asks = NPluginConfiguration::Get(NPluginConfiguration::Switch::ConfirmationEnabled);
    return !asks || NMessageDialogWindow::ShowQuestion(question, &owner);
}
