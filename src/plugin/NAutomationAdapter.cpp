#include "plugin/NAutomationAdapter.h"

#include "plugin/NPlugin.h"

void NParameterAdapter::SetValue(int, double position) {
    parameter_.SetPosition(position);
    if (!effect_) return;
    effect_->ParameterChanged(index_);
    if (parameter_.needsApply) effect_->RequestApplySettings();
}

NString NParameterAdapter::GetValueNameFrom01(int, double position) const {
    return parameter_.TextOf(parameter_.At(position));
}

std::optional<double> NParameterAdapter::ParseValueName(int, const NString& text) const {
    const std::optional<double> value = parameter_.Parse(text);
    if (!value) return {};
    return parameter_.PositionOf(*value);
}

void NParameterAdapter::Randomize(double amount) {
    if (parameter_.isRandomizable) parameter_.Randomize(amount);
}
