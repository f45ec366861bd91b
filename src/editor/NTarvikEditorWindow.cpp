#include "editor/NTarvikEditorWindow.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "editor/NChannelModeTexts.h"
#include "editor/NEditorModule.h"
#include "editor/NSettingsWindow.h"
#include "gui/core/NLayoutSide.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/lists/NMenu.h"
#include "gui/richtext/NSTML.h"
#include "plugin/NPluginConfiguration.h"
#include "presets/NPluginPresets.h"
#include "streams/NFile.h"

static constexpr const char* resetHelp =
    "<name>! button</name> resets the plugin state. You can use it to force to plugin to rereport latency to "
    "the host and to avoid any audio problems.<p>For example, some plugins having a look-ahead feature "
    "report "
    "the size of the look-ahead delay as latency, but this is unconvenient to be done everytime the "
    "look-ahead changes as it usually causes the playback to stop. So after you tweak the latency to a "
    "correct value, just click this button to make the track in time with other minimizing phasing artifacts "
    "caused by the look-ahead delay mixing with undelayed audio signal in your host.<p>Another example, if "
    "some malfunctioning plugin generates extremely high values for the input of this plugin, a potential "
    "filter in it may start generating very high values as well and as a result the playback will stop. You "
    "can just click this button to reset the plugin and the playback will start again.";

NTarvikEditorWindow::NTarvikEditorWindow(NTarvikAudioEffectPlugin& plugin, NEditorProduct product)
    : NEditorWindow(plugin),
      effectPlugin_(plugin),
      product_(std::move(product)),
      presets_(NMakePluginPresets(plugin)),
      bar_(Add<NControlBar>("container", plugin)) {
    const NString title = "<p singleline=1>{0} <normal>({1})";
    SetCaptionType(NCaptionType::Normal);
    SetCaptionContent(
        NContentData{.customItem = NSTML::Read(NFormatText(title, plugin.ProductName(), product_.version))});
    SetShowHelp(NStdCaptionButton::Help);
    SetHelp(NModule::LoadDocumentation(plugin.ProductName()));
    isMainWindow = true;
    firstSize = {979, 444};

    AddCaptionButtons();
    AddLayout<NLayoutBottom>().AddControl(bar_);
    ShowParameters(NPluginConfiguration::GetEditorMode(NEditorMode::Knobs));
}

NTarvikEditorWindow::~NTarvikEditorWindow() { HideWindow(); }

template <auto onClick>
NCaptionButton& NTarvikEditorWindow::AddButton(NString name, NContentData content, NString help) {
    content.textAlignment = NTextAlignment::Middle | NTextAlignment::SingleLine;
    auto button = std::make_unique<NCaptionButton>(std::move(name), std::move(content));
    button->help = std::move(help);
    button->OnClick.Connect<onClick>(this);
    return AddCaptionButton(std::move(button));
}

void NTarvikEditorWindow::AddCaptionButtons() {
    using Window = NTarvikEditorWindow;
    AddButton<&Window::LoadPreviousPreset>(
        "presetprevious", {.image = NStdIcon::Left},
        NTranslate("<name><img icon=left> button</name> loads previous preset."));
    AddButton<&Window::LoadNextPreset>("presetnext", {.image = NStdIcon::Right},
                                       NTranslate("<name><img icon=right> button</name> loads next preset."))
        .hasGapBefore = true;

    bypass_ = &AddButton<&Window::OnBypassClicked>("Bypass", {.text = NTranslate("Bypass")}, {});
    bypass_->isSwitchable = true;
    AddButton<&Window::ResetSound>("Panic", {.text = "!", .font = NStdFont::Bold}, NTranslate(resetHelp));

    channelMode_ =
        &AddButton<&Window::ChooseChannelMode>("ChannelMode", {}, NModule::LoadDocumentation("FChannelMode"));
    channelMode_->minimalClientSize = {36, 0};
    AddButton<&Window::ShowMainMenu>("settings", {.text = NTranslate("Settings")},
                                     NModule::LoadDocumentation("FPluginSettings"))
        .hasGapBefore = true;
}

void NTarvikEditorWindow::ShowParameters(NEditorMode mode) {
    mode_ = mode;
    parameters_.reset();
    parameters_ =
        std::make_unique<NPluginParameters>(*this, NString("MainPluginParameters"), effectPlugin_, mode);
    SetClientControl(parameters_.get());
    InvalidateStyleLayout();
    ShowAll();
}

void NTarvikEditorWindow::ShowAll() {
    const auto mode = static_cast<int>(effectPlugin_.GetProcessingSettings().channelMode);
    channelMode_->caption = NChannelModes[mode].shortName;
    bar_.Actualise();
    UpdateLayout();
}

/** Hosts bypass it without a word. */
void NTarvikEditorWindow::Refresh() {
    NEditorWindow::Refresh();
    if (bypass_->state.Get() == plugin_.isBypassed) return;
    bypass_->state.Set(plugin_.isBypassed);
    Invalidate();
}

void NTarvikEditorWindow::LoadPreviousPreset() {
    NGuard([&] { presets_->LoadPresetByOffset(-1); });
}
void NTarvikEditorWindow::LoadNextPreset() {
    NGuard([&] { presets_->LoadPresetByOffset(1); });
}

void NTarvikEditorWindow::OnBypassClicked() { plugin_.SwitchBypass(!plugin_.isBypassed); }

void NTarvikEditorWindow::ChooseChannelMode() {
    NMenu menu(this, "ChannelModeMenu");
    for (const NChannelModeTexts& mode : NChannelModes)
        menu.AddItem("<b>" + mode.name + "</b>", NTranslate(mode.description), {}, &mode - NChannelModes);
    menu.GetItem(static_cast<int>(NChannelMode::Surround)).isEnabled =
        plugin_.ChannelsPerGroup() == NProcessingSettings::surroundChannelCount;
    if (menu.ShowModal() != NModalValue::Ok) return;

    NProcessingSettings settings = plugin_.GetProcessingSettings();
    settings.channelMode = static_cast<NChannelMode>(menu.GetResult());
    plugin_.SetProcessingSettings(settings);
}

void NTarvikEditorWindow::ShowMainMenu() {
    NMenu menu(this, "MainMenu");
    const auto add = [&](const NString& title, const NString& explanation, NStdIcon icon, int command) {
        menu.AddItem(NTranslate(title), NTranslate(explanation), icon, command);
    };
    add("Settings", "Displays plugin processing settings defining mostly audio quality and performance.",
        NStdIcon::Process, ShowSettings);
    menu.AddSeparator();
    add("Set default editor size",
        "Sets current size of the GUI as default for all new instances of this plugin.", NStdIcon::Process,
        SetDefaultSize);
    add("Reset default editor size and style", "Reverts to original style and default size of the GUI.",
        NStdIcon::Process, ResetLook);
    add("Set default settings",
        "Sets current settings as defaults which will be used everytime the plugin is open.",
        NStdIcon::Process, SetDefaultSettings);
    menu.AddSeparator();
    for (const NEditorMode mode : {NEditorMode::Sliders, NEditorMode::Knobs, NEditorMode::Buttons})
        add(ToString(mode),
            "Changes the editor mode for all instances of the plugin, the change may need restart of your "
            "host.",
            mode == mode_ ? NStdIcon::CheckBoxOn : NStdIcon::CheckBoxOff, SetMode + static_cast<int>(mode));
    menu.AddSeparator();
    add("Home", "Opens " + product_.webAddress, NStdIcon::Www, OpenHome);
    add("Audio tutorials", "Opens Tarvik audio processing tutorials page.", NStdIcon::Www, OpenTutorials);
    add("Mail support", NFormatText("Opens {0} in your mail client.", product_.mailAddress), NStdIcon::Mail,
        WriteMail);
    if (menu.ShowModal() != NModalValue::Ok) return;
    try {
        Run(static_cast<Command>(menu.GetResult()));
    } catch (const NException& failure) {
        NMessageDialogWindow::ShowError(failure.Message(), this);
    }
}

void NTarvikEditorWindow::Run(Command command) {
    const auto tell = [this](const NString& message) {
        NMessageDialogWindow::ShowInformation(NTranslate(message), this);
    };
    switch (command) {
        case ShowSettings:
            settings_ = std::make_unique<NSettingsWindow>(*this, effectPlugin_);
            settings_->ShowWindow();
            return settings_->ActivateWindow();
        case OpenHome:
            return NFile::ExecuteWWW(product_.webAddress);
        case OpenTutorials:
            return NFile::ExecuteWWW(product_.webAddress + "/tutorials/");
        case WriteMail:
            return NFile::ExecuteMail(product_.mailAddress, plugin_.ProductName());
        case SetDefaultSize:
            NPluginConfiguration::SetDefaultSize(plugin_.ProductName(), {GetSize().width, GetSize().height});
            return tell("Default editor size has successfuly been set.");
        case SetDefaultSettings:
            effectPlugin_.SetDefaultSettingsToCurrent();
            return tell("Default settings have successfuly been set.");
        case ResetLook:
            return ResetSizeAndStyle();
        default:
            NPluginConfiguration::SetEditorMode(static_cast<NEditorMode>(command - SetMode));
            ShowParameters(static_cast<NEditorMode>(command - SetMode));
    }
}

void NTarvikEditorWindow::ResetSizeAndStyle() {
    const NString question = "Are you sure you want to reset the default editor size and style?";
    if (!NMessageDialogWindow::ShowQuestion(NTranslate(question), this)) return;
    NPluginConfiguration::ResetDefaultSize(plugin_.ProductName());
    const NString style = NEditorModule::GetStyleFile();
    if (NFile::Exists(style)) NFile::Delete(style);
    NMessageDialogWindow::ShowInformation(
        NTranslate("Default editor size and style has successfuly been reverted to original settings. Please "
                   "restart your host for the changes to take effect."),
        this);
}
