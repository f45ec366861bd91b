#include "presets/NAskPresetName.h"

#include "core/NTranslate.h"
#include "gui/dialogs/NEditTextDialog.h"

std::optional<NString> NAskPresetName(NControl& owner, int number) {
    const NString proposal = NTranslate("Preset ") + NString::FromInteger(number);
    for (;;) {
        const auto name =
            NEditTextDialog::Run(&owner, proposal, {.info = NTranslate("Enter the name of the new preset")});
        if (!name || !name->IsEmpty()) return name;
    }
}
