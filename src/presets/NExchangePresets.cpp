#include "presets/NExchangePresets.h"

#include "core/NFormat.h"
#include "core/NThread.h"
#include "core/NTranslate.h"
#include "gui/dialogs/NProgressWindow.h"
#include "gui/dialogs/NTellFailure.h"
#include "presets/NBackgroundExchange.h"
#include "presets/NPresetManager.h"

/** Throws when it fails, or when the user has cancelled it. */
static int Exchange(NControl& owner, const NPresetExchange& exchange) {
    NProgressWindow progress(&owner);
    progress.SetStep(NTranslate("Searching for internet connection for online preset exchange"), 0,
                     NBackgroundExchange::stepCount);
    progress.Show();
    const NBackgroundExchange running(exchange);
    for (int step = 0; step < NBackgroundExchange::stepCount; NSleep(20)) {
        const int before = std::exchange(step, running.GetStep());
        if (before == 0 && step > 0) progress.SetInfoText(NTranslate("Performing online preset exchange"));
        progress.SetProgress(step);
    }
    return running.GetNewPresetCount();
}

void NExchangePresets(NControl& owner, const NPresetManager& manager, const NString& page) {
    NTellFailure(owner, [&] {
        const int count =
            Exchange(owner, {.page = page, .kind = manager.Kind(), .file = manager.File().Path()});
        const NString none = NTranslate(
            "There are no new presets available. Note that presets are managed by our administrators and "
            "this is done usually once a week.");
        const NString some = NFormatText(NTranslate("{0} presets have been added."), count);
        NMessageDialogWindow::ShowInformation(count > 0 ? some : none, &owner);
    });
}
