#include "gui/controls/NContainer.h"

#include "gui/controls/NKnob.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NTracker.h"
#include "gui/controls/NValueButton.h"
#include "gui/core/NLayoutGrid.h"

NContainer::NContainer(NControl& parent, NString name) : NPanel(parent, std::move(name), false) {
    isHelpGroup = true;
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
    return text;
}

/** It takes the place of a label, too. */
static void AddKnobToForm(NControl& form, NControl& knob) {
    NLayout& layout = GetFormLayout(form);
    layout.AddControl(knob);
    auto* const grid = dynamic_cast<NLayoutGrid*>(&layout);
    if (!grid) return;
    knob.placement.span = {2, 1};
    grid->SkipCells(1);
}

NContainer& NContainer::AddKnobPlace(NString name) {
    auto& place = Add<NContainer>(std::move(name));
    place.AddLayout<NLayoutGrid>(1);
    AddKnobToForm(*this, place);
    return place;
}

NControlValue& NContainer::AddValueControl(ValueControl kind, NContentDataRef caption, NString name,
                                           NObjectHolder<NValue> value) {
    if (kind == ValueControl::Knob) {
        auto& knob = Add<NKnob>(std::move(name), std::move(value));
        knob.SetCaption(std::move(caption));
        AddKnobToForm(*this, knob);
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
