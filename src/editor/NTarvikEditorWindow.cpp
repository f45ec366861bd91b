#include "editor/NTarvikEditorWindow.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "editor/NChannelModeTexts.h"
#include "gui/content/NSTML.h"
#include "gui/core/NLayoutSide.h"
#include "gui/lists/NMenu.h"
#include "module/NHelpText.h"
#include "presets/NPluginPresets.h"

NTarvikEditorWindow::NTarvikEditorWindow(NTarvikAudioEffectPlugin& plugin, const NEditorProduct& product)
    : NEditorWindow(plugin),
      effectPlugin_(plugin),
      presets_(NMakePluginPresets(plugin)),
      presetBar_(*this, *presets_, {.exchangePage = product.GetExchangePage()}),
      mainMenu_(*this, plugin, product),
      bar_(Add<NControlBar>("container", plugin)) {
    const NString title = "<p singleline=1>{0} <normal>({1})";
    SetCaptionType(NCaptionType::Normal);
    SetCaptionContent(
        NContentData{.customItem = NSTML::Read(NFormatText(title, plugin.ProductName(), product.version))});
    SetShowHelp(NStdCaptionButton::Help);
    SetHelp(NModule::LoadDocumentation(plugin.ProductName()));
    isMainWindow = true;

    presetBar_.GetPresetsButton().help = NModule::LoadDocumentation("FPresets");
    AddCaptionButtons();
    AddLayout<NLayoutBottom>().AddControl(bar_);
    mainMenu_.onModeChange = [this] { ShowParameters(); };
    ShowParameters();
}

NTarvikEditorWindow::~NTarvikEditorWindow() { HideWindow(); }

template <auto onClick>
NCaptionButton& NTarvikEditorWindow::AddButton(NString name, NContentData content, NString help) {
    content.textAlignment = NTextAlignment::Middle | NTextAlignment::SingleLine;
    NCaptionButton& button = AddCaptionButton(std::move(name), std::move(content));
    button.help = std::move(help);
    button.OnClick.Connect<onClick>(this);
    return button;
}

void NTarvikEditorWindow::AddCaptionButtons() {
    using Window = NTarvikEditorWindow;
    bypass_ = &AddButton<&Window::OnBypassClicked>("Bypass", {.text = NTranslate("Bypass")},
                                                   NHelpText("NTarvikEditorWindow", "Bypass"));
    bypass_->isSwitchable = true;
    AddButton<&Window::ResetSound>("Panic", {.text = "!", .font = NStdFont::Bold},
                                   NHelpText("NTarvikEditorWindow", "Reset"));

    channelMode_ =
        &AddButton<&Window::ChooseChannelMode>("ChannelMode", {}, NModule::LoadDocumentation("FChannelMode"));
    channelMode_->minimalClientSize = {36, 0};
    AddButton<&Window::ShowMainMenu>("settings", {.text = NTranslate("Settings")},
                                     NModule::LoadDocumentation("FPluginSettings"))
        .hasGapAfter = true;
}

void NTarvikEditorWindow::ShowParameters() {
    parameters_.reset();
    parameters_ = std::make_unique<NPluginParameters>(*this, NString("MainPluginParameters"), effectPlugin_,
                                                      mainMenu_.mode);
    SetClientControl(parameters_.get());
    InvalidateStyleLayout();
    ShowAll();
}

/** Goes through the windows that stand beside one, and through those that stand beside them. */
static void ActualiseOwnedWindows(const NWindow& window) {
    for (NWindow* const owned : window.GetOwnedWindows()) {
        owned->Actualise();
        ActualiseOwnedWindows(*owned);
    }
}

void NTarvikEditorWindow::ShowParameter(int index) {
    parameters_->ShowParameter(index);
    ActualiseOwnedWindows(*this);
}

void NTarvikEditorWindow::ShowAll() {
    const auto mode = static_cast<int>(effectPlugin_.GetProcessingSettings().channelMode);
    channelMode_->caption = NChannelModes[mode].shortName;
    parameters_->Actualise();
    bar_.Actualise();
    UpdateLayout();
    ActualiseOwnedWindows(*this);
}

/** Hosts bypass it without a word. */
void NTarvikEditorWindow::Refresh() {
    NEditorWindow::Refresh();
    if (bypass_->state.Get() == plugin_.isBypassed) return;
    bypass_->state.Set(plugin_.isBypassed);
    Invalidate();
}

void NTarvikEditorWindow::OnBypassClicked() { plugin_.SwitchBypass(!plugin_.isBypassed); }

void NTarvikEditorWindow::ChooseChannelMode() {
    NMenu menu(this, "ChannelModeMenu");
    for (const NChannelModeTexts& mode : NChannelModes)
        menu.AddItem("<b>" + mode.name + "</b>", NTranslate(mode.description), {}, &mode - NChannelModes);
    menu.GetItem(static_cast<int>(NChannelMode::Surround)).isEnabled =
        plugin_.ChannelsPerGroup() == NProcessingSettings::surroundChannelCount;
    if (menu.ShowModal() != NModalValue::Ok) return;
    const auto chosen = static_cast<NChannelMode>(menu.GetResult());
    plugin_.EditProcessingSettings([chosen](auto& settings) { settings.channelMode = chosen; });
}
