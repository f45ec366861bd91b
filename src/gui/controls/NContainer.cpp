#include "gui/controls/NContainer.h"

#include "gui/controls/NKnob.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NTracker.h"
#include "gui/controls/NValueButton.h"
#include "gui/core/NLayoutGrid.h"

NContainer::NContainer(NControl& parent, NString name) : NPanel(parent, std::move(name), false) {
    isHelpGroup = true;
}

NContainer& NContainer::AddPanel(NControl& parent, NLayout& layout, NString name, NString caption,
                                 NCaptionType captionType) {
    auto& panel = parent.Add<NContainer>(std::move(name));
    panel.SetControlType(NControlType::Panel);
    panel.SetCaption(std::move(caption), captionType);
    layout.AddControl(panel);
    return panel;
}

static NLayout& GetFormLayout(NControl& form) {
    const int count = form.GetLayouts().Count();
    return count > 0 ? *form.GetLayouts()[count - 1] : form.AddLayout<NLayoutGrid>(2);
}

NStatic& NContainer::AddLabel(NContentDataRef label, NControl& control) {
    auto& text = Add<NStatic>(control.GetName() + "Label", std::move(label));
    NLayout& layout = GetFormLayout(*this);
    layout.AddControl(text);
    layout.AddControl(control);
    control.SetLinkedControl(&text);
    return text;
}

void NContainer::AddUnlabelled(NControl& control) {
    NLayout& layout = GetFormLayout(*this);
    layout.AddControl(control);
    auto* const grid = dynamic_cast<NLayoutGrid*>(&layout);
    if (!grid) return;
    control.placement.span = {2, 1};
    grid->SkipCells(1);
}

NContainer& NContainer::AddKnobPlace(NString name) {
    auto& place = Add<NContainer>(std::move(name));
    place.AddLayout<NLayoutGrid>(1);
    AddUnlabelled(place);
    return place;
}

NControlValue& NContainer::AddValueControl(ValueControl kind, NContentDataRef caption, NString name,
                                           NObjectHolder<NValue> value) {
    if (kind == ValueControl::Knob) {
        auto& knob = Add<NKnob>(std::move(name), std::move(value));
        knob.SetCaption(std::move(caption));
        AddUnlabelled(knob);
        return knob;
    }
    NControlValue* control;
    if (kind == ValueControl::Tracker) {
        control = &Add<NTracker>(std::move(name), std::move(value));
    } else {
        control = &Add<NValueButton>(std::move(name), std::move(value));
    }
    AddLabel(std::move(caption), *control);
    return *control;
}
