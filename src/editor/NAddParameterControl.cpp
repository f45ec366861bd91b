#include "editor/NAddParameterControl.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "editor/NParameterSwitch.h"
#include "editor/NParameterValue.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NEdit.h"
#include "gui/controls/NSelector.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/dialogs/NTellFailure.h"
#include "module/NHelpText.h"

namespace {
class TextParameter final : public NEdit {
public:
    TextParameter(NControl& parent, NString name, const NPluginHost& host, NEffectParameter& parameter)
        : NEdit(parent, std::move(name), parameter.GetText()), host_(host), parameter_(parameter) {}

    void Actualise() override {
        const NString text = parameter_.GetText();
        if (text != GetText()) SetExactText(text);
    }
    void PostNotify() override {
        parameter_.SetText(GetText());
        const auto index = &parameter_ - host_.Effect().Description().parameters.data();
        host_.CallEffect(NEffectOpcode::ParameterChanged, index);
        NEdit::PostNotify();
    }

private:
    const NPluginHost& host_;
    NEffectParameter& parameter_;
};

class ActionParameter final : public NButton {
public:
    ActionParameter(NControl& parent, NString name, const NContentData& caption,
                    const NEffectParameter& parameter)
        : NButton(parent, std::move(name), caption), parameter_(parameter) {
        OnClick.Connect<&ActionParameter::Run>(this);
    }

private:
    void Run() { NTellFailure(*this, parameter_.action); }

    const NEffectParameter& parameter_;
};
}  // namespace

static NContentData MakeCaption(const NEffectParameter& parameter) {
    return {.text = NTranslate(parameter.name),
            .textAlignment = NTextAlignment::Middle | NTextAlignment::SingleLine,
            .textColor = parameter.isHighlighted ? NStdColor::Shape : NStdColor::Text};
}

static NControl& AddUnlabelled(NContainer& form, NControl& control) {
    form.AddUnlabelled(control);
    return control;
}

static NControl& AddLabelled(NContainer& form, NControl& control, const NEffectParameter& parameter) {
    form.AddLabel(MakeCaption(parameter), control);
    return control;
}

static NControl& AddSwitch(NContainer& form, NAudioPlugin& plugin, NEffectParameter& parameter) {
    const NContentData caption = MakeCaption(parameter);
    if (parameter.control != NParameterControl::Button)
        return form.Add<NParameterSwitch<NCheckBox>>(parameter.id, plugin, parameter, caption);
    auto& button = form.Add<NParameterSwitch<NButton>>(parameter.id, plugin, parameter, caption);
    button.isSwitchable = true;
    return button;
}

/**
 * Its choices are long texts. So it has its name above it among knobs, and a row of its own among others.
 */
static NControl& AddSwitcher(NContainer& form, NContentData caption, const NString& name,
                             NObjectHolder<NValue> value, NEditorMode mode) {
    if (mode == NEditorMode::Knobs) {
        caption.textAlignment |= NTextAlignment::Center;
        caption.textColor = NStdColor::Shape;
        NContainer& place = form.AddKnobPlace(name + "Place");
        auto& switcher = place.Add<NSwitcher>(name, std::move(value));
        place.AddLabel(std::move(caption), switcher).placement.ratio.width = 100;
        return switcher;
    }
    auto& grid = static_cast<NLayoutGrid&>(*form.GetLayouts()[form.GetLayouts().Count() - 1]);
    grid.AddRow();
    auto& switcher = form.Add<NSwitcher>(name, std::move(value));
    form.AddLabel(std::move(caption), switcher);
    switcher.placement.span.width = grid.GetColumnCount() - 1;
    grid.SkipCells(grid.GetColumnCount() - 2);
    return switcher;
}

static NControl& AddValue(NContainer& form, NAudioPlugin& plugin, NEffectParameter& parameter,
                          NEditorMode mode) {
    auto value = std::make_unique<NParameterValue>(plugin, parameter);
    if (parameter.control == NParameterControl::Selector) {
        auto& selector = form.Add<NSelector>(parameter.id, std::move(value));
        selector.minimalClientSize.height = 24;
        return AddLabelled(form, selector, parameter);
    }
    if (!parameter.choices.empty() || parameter.control == NParameterControl::Switcher)
        return AddSwitcher(form, MakeCaption(parameter), parameter.id, std::move(value), mode);

    constexpr NContainer::ValueControl kinds[] = {NContainer::ValueControl::Tracker,
                                                  NContainer::ValueControl::Knob,
                                                  NContainer::ValueControl::ValueButton};
    NControl& control = form.AddValueControl(kinds[static_cast<int>(mode)], MakeCaption(parameter),
                                             parameter.id, std::move(value));
    if (mode == NEditorMode::Buttons) {  // two columns of them are to be as wide as the knobs
        control.hasStandardSize = false;
        control.minimalClientSize = {56, 18};
    }
    return control;
}

static NControl& AddControl(NContainer& form, NAudioPlugin& plugin, NEffectParameter& parameter,
                            NEditorMode mode) {
    switch (parameter.type) {
        case NParameterType::Switch:
            return AddUnlabelled(form, AddSwitch(form, plugin, parameter));
        case NParameterType::Action:
            return AddUnlabelled(form,
                                 form.Add<ActionParameter>(parameter.id, MakeCaption(parameter), parameter));
        case NParameterType::Text:
            return AddLabelled(form, form.Add<TextParameter>(parameter.id, plugin.EffectHost(), parameter),
                               parameter);
        default:
            return AddValue(form, plugin, parameter, mode);
    }
}

static NString DescribeRange(const NEffectParameter& parameter) {
    return NFormatText(NTranslate("<p><range>Range: {0} to {1}, default {2}</range>"),
                       parameter.TextOf(parameter.minimum), parameter.TextOf(parameter.maximum),
                       parameter.TextOf(parameter.defaultValue));
}

NControl& NAddParameterControl(NContainer& form, NAudioPlugin& plugin, NEffectParameter& parameter,
                               NEditorMode mode) {
    NControl& control = AddControl(form, plugin, parameter, mode);
    control.savesState = false;  // that is the plug-in's
    const bool isNumber = parameter.HasValue() && parameter.choices.empty();
    const NString help = NHelpText(plugin.ProductName(), parameter.id);
    control.SetHelp(isNumber && !help.IsEmpty() ? help + DescribeRange(parameter) : help);
    return control;
}
