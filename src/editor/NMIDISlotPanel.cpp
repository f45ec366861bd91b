#include "editor/NMIDISlotPanel.h"

#include "core/NTranslate.h"
#include "editor/NParameterSwitch.h"
#include "editor/NParameterValue.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NLayoutSide.h"
#include "gui/dialogs/NStringListBoxWithTree.h"
#include "module/NHelpText.h"

namespace {
/** Shows its slot as it is now. */
class SlotRow final : public NRowItem {
public:
    SlotRow(NTarvikAudioEffectPlugin& plugin, NMIDISlot& slot) : plugin_(plugin), slot_(slot) {}

    NContentDataRef GetContent() const override { return plugin_.GetAssignedParameter(slot_); }
    NCheckBoxState GetCheck() const override {
        return slot_.enabled.IsOn() ? NCheckBoxState::On : NCheckBoxState::Off;
    }
    void SetCheck(NCheckBoxState check) override {
        plugin_.EditParameter(slot_.enabled, check == NCheckBoxState::On);
    }

private:
    NTarvikAudioEffectPlugin& plugin_;
    NMIDISlot& slot_;
};
}  // namespace

NMIDISlotPanel::NMIDISlotPanel(NControl& parent, NString name, NTarvikAudioEffectPlugin& plugin,
                               std::vector<Slot> slots, std::atomic<bool>& isEnabled)
    : NPanel(parent, std::move(name)),
      plugin_(plugin),
      slots_(std::move(slots)),
      areLearning_(slots_.size()),
      isEnabled_(isEnabled),
      list_(Add<NListBox>("slots")),
      settings_(Add<NPanel>("settings", false)) {
    enableButton_ = &AddCaptionButton("Enable", NTranslate("Enable"), true);
    enableButton_->help = NHelpText("NMIDISlotPanel", "Enable");
    enableButton_->OnClick.Connect<&NMIDISlotPanel::OnEnableClicked>(this);
    enableButton_->hasGapAfter = true;

    list_.showsItemChecks = true;
    list_.minimalClientSize = {165, 0};
    list_.placement.ratio.width = 0;
    for (const Slot& slot : slots_) list_.AddItem(std::make_unique<SlotRow>(plugin, slot.slot));
    list_.OnSelectionChange.Connect<&NMIDISlotPanel::ShowSelected>(this);
    AddLayout<NLayoutLeft>().AddControl(list_);
    SetClientControl(&settings_);
    ShowSelected();
}

void NMIDISlotPanel::Select(int slot, bool isLearning) {
    areLearning_[slot] = isLearning;
    list_.SetFocusedItem(slot);
    ShowSelected();
}

NMIDISlotPanel::Slot& NMIDISlotPanel::GetSelected() { return slots_[list_.GetFocusedIndex()]; }

/** Each slot has controls of its own. */
void NMIDISlotPanel::ShowSelected() {
    invert_ = nullptr;
    settings_.DeleteChildren();
    const Slot& selected = GetSelected();
    auto& parameter = settings_.Add<NButton>("Parameter");
    parameterButton_ = &parameter;
    parameter.SetHelp(NHelpText("NMIDISlotPanel", "Parameter"));
    parameter.OnClick.Connect<&NMIDISlotPanel::ChooseParameter>(this);
    settings_.AddLayout<NLayoutTop>().AddControl(parameter);

    NPanel& source = AddSection("MIDI", "MIDI");
    const bool isLearning = areLearning_[list_.GetFocusedIndex()];
    learnButton_ = &source.AddCaptionButton("Learn", NTranslate("Learn"), true, isLearning);
    learnButton_->help = NHelpText("NMIDISlotPanel", "Learn");
    learnButton_->OnClick.Connect<&NMIDISlotPanel::OnLearnClicked>(this);
    auto& row = source.AddLayout<NLayoutTop>();
    for (const Setting& setting : selected.source) {
        auto& form = source.Add<NContainer>(setting.label + "Form");
        form.placement.ratio.width = row.GetControls().IsEmpty() ? 0 : 100;  // the channel needs little
        row.AddControl(form);
        AddSetting(form, setting);
    }
    NPanel& values = AddSection("Values", NTranslate("Values"));
    auto& form = values.Add<NContainer>("form");
    values.SetClientControl(&form);
    for (const Setting& setting : selected.values) AddSetting(form, setting);

    Actualise();
    GetWindow().InvalidateStyleLayout();
}

void NMIDISlotPanel::Actualise() {
    parameterButton_->SetContent(plugin_.GetAssignedParameter(GetSelected().slot));
    if (invert_) invert_->Actualise();
    enableButton_->state.Set(isEnabled_);
    list_.SetEnabled(isEnabled_);
    settings_.SetEnabled(isEnabled_);
    Invalidate();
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
    NControl* control = nullptr;
    switch (setting.parameter.type) {
        case NParameterType::Number:
            form.AddValueControl(NContainer::ValueControl::Tracker, label, setting.label, std::move(value))
                .SetHelp(setting.help);
            return;
        case NParameterType::Switch:
            control = invert_ =
                &form.Add<NParameterSwitch<NCheckBox>>(setting.label, plugin_, setting.parameter);
            break;
        default:
            control = &form.Add<NSwitcher>(setting.label, std::move(value));
    }
    control->SetHelp(setting.help);
    form.AddLabel(label, *control);
}

void NMIDISlotPanel::OnEnableClicked() {
    plugin_.EditSettings([this] { isEnabled_ = enableButton_->state.Get(); });
    Actualise();
}

void NMIDISlotPanel::OnLearnClicked() { areLearning_[list_.GetFocusedIndex()] = learnButton_->state.Get(); }

void NMIDISlotPanel::Learn(const std::function<void(int slot)>& learn) {
    for (std::size_t index = 0; index < slots_.size(); ++index)
        if (areLearning_[index]) plugin_.EditSettings([&] { learn(static_cast<int>(index)); });
    settings_.Invalidate();
}

void NMIDISlotPanel::ChooseParameter() {
    NStringListBoxWithTreeWindow window(this, "ParameterSelector", NTranslate("Select parameter"),
                                        NTranslate("Global"));
    for (int index = 0; index < plugin_.GetTotalParameterCount(); ++index)
        window.selector.AddString(plugin_.GetParameterID(index).Split(" - "), index);
    NMIDISlot& slot = GetSelected().slot;
    NGuard([&] { window.selector.SetSelectedValue(slot.parameterIndex); });  // it may be of another version
    const auto chosen = window.Choose();
    if (!chosen) return;
    plugin_.AssignParameter(slot, static_cast<int>(*chosen));
    Actualise();
}
