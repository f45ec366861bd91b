#include "gui/style/NStyleConfiguration.h"

#include "core/NTranslate.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NControlPresets.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NWindows.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/editors/NColorSelectButton.h"
#include "gui/editors/NColorStripes.h"
#include "module/NHelpText.h"

/** What the main colours are for. */
static constexpr NString colorLabels[] = {"General control background", "Control title background",
                                          "Background of editors", "Highlight of selectors"};

NStyleConfiguration::Backup::Backup(const NBaseStyle& style) {
    style.SaveConfiguration(configuration_);
    style.SaveResources(resources_);
}

/** The resources come last: the file that the configuration names may have changed, or be gone. */
void NStyleConfiguration::Backup::Restore(NBaseStyle& style) {
    NGuard([&] { style.LoadConfiguration(configuration_); });
    resources_.Seek(0);
    style.LoadResources(resources_);
    style.Rebuild();
}

NStyleConfiguration::NStyleConfiguration(NControl* owner, NBaseStyle& style)
    : NWindow(owner, "NBaseStyleConfiguration", NTranslate("Style configuration")),
      style_(style),
      before_(style) {
    savesChildrenState = false;
    SetShowHelp(NStdCaptionButton::Close | NStdCaptionButton::Help);
    SetHelp(NHelpText("NStyleConfiguration"));
    const NOkCancelButtons buttons(*this);
    buttons.okButton.SetHelp(NHelpText("NStyleConfiguration", "Ok"));
    buttons.cancelButton->SetHelp(NHelpText("NStyleConfiguration", "Cancel"));
    buttons.cancelButton->modalValue = NModalValue::None;
    buttons.cancelButton->OnClick.Connect<&NStyleConfiguration::Cancel>(this);
}

bool NStyleConfiguration::Run() {
    ShowModal();
    return hasChanged_;
}

void NStyleConfiguration::Cancel() {
    before_.Restore(style_);
    hasChanged_ = true;
    CloseWindow(NModalValue::Cancel);
}

/** Escape and the close button cancel, too. */
bool NStyleConfiguration::OnCloseRequest() {
    if (hasChanged_) before_.Restore(style_);
    return true;
}

void NStyleConfiguration::Apply(const std::function<void()>& change) {
    Backup backup(style_);
    try {
        change();
        hasChanged_ = true;
    } catch (const NException& exception) {
        backup.Restore(style_);
        NMessageDialogWindow::ShowError({exception.Message(), 0}, this);
    }
}

void NStyleConfiguration::AddColors(NControl& form, NControl& presetCaption) {
    auto& grid = form.AddLayout<NLayoutGrid>(4);
    for (std::size_t index = 0; index < style_.mainColors.size(); ++index) {
        if (!style_.UsesMainColor(index)) continue;
        const NString name = "maincoloreditor" + NString::FromUnsigned(index);
        const NString label = NTranslate(colorLabels[index]);
        auto& button = form.Add<NColorSelectButton>(name, &style_.mainColors[index]);
        button.SetCaption(NFormatText(NTranslate("Main color {0}"), index));
        button.SetHelp(NHelpText("NStyleConfiguration", "Color"));
        button.minimalClientSize.height = 32;
        button.savesState = false;
        button.OnNotify.Connect<&NStyleConfiguration::ApplyColors>(this);
        grid.AddControl(form.Add<NStatic>(name + "Label", label));
        grid.AddControl(button);
    }
    const auto& addPresetButtons = NWindows::Get().addPresetButtons;
    if (addPresetButtons) addPresetButtons(presetCaption, MakePresets());
}

void NStyleConfiguration::ApplyColors() {
    Apply([this] { style_.ApplyMainColors(); });
}

static NString NameColor(std::size_t index) { return "value" + NString::FromUnsigned(index); }

static NContentDataRef DrawPreset(const NXMLItem& preset) {
    std::vector<NColor> colors;
    for (std::size_t index = 0; index < std::size(colorLabels); ++index)
        colors.push_back(NColor::FromString(preset.GetAttribute(NameColor(index))));
    return NContentData{.customItem = std::make_shared<NColorStripes>(std::move(colors))};
}

NControlPresets NStyleConfiguration::MakePresets() {
    auto& colors = style_.mainColors;
    const auto store = [&colors](NXMLItem& preset) {
        for (std::size_t index = 0; index < colors.size(); ++index)
            preset.SetAttribute(NameColor(index), colors[index].ToString());
    };
    const auto load = [this, &colors](const NXMLItem& preset) {
        for (std::size_t index = 0; index < colors.size(); ++index)
            NLoadAttribute(preset, NameColor(index), colors[index]);
        ApplyColors();
    };
    return {.kind = "nbasestyleconfiguration", .store = store, .load = load, .draw = DrawPreset};
}
