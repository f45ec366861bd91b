#include "gui/dialogs/NTellFailure.h"

#include "core/NTranslate.h"
#include "xml/NUpdateXMLFile.h"

static bool WantsRepair(NControl& owner, const NDamagedFile& damage) {
    const NString question = NTranslate(
        "Would you like to keep the damaged file under another name, and go on with what could be "
        "read of it?");
    return NMessageDialogWindow::ShowQuestion(damage.Message() + " " + question, &owner);
}

void NTellFailure(NControl& owner, const std::function<void()>& action) {
    try {
        action();
    } catch (const NDamagedFile& damage) {
        if (!WantsRepair(owner, damage)) return;
        NTellFailure(owner, [&] {
            NRepairXMLFile(damage.path);
            action();
        });
    } catch (const NException& exception) {
        NMessageDialogWindow::ShowError(exception.Message(), &owner);
    }
}
