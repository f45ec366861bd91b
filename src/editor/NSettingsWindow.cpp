#include "editor/NSettingsWindow.h"

#include "core/NTranslate.h"
#include "editor/NChannelModeTexts.h"
#include "editor/NSurroundWindow.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NScroller.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NPanel.h"
#include "gui/core/NWindows.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/dialogs/NTellFailure.h"
#include "module/NHelpText.h"
#include "presets/NExchangePresets.h"
#include "presets/NPluginPresets.h"

/** How long parameters stand still on their way to new values. */
static constexpr struct {
    int samples;
    NString title;
    NString info;
} protections[] = {
    {2048, "Minimal protection", "Minimal quality, minimal CPU load."},
    {256, "Normal protection", "Normal quality, average CPU load, usually good enough."},
    {32, "High protection", "High quality, higher CPU load."},
    {8, "Very high protection", "Very high quality, very high CPU load, artifacts are very rare."},
    {1, "Extreme protection",
     "Maximum quality, extreme CPU load, artifacts only where digital audio has its limits."},
};

NSettingsWindow::NSettingsWindow(NControl& owner, NTarvikAudioEffectPlugin& plugin, NString exchangePage)
    : NWindow(&owner, "Settings", NTranslate("Settings")),
      page_(NScroller::AddPage(*this)),
      plugin_(plugin),
      exchangePage_(std::move(exchangePage)) {
    savesChildrenState = false;
    SetHelp(NHelpText("NSettingsWindow"));
    NPanel& general = AddSection("general", NTranslate("General settings"));
    AddSwitch(general, Switch::OnlinePresetExchange, "enableonlinepresetexchange",
              "Enable online preset exchange",
              "This feature shares your presets and receives presets from other users.");
    auto& exchangeNow = general.Add<NButton>("onlinepresetexchangenow", NTranslate("Exchange now!"));
    exchangeNow.placement.ratio = {0, 0};
    exchangeNow.OnClick.Connect<&NSettingsWindow::ExchangeNow>(this);
    general.GetLayouts()[0]->AddControl(exchangeNow);
    AddSwitch(general, Switch::ConfirmationEnabled, "showconfirmations",
              "Show confirmations for destructive actions",
              "Should you be asked before the size and style of the editor are reset?");
    highQuality_ = &AddOption<&NSettingsWindow::OnUpsamplingChanged>(
        general, "hqupsampling", "High-quality upsampling",
        "Provides maximum quality when upsampling, but takes more CPU and causes latency.");
    AddSwitch(general, Switch::TabletMode, "TabletMode", "Tablet mode",
              "Supports tablets better, at the expense of mice.",
              [] { NWindows::Get().SetTabletMode(NPluginConfiguration::Get(Switch::TabletMode)); });
    AddSwitch(
        general, Switch::Surround, "SurroundActivated", "Activate surround",
        "You may have to disable surround for some older hosts, which do not support plugins with surround.",
        [this] {
            NMessageDialogWindow::ShowInformation(
                NTranslate(
                    "Please restart your host for the settings to take effect. You may also need to make it "
                    "scan the plugins again."),
                this);
        });
    AddChannelModes();
    AddProtections();
    Actualise();
    channelModeGroup_.GetChecked()->TakeFocus();  // there, Enter changes nothing
}

NPanel& NSettingsWindow::AddSection(NString name, const NString& caption) {
    auto& section = page_.Add<NPanel>(std::move(name));
    section.SetCaption(caption);
    section.SetShowHelp(0);
    page_.AddLayout<NLayoutTop>().AddControl(section);
    return section;
}

template <auto onChange>
NCheckBox& NSettingsWindow::AddOption(NPanel& section, NString name, const NString& title,
                                      const NString& info) {
    NCheckBox& option = section.Add<NCheckBoxWithInfo>(std::move(name), NTranslate(title), NTranslate(info));
    option.OnNotify.Connect<onChange>(this);
    section.AddLayout<NLayoutTop>().AddControl(option);
    return option;
}

/** When the choice cannot be saved, the box shows again what holds. */
void NSettingsWindow::AddSwitch(NPanel& section, Switch choice, NString name, const NString& title,
                                const NString& info, const std::function<void()>& onSaved) {
    auto& box = section.Add<NCheckBoxWithInfo>(std::move(name), NTranslate(title), NTranslate(info));
    section.AddLayout<NLayoutTop>().AddControl(box);
    switches_.emplace_back(choice, &box);
    box.OnNotify.Connect(*this, [=, this, &box] {
        const bool isWanted = box.IsOn();
        NTellFailure(*this, [&] { NPluginConfiguration::Set(choice, isWanted); });
        box.BindState(NPluginConfiguration::Get(choice));
        if (box.IsOn() == isWanted && onSaved) onSaved();
    });
}

void NSettingsWindow::AddChannelModes() {
    NPanel& section = AddSection("Channel", NTranslate("Channel mode"));
    for (const NChannelModeTexts& mode : NChannelModes) {
        NCheckBox& option =
            AddOption<&NSettingsWindow::OnChannelModeChanged>(section, {}, mode.name, mode.description);
        channelModeGroup_.Add(option);
        channelModes_.push_back(&option);
    }
    if (plugin_.ChannelsPerGroup() != NProcessingSettings::surroundChannelCount)
        return channelModes_.back()->SetEnabled(false);
    auto& button = section.Add<NButton>("SurroundSettings", NTranslate("Surround settings"));
    button.OnClick.Connect<&NSettingsWindow::ShowSurroundChannels>(this);
    section.AddLayout<NLayoutTop>().AddControl(button);
}

void NSettingsWindow::AddProtections() {
    NPanel& section = AddSection("Modulator", NTranslate("Automation protection"));
    for (const auto& [samples, title, info] : protections) {
        NCheckBox& option = AddOption<&NSettingsWindow::OnProtectionChanged>(section, {}, title, info);
        protectionGroup_.Add(option);
        protections_.push_back(&option);
    }
}

void NSettingsWindow::Actualise() {
    for (const auto& [choice, box] : switches_) box->BindState(NPluginConfiguration::Get(choice));

    const NProcessingSettings settings = plugin_.GetProcessingSettings();
    highQuality_->BindState(settings.hasHighQualityUpsampling);
    for (int mode = 0; NCheckBox * option : channelModes_)
        option->BindState(mode++ == static_cast<int>(settings.channelMode));
    for (int level = 0; NCheckBox * option : protections_)
        option->BindState(protections[level++].samples == settings.interpolationStep);
}

void NSettingsWindow::OnUpsamplingChanged() {
    const bool isOn = highQuality_->IsOn();
    plugin_.EditProcessingSettings([isOn](auto& settings) { settings.hasHighQualityUpsampling = isOn; });
}

void NSettingsWindow::OnChannelModeChanged() {
    const auto chosen = std::ranges::find(channelModes_, channelModeGroup_.GetChecked());
    const auto mode = static_cast<NChannelMode>(chosen - channelModes_.begin());
    plugin_.EditProcessingSettings([mode](auto& settings) { settings.channelMode = mode; });
}

void NSettingsWindow::OnProtectionChanged() {
    const auto chosen = std::ranges::find(protections_, protectionGroup_.GetChecked());
    const int samples = protections[chosen - protections_.begin()].samples;
    plugin_.EditProcessingSettings([samples](auto& settings) { settings.interpolationStep = samples; });
}

void NSettingsWindow::ExchangeNow() { NExchangePresets(*this, *NMakePluginPresets(plugin_), exchangePage_); }

void NSettingsWindow::ShowSurroundChannels() { NSurroundWindow(*this, plugin_).ShowModal(); }
