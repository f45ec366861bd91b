#include "plugin/NSpecialParameter.h"

#include "core/NScopedLock.h"
#include "plugin/NPlugin.h"

static std::vector<NParameterDescription> GetDescriptions(const NSpecialParameter& object) {
    std::vector<NParameterDescription> descriptions;
    for (const NSpecialParameter::Setting& setting : object.settings)
        descriptions.push_back(setting.description);
    return descriptions;
}

NSpecialParameterAdapter::NSpecialParameterAdapter(NSpecialParameter& object, NPlugin& effect)
    : NAutomationAdapter(static_cast<int>(object.settings.size())), object_(object), effect_(effect) {
    const std::vector<NParameterDescription> descriptions = GetDescriptions(object);
    scales_ = {descriptions.begin(), descriptions.end()};
    order = object.order;
}

void NSpecialParameterAdapter::SetValue(int parameter, double position) {
    {
        const NScopedLock guard(effect_.Lock());
        Interpolate(parameter, position);
    }
    effect_.ParameterChanged(-1);
    effect_.RequestApplySettings();
}

void NSpecialParameterAdapter::Interpolate(int parameter, double position) {
    object_.settings[parameter].set(scales_[parameter].At(position));
}

double NSpecialParameterAdapter::ReadNumber(int parameter) const {
    const NScopedLock guard(effect_.Lock());
    return object_.settings[parameter].get();
}

double NSpecialParameterAdapter::GetValue(int parameter) const {
    const double value = ReadNumber(parameter);
    return std::isnan(value) ? 0 : scales_[parameter].PositionOf(value);
}

double NSpecialParameterAdapter::GetDefaultValue(int parameter) const {
    return scales_[parameter].PositionOf(scales_[parameter].defaultValue);
}

NString NSpecialParameterAdapter::GetValueName(int parameter) const {
    const double value = ReadNumber(parameter);
    return std::isnan(value) ? NString() : scales_[parameter].TextOf(value);
}

NString NSpecialParameterAdapter::GetValueNameFrom01(int parameter, double position) const {
    return scales_[parameter].TextOf(scales_[parameter].At(position));
}

std::optional<double> NSpecialParameterAdapter::ParseValueName(int parameter, const NString& text) const {
    const std::optional<double> value = scales_[parameter].Parse(text);
    if (!value) return {};
    return scales_[parameter].PositionOf(*value);
}

void NSpecialParameterAdapter::Randomize(double amount) {
    if (!object_.randomize) return;
    {
        const NScopedLock guard(effect_.Lock());
        object_.randomize(amount);
    }
    effect_.ParameterChanged(-1);
}
