#include "gui/style/NBaseStyleConfiguration.h"

#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/dialogs/NFileDialog.h"
#include "gui/dialogs/NTellFailure.h"
#include "module/NHelpText.h"
#include "streams/NStdFileStream.h"

NBaseStyleConfiguration::NBaseStyleConfiguration(NControl* owner, NBaseStyle& style)
    : NStyleConfiguration(owner, style), style_(style) {
    auto& load = Add<NButton>("loaddef", NTranslate("Load definition"));
    load.SetHelp(NHelpText("NBaseStyleConfiguration", "Load definition"));
    load.OnClick.Connect<&NBaseStyleConfiguration::LoadDefinition>(this);
    auto& save = Add<NButton>("savedef", NTranslate("Save definition"));
    save.SetHelp(NHelpText("NBaseStyleConfiguration", "Save definition"));
    save.OnClick.Connect<&NBaseStyleConfiguration::SaveDefinition>(this);

    auto& buttons = AddLayout<NLayoutBottom>();
    buttons.AddControl(load);
    buttons.AddControl(save);
    AddColors(*this, *this);
}

static std::optional<NString> AskForFile(NControl& owner, const NString& title, NFileDialog::Mode mode) {
    return NFileDialog(&owner, "BaseStyleLoadDialog", NTranslate(title), mode,
                       {{NTranslate("Style definition files"), {"nrf"}}})
        .Run();
}

void NBaseStyleConfiguration::LoadDefinition() {
    const auto path = AskForFile(*this, "Load style definition", NFileDialog::Mode::Load);
    if (!path) return;
    Apply([&] {
        NStdFileStream file(*path);
        style_.LoadResources(file);
        style_.Rebuild();
    });
}

/** An older file of the name stays as it is until the new one is complete. */
void NBaseStyleConfiguration::SaveDefinition() {
    const auto path = AskForFile(*this, "Save style definition", NFileDialog::Mode::Save);
    if (!path) return;
    NTellFailure(*this, [&] {
        NStdFileStream file(*path, NStdFileStream::Mode::Create);
        style_.SaveResources(file);
        file.Close();
    });
}
