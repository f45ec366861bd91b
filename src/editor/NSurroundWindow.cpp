#include "editor/NSurroundWindow.h"

#include "core/NTranslate.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NPanel.h"

/** The speaker of a channel in 5.1, 6.1 and 7.1. */
static constexpr NString speakers[NProcessingSettings::surroundChannelCount][3] = {
    {"L", "L", "L"},
    {"R", "R", "R"},
    {"C", "C", "C"},
    {"LFe", "LFe", "LFe"},
    {"L surr", "L surr", "L surr"},
    {"R surr", "R surr", "R surr"},
    {{}, "C surround", "L center"},
    {{}, {}, "R center"},
};

NSurroundWindow::NSurroundWindow(NControl& owner, NTarvikAudioEffectPlugin& plugin)
    : NWindow(&owner, "SurroundSettings", NTranslate("Surround settings")), plugin_(plugin) {
    savesChildrenState = false;
    auto& panel = Add<NPanel>("EnabledChannels");
    SetClientControl(&panel);
    auto& table = panel.AddLayout<NLayoutGrid>(5);
    const auto addText = [&](const NString& text) { table.AddControl(panel.Add<NStatic>(NString(), text)); };

    table.SkipCells(1);
    for (const NString& title : {NString("Channel"), NString("5.1"), NString("6.1"), NString("7.1")})
        addText(title);
    for (int channel = 0; channel < NProcessingSettings::surroundChannelCount; ++channel) {
        const NString number = NString::FromInteger(channel + 1);
        auto& option = panel.Add<NCheckBox>("check" + number);
        option.OnNotify.Connect(*this, [this, channel, &option] {
            const bool isOn = option.IsOn();
            plugin_.EditProcessingSettings([=](auto& settings) { settings.surroundEnables[channel] = isOn; });
        });
        channels_.push_back(&option);
        table.AddControl(option);
        addText(number);
        for (const NString& speaker : speakers[channel]) addText(speaker);
    }
    Actualise();
}

void NSurroundWindow::Actualise() {
    const auto enables = plugin_.GetProcessingSettings().surroundEnables;
    for (std::size_t channel = 0; channel < channels_.size(); ++channel)
        channels_[channel]->BindState(bool{enables[channel]});
}
