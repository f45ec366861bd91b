#include "presets/NExchangePresets.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "gui/dialogs/NAwaitTask.h"
#include "gui/dialogs/NTellFailure.h"
#include "presets/NBackgroundExchange.h"
#include "presets/NPresetExchange.h"

/** Throws when it fails, or when the user has cancelled it. */
static int Exchange(NControl& owner, const NPresetManager& presets, const NString& page) {
    const NBackgroundExchange running(presets, page);
    NAwaitTask(owner, running.task,
               {NTranslate("Looking for an internet connection for the online preset exchange"),
                NTranslate("Performing online preset exchange")},
               NPresetExchange::stepCount);
    return running.GetNewPresetCount();
}

void NExchangePresets(NControl& owner, const NPresetManager& manager, const NString& page) {
    NTellFailure(owner, [&] {
        const int count = Exchange(owner, manager, page);
        const NString none = NTranslate(
            "There are no new presets available. Our administrators usually add presets once a week.");
        const NString some = NFormatText(NTranslate("{0} presets have been added."), count);
        NMessageDialogWindow::ShowInformation(count > 0 ? some : none, &owner);
    });
}
