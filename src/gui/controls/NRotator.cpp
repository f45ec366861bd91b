#include "gui/controls/NRotator.h"

NRotator::NRotator(NControl& parent, NString name, NObjectHolder<NValue> value)
    : NRotator(parent, std::move(name), NControlType::Rotator, std::move(value)) {
    placement.ratio = {0, 0};
}

NRotator::NRotator(NControl& parent, NString name, NControlType type, NObjectHolder<NValue> value)
    : NControlValue(parent, std::move(name), {.type = type}, std::move(value)) {}

NControlDescription NRotator::GetDescription() const {
    static constexpr NControlDescription::Item items[] = {NValueHelp::Drag,      NValueHelp::Default,
                                                          NValueHelp::Precision, NValueHelp::Limits,
                                                          NValueHelp::Restore,   NValueHelp::Text};
    return {"Knob", "Knob is an alternative to sliders, which simulates physical knobs.", items,
            GetHelpFlags()};
}
