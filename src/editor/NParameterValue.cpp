#include "editor/NParameterValue.h"

/** Any characters can be typed, since texts have units. */
const NCharFilter& NParameterValue::GetCharFilter() const {
    return parameter_.choices.empty() ? NValueNumber<double>().GetCharFilter() : NCharFilter::AllFilter;
}

NString NParameterValue::GetValueText() const {
    return held_ ? GetValueTextFrom01(*held_) : parameter_.ToText();
}

NString NParameterValue::GetValueTextFrom01(double position) const {
    return parameter_.TextOf(parameter_.At(position));
}

bool NParameterValue::ParseText(const NString& text) {
    const std::optional<double> value = parameter_.Parse(text);
    return value && SetNormalized(parameter_.PositionOf(*value));
}

bool NParameterValue::SetNormalized(double position) {
    position = parameter_.PositionOf(parameter_.At(position));
    if (position == GetNormalized()) return false;
    if (isTouched_) held_ = position;
    plugin_.EditParameter(parameter_, position);
    return true;
}

void NParameterValue::BeginTouch() {
    if (!std::exchange(isTouched_, true)) plugin_.BeginTouch(plugin_.FindParameter(parameter_));
}

/** No host is left with a touch, whatever ends the drag or the editor. */
void NParameterValue::EndTouch() {
    held_.reset();
    if (std::exchange(isTouched_, false)) plugin_.EndTouch(plugin_.FindParameter(parameter_));
}

bool NParameterValue::IncrementAccelerated(int steps, int level) {
    constexpr int largestFactor = 10;
    const int factor = GetStepCount() ? 1 : std::min(1 << std::min(level, 4), largestFactor);
    return SetNormalized(Within01(GetNormalized() + steps * factor * GetStepSize()));
}

int NParameterValue::GetStepCount() const {
    const bool isContinuous = parameter_.type == NParameterType::Number;
    return isContinuous ? 0 : static_cast<int>(parameter_.maximum - parameter_.minimum) + 1;
}

double NParameterValue::GetStepSize() const {
    const int count = GetStepCount();
    if (count > 0) return 1.0 / std::max(count - 1, 1);
    return parameter_.scale == NValueScale::Linear ? 0.0005 : 0.001;
}

double NParameterValue::GetDragStep() const {
    return GetStepCount() ? GetStepSize() / dragStepsToNext : GetStepSize();
}
