#pragma once

#include "gui/controls/NCheckBox.h"
#include "gui/core/NWindow.h"
#include "plugin/NPluginConfiguration.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

class NContainer;
class NPanel;

/** How a plug-in processes sound, and what holds for all of them. Each choice counts at once. */
class NSettingsWindow final : public NWindow {
public:
    NSettingsWindow(NControl& owner, NTarvikAudioEffectPlugin& plugin, NString exchangePage);
    ~NSettingsWindow() override { HideWindow(); }

    /** Shows what the settings are now. */
    void Actualise() override;

private:
    using Switch = NPluginConfiguration::Switch;

    NPanel& AddSection(NString name, const NString& caption);
    template <auto onChange>
    NCheckBox& AddOption(NPanel& section, NString name, const NString& title, const NString& info);
    void AddSwitch(NPanel& section, Switch choice, NString name, const NString& title, const NString& info,
                   const std::function<void()>& onSaved = {});
    void AddChannelModes();
    void AddProtections();

    void ExchangeNow();
    void OnUpsamplingChanged();
    void OnChannelModeChanged();
    void OnProtectionChanged();
    void ShowSurroundChannels();

    NContainer& page_;
    NTarvikAudioEffectPlugin& plugin_;
    const NString exchangePage_;
    std::vector<std::pair<Switch, NCheckBox*>> switches_;
    NCheckBox* highQuality_ = nullptr;
    std::vector<NCheckBox*> channelModes_;
    std::vector<NCheckBox*> protections_;
    NCheckBoxGroup channelModeGroup_;
    NCheckBoxGroup protectionGroup_;
};
