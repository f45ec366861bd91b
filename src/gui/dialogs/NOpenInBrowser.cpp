#include "gui/dialogs/NOpenInBrowser.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "streams/NFile.h"

void NOpenInBrowser(NControl& owner, const NString& page) {
    NFile::ExecuteWWW(page, owner, [&owner, page] {
        const NString message =
            "Could not open your web browser. There is probably none configured on your system. The page is "
            "{0}";
        NMessageDialogWindow::ShowInformation(NFormatText(NTranslate(message), page), &owner);
    });
}
