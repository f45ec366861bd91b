#include "editor/NParameterColumn.h"

#include "core/NTranslate.h"
#include "editor/NAddParameterControl.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutSide.h"
#include "module/NHelpText.h"
#include "presets/NPresetBar.h"

NParameterColumn::NParameterColumn(NControl& parent, NString name, NAudioPlugin& plugin, NEditorMode mode,
                                   NParameterPanel panel)
    : NContainer(parent, std::move(name)), plugin_(plugin), mode_(mode), panel_(panel) {
    for (NEffectParameter* parameter : ListParameters()) {
        const bool isGroup = parameter->type == NParameterType::Group;
        if (!form_ || isGroup) AddGroup(*parameter);
        if (!isGroup) AddParameter(*parameter);
    }
    Actualise();
}

NParameterColumn::~NParameterColumn() = default;

/** In the order of the editor mode. */
std::vector<NEffectParameter*> NParameterColumn::ListParameters() const {
    std::vector<NEffectParameter*> list;
    const std::span<NEffectParameter> table = plugin_.EffectHost().Effect().Description().parameters;
    for (NEffectParameter& parameter : table) list.push_back(&parameter);
    for (const NEffectParameter& parameter : table) {
        const int way = parameter.moves[static_cast<int>(mode_)];
        const auto from = std::ranges::find(list, &parameter);
        const auto to =
            list.begin() + std::clamp<std::ptrdiff_t>(from - list.begin() + way, 0, std::ssize(list) - 1);
        if (way > 0) std::rotate(from, from + 1, to + 1);
        if (way < 0) std::rotate(to, from, from + 1);
    }
    const auto isElsewhere = [this](const NEffectParameter* parameter) {
        return parameter->isHidden ||
               (parameter->panel != NParameterPanel::All && parameter->panel != panel_);
    };
    std::erase_if(list, isElsewhere);
    return list;
}

/** The parameters before the first group have a panel without a caption. */
void NParameterColumn::AddGroup(NEffectParameter& group) {
    const bool hasCaption = group.type == NParameterType::Group;
    const auto mode = static_cast<int>(mode_);
    NPanel* const before = group_;
    group_ = &Add<NPanel>(group.id + "Group", hasCaption);
    group_->minimalClientSize = {195, 0};
    if (before && group.isBeside[mode]) {
        before->isCollapsable = false;  // this one has the button for both
    } else {
        row_ = &AddLayout<NLayoutTop>();
    }
    row_->AddControl(*group_);
    group_->collapseGroup = GetLayouts().Count();
    form_ = &group_->Add<NContainer>("form");
    if (hasCaption) AddGroupCaption(group);
    group_->SetClientControl(form_);
    form_->AddLayout<NLayoutGrid>(2 * std::max(group.columns[mode], 1));  // labels have their own
}

void NParameterColumn::AddGroupCaption(NEffectParameter& group) {
    group_->SetCaption(NTranslate(group.name), NCaptionType::Small);
    group_->SetHelp(NHelpText(plugin_.ProductName(), group.id));
    group_->isCollapsable = group.isCollapsable;
    groups_.emplace_back(&group, group_);
    if (!group.icon.IsEmpty()) {
        const NContentData icon = {.image = NEnumFromString<NStdIcon>(group.icon)};
        group_->AddLayout<NLayoutRight>().AddControl(group_->Add<NStatic>("icon", icon));
    }
    if (auto* const presets = dynamic_cast<NPresetManager*>(group.presets)) {
        const NPresetBarOptions options = {.isCompact = true, .hasRandomButton = true};
        presetBars_.push_back(std::make_unique<NPresetBar>(*group_, *presets, options));
    }
    if (group.hasSwitch) {
        AddSwitch(group, {.image = NStdIcon::Enable}, form_);
    } else {
        AddEntry(group, form_);
    }
}

void NParameterColumn::AddParameter(NEffectParameter& parameter) {
    const int columns = parameter.columns[static_cast<int>(mode_)];
    if (columns > 0 && !form_->GetChildren().IsEmpty()) form_->AddLayout<NLayoutGrid>(2 * columns);

    if (parameter.type == NParameterType::None) return;
    if (parameter.control == NParameterControl::Caption && !groups_.empty())
        return AddSwitch(parameter, {.text = NTranslate(parameter.name)}, nullptr);
    NControl& control = NAddParameterControl(*form_, plugin_, parameter, mode_);
    control.OnNotify.Connect(*this, [this, &parameter] { TellEdit(parameter); });
    AddEntry(parameter, &control);
}

void NParameterColumn::AddSwitch(NEffectParameter& parameter, NContentData caption, NControl* switched) {
    NCaptionButton& button = group_->AddCaptionButton(parameter.id, std::move(caption), true);
    button.help = NHelpText(plugin_.ProductName(), parameter.id);
    const Entry entry = AddEntry(parameter, switched, &button);
    button.OnClick.Connect(*this, [this, entry] {
        plugin_.EditParameter(*entry.parameter, entry.switchButton->state.Get());
        Show(entry);
        TellEdit(*entry.parameter);
    });
}

NParameterColumn::Entry NParameterColumn::AddEntry(NEffectParameter& parameter, NControl* control,
                                                   NCaptionButton* switchButton) {
    return entries_.emplace_back(&parameter, plugin_.FindParameter(parameter), control, switchButton);
}

void NParameterColumn::TellEdit(NEffectParameter& parameter) {
    OnEdit.Fire({.source = this, .item = &parameter});
}

bool NParameterColumn::ShowParameter(int hostIndex) {
    const auto entry = std::ranges::find(entries_, hostIndex, &Entry::hostIndex);
    if (entry == entries_.end()) return false;
    Show(*entry);
    return true;
}

void NParameterColumn::Actualise() {
    for (const Entry& entry : entries_) Show(entry);
}

void NParameterColumn::Show(const Entry& entry) {
    const auto& [parameter, hostIndex, control, switchButton] = entry;
    if (switchButton) {
        switchButton->state.Set(parameter->IsOn());
        switchButton->SetEnabled(parameter->isEnabled);
        Invalidate();
    }
    if (!control) return;
    control->SetEnabled(parameter->isEnabled && (!switchButton || parameter->IsOn()));
    control->Actualise();
}

NPanel* NParameterColumn::FindGroup(const NEffectParameter& group) const {
    for (const auto& [parameter, panel] : groups_)
        if (parameter == &group) return panel;
    return nullptr;
}
