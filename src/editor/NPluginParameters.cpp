#include "editor/NPluginParameters.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "editor/NParameterValue.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutSide.h"
#include "module/NHelpText.h"

static NLayoutGrid& AddForm(NControl& parent, const NEffectParameter& first, NEditorMode mode) {
    const int columns = std::max(first.columns[static_cast<int>(mode)], 1);
    return parent.AddLayout<NLayoutGrid>(2 * columns);  // labels have their own
}

NPluginParameters::NPluginParameters(NControl& parent, NString name, NAudioPlugin& plugin, NEditorMode mode)
    : NPanel(parent, std::move(name), false),
      plugin_(plugin),
      mode_(mode),
      column_(Add<NContainer>("standard")),
      contents_(Add<NContainer>("right")) {
    column_.minimalClientSize = {292, 0};  // in all modes
    AddLayout<NLayoutLeft>().AddControl(column_);
    SetClientControl(&contents_);

    NContainer* form = nullptr;
    for (NEffectParameter& parameter : plugin.EffectHost().Effect().Description().parameters) {
        if (parameter.isHidden) continue;
        if (!form || parameter.type == NParameterType::Group) form = &AddGroup(parameter);
        if (parameter.type != NParameterType::Group) AddParameter(*form, parameter);
    }
    plugin.EffectHost().CallEffect(NEffectOpcode::CreateEditorContents,
                                   reinterpret_cast<std::intptr_t>(this));
}

NPluginParameters::~NPluginParameters() {
    plugin_.EffectHost().CallEffect(NEffectOpcode::DestroyEditorContents);
}

/** The parameters before the first group have a panel without a caption. */
NContainer& NPluginParameters::AddGroup(NEffectParameter& group) {
    const bool hasCaption = group.type == NParameterType::Group;
    auto& panel = column_.Add<NPanel>(group.id + "Group", hasCaption);
    column_.AddLayout<NLayoutTop>().AddControl(panel);
    auto& form = panel.Add<NContainer>("form");
    panel.SetClientControl(&form);
    AddForm(form, group, mode_);
    if (hasCaption) {
        panel.SetCaption(NTranslate(group.name), NCaptionType::Small);
        panel.SetHelp(NHelpText(plugin_.ProductName(), group.id));
        groups_.emplace_back(&group, &panel);
    }
    return form;
}

static NString DescribeRange(const NEffectParameter& parameter) {
    return NFormatText(NTranslate("<p><range>Range: {0} to {1}, default {2}</range>"),
                       parameter.TextOf(parameter.minimum), parameter.TextOf(parameter.maximum),
                       parameter.TextOf(parameter.defaultValue));
}

/** Its choices are long texts. So it has its name above it among knobs, and a row of its own among buttons.
 */
NControlValue& NPluginParameters::AddSwitcher(NContainer& form, NContentData caption, const NString& name,
                                              NObjectHolder<NValue> value) {
    if (mode_ == NEditorMode::Knobs) {
        caption.textAlignment |= NTextAlignment::Center;
        caption.textColor = NStdColor::Shape;
        NContainer& place = form.AddKnobPlace(name + "Place");
        auto& switcher = place.Add<NSwitcher>(name, std::move(value));
        NStatic& label = place.AddLabel(std::move(caption), switcher);
        label.placement.ratio.width = 100;
        switcher.SetLinkedControl(&label);
        return switcher;
    }
    auto& grid = static_cast<NLayoutGrid&>(*form.GetLayouts()[0]);
    grid.AddRow();
    auto& switcher = form.Add<NSwitcher>(name, std::move(value));
    switcher.SetLinkedControl(&form.AddLabel(std::move(caption), switcher));
    switcher.placement.span.width = grid.GetColumnCount() - 1;
    grid.SkipCells(grid.GetColumnCount() - 2);
    return switcher;
}

void NPluginParameters::AddParameter(NContainer& form, NEffectParameter& parameter) {
    if (!parameter.HasValue()) return;

    const bool isNumber = parameter.choices.empty();
    const NContentData caption = {.text = NTranslate(parameter.name),
                                  .textAlignment = NTextAlignment::Middle | NTextAlignment::SingleLine,
                                  .textColor = parameter.isHighlighted ? NStdColor::Shape : NStdColor::Text};
    auto value = std::make_unique<NParameterValue>(plugin_, parameter);
    NControlValue* control;
    if (isNumber) {
        constexpr NContainer::ValueControl kinds[] = {NContainer::ValueControl::Tracker,
                                                      NContainer::ValueControl::Knob,
                                                      NContainer::ValueControl::ValueButton};
        control =
            &form.AddValueControl(kinds[static_cast<int>(mode_)], caption, parameter.id, std::move(value));
        if (mode_ == NEditorMode::Buttons) {  // two columns of them are to be as wide as the knobs
            control->hasStandardSize = false;
            control->minimalClientSize = {56, 18};
        }
    } else {
        control = &AddSwitcher(form, caption, parameter.id, std::move(value));
    }
    control->savesState = false;  // that is the plug-in's
    const NString help = NHelpText(plugin_.ProductName(), parameter.id);
    control->SetHelp(isNumber && !help.IsEmpty() ? help + DescribeRange(parameter) : help);
    entries_.push_back({plugin_.FindParameter(parameter), control});
}

bool NPluginParameters::ShowParameter(int hostIndex) {
    const auto entry = std::ranges::find(entries_, hostIndex, &Entry::hostIndex);
    if (entry == entries_.end()) return false;
    entry->control->Actualise();
    return true;
}

NPanel* NPluginParameters::FindGroup(const NEffectParameter& group) const {
    for (const auto& [parameter, panel] : groups_)
        if (parameter == &group) return panel;
    return nullptr;
}
