#include "values/NValue.h"

#include "core/NRound.h"

void NValue::Load(const NXMLItem& item) {
    if (const NString* text = item.FindAttribute(id)) return FromString(*text);
    SetDefault();
}

bool NValue::SetText(const NString& text) {
    if (IsUntouched(text)) return false;
    if (!textCallback) return ParseText(text);
    textCallback(text);
    Clamp();
    return true;
}

bool NValue::Drag(int steps, double& rest) {
    const double wanted = Within01(GetNormalized() + rest + steps * GetDragStep());
    const bool isChanged = SetNormalized(wanted);
    rest = wanted - GetNormalized();
    return isChanged;
}

double NValue::PositionOfStep(int index) const {
    const int last = GetStepCount() - 1;
    return last > 0 ? static_cast<double>(index) / last : 0;
}

NString NValue::GetStepText(int index) const {
    if (index < 0 || index >= GetStepCount()) return {};
    return GetValueTextFrom01(PositionOfStep(index));
}

int NValue::GetStep() const {
    return static_cast<int>(NRound(GetNormalized() * std::max(GetStepCount() - 1, 0)));
}

bool NValue::SetStep(int index) { return SetNormalized(PositionOfStep(index)); }
