#include "editor/NMIDISlotPanel.h"

#include "core/NTranslate.h"
#include "editor/NParameterValue.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NLayoutSide.h"
#include "gui/lists/NListBox.h"
#include "gui/lists/NMenu.h"
#include "module/NHelpText.h"

NMIDISlotPanel::NMIDISlotPanel(NControl& parent, NString name, NTarvikAudioEffectPlugin& plugin,
                               std::vector<Slot> slots, std::atomic<bool>& isEnabled)
    : NPanel(parent, std::move(name)),
      plugin_(plugin),
      slots_(std::move(slots)),
      areLearning_(slots_.size()),
      isEnabled_(isEnabled),
      list_(Add<NListBox>("slots")),
      settings_(Add<NPanel>("settings", false)) {
    auto enable =
        std::make_unique<NCaptionButton>(NString("Enable"), NTranslate("Enable"), true, isEnabled.load());
    enable->OnClick.Connect<&NMIDISlotPanel::OnEnableClicked>(this);
    enable->hasGapBefore = true;
    enableButton_ = &AddCaptionButton(std::move(enable));

    list_.showsItemChecks = true;
    list_.minimalClientSize = {150, 0};
    list_.placement.ratio.width = 0;
    for (const Slot& slot : slots_) {
        if (slot.slot.parameterName.IsEmpty()) plugin_.AssignParameter(slot.slot, slot.slot.parameterIndex);
        auto row = std::make_unique<NRowItem>(slot.slot.parameterName);
        row->SetCheck(slot.slot.enabled.IsOn() ? NCheckBoxState::On : NCheckBoxState::Off);
        list_.AddItem(std::move(row));
    }
    list_.OnSelectionChange.Connect<&NMIDISlotPanel::ShowSelected>(this);
    list_.OnItemCheck.Connect<&NMIDISlotPanel::OnSlotChecked>(this);
    AddLayout<NLayoutLeft>().AddControl(list_);
    SetClientControl(&settings_);
    ShowSelected();
}

NMIDISlotPanel::Slot& NMIDISlotPanel::GetSelected() { return slots_[list_.GetFocusedIndex()]; }

/** Each slot has controls of its own. */
void NMIDISlotPanel::ShowSelected() {
    settings_.DeleteChildren();
    const Slot& selected = GetSelected();
    auto& parameter = settings_.Add<NButton>("Parameter", selected.slot.parameterName);
    parameter.SetHelp(NHelpText("NMIDISlotPanel", "Parameter"));
    parameter.OnClick.Connect<&NMIDISlotPanel::ChooseParameter>(this);
    settings_.AddLayout<NLayoutTop>().AddControl(parameter);

    NPanel& source = AddSection("MIDI", "MIDI");
    auto learn = std::make_unique<NCaptionButton>(NString("Learn"), NTranslate("Learn"), true,
                                                  bool{areLearning_[list_.GetFocusedIndex()]});
    learn->help = NHelpText("NMIDISlotPanel", "Learn");
    learn->OnClick.Connect<&NMIDISlotPanel::OnLearnClicked>(this);
    learnButton_ = &source.AddCaptionButton(std::move(learn));
    auto& row = source.AddLayout<NLayoutTop>();
    for (const Setting& setting : selected.source) {
        auto& form = source.Add<NContainer>(setting.label + "Form");
        row.AddControl(form);
        AddSetting(form, setting);
    }
    NPanel& values = AddSection("Values", NTranslate("Values"));
    auto& form = values.Add<NContainer>("form");
    values.SetClientControl(&form);
    for (const Setting& setting : selected.values) AddSetting(form, setting);

    list_.SetEnabled(isEnabled_);
    settings_.SetEnabled(isEnabled_);
    GetWindow().InvalidateStyleLayout();
}

NPanel& NMIDISlotPanel::AddSection(NString name, const NString& caption) {
    auto& section = settings_.Add<NPanel>(std::move(name));
    section.SetCaption(caption, NCaptionType::Small);
    section.SetShowHelp(0);
    settings_.AddLayout<NLayoutTop>().AddControl(section);
    return section;
}

void NMIDISlotPanel::AddSetting(NContainer& form, const Setting& setting) {
    auto value = std::make_unique<NParameterValue>(plugin_, setting.parameter);
    if (setting.isPosition)
        value->textCallback = [&parameter = setting.parameter, &slot = GetSelected().slot,
                               &plugin = plugin_](const NString& typed) {
            const auto position = plugin.ParseParameterValueName(slot.parameterIndex, typed);
            if (!typed.IsEmpty() && position) plugin.EditParameter(parameter, *position);
            return plugin.GetParameterValueNameFrom01(slot.parameterIndex, parameter.Get());
        };
    const NString label = NTranslate(setting.label);
    if (setting.parameter.choices.empty()) {
        form.AddValueControl(NContainer::ValueControl::Tracker, label, setting.label, std::move(value))
            .SetHelp(setting.help);
        return;
    }
    auto& control = form.Add<NSwitcher>(setting.label, std::move(value));
    control.SetHelp(setting.help);
    form.AddLabel(label, control);
}

void NMIDISlotPanel::OnSlotChecked(const NOnItemParams<NRowItem*>& check) {
    for (int index = 0; index < list_.GetItemCount(); ++index)
        if (&list_.GetItem(index) == check.item)
            plugin_.EditParameter(slots_[index].slot.enabled, check.item->GetCheck() == NCheckBoxState::On);
}

void NMIDISlotPanel::OnEnableClicked() {
    isEnabled_ = enableButton_->state.Get();
    ShowSelected();
}

void NMIDISlotPanel::OnLearnClicked() { areLearning_[list_.GetFocusedIndex()] = learnButton_->state.Get(); }

void NMIDISlotPanel::Learn(const std::function<void(int slot)>& learn) {
    for (std::size_t index = 0; index < slots_.size(); ++index)
        if (areLearning_[index]) learn(static_cast<int>(index));
    settings_.Invalidate();
}

/** In a menu for each group of parameters. */
void NMIDISlotPanel::ChooseParameter() {
    NMenu menu(this);
    NString group;
    NMenu* groupMenu = &menu;
    for (int index = 0; index < plugin_.GetParameterCount(); ++index) {
        const NString id = plugin_.GetParameterID(index);
        const NString itsGroup = id.Mid(0, std::max(id.Find(" - "), 0));
        if (std::exchange(group, itsGroup) != itsGroup)
            groupMenu = itsGroup.IsEmpty() ? &menu : &menu.AddItem(itsGroup).AddSubmenu();
        groupMenu->AddItem(plugin_.GetParameterName(index), {}, index);
    }
    if (menu.ShowModal() != NModalValue::Ok) return;

    NMIDISlot& slot = GetSelected().slot;
    plugin_.AssignParameter(slot, static_cast<int>(menu.GetResult()));
    list_.GetItem(list_.GetFocusedIndex()).content = slot.parameterName;
    ShowSelected();
}
