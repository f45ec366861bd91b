#include "gui/controls/NControlValue.h"

#include "gui/core/NValueLoader.h"

NControlValue::NControlValue(NControl& parent, NString name, const Handling& handling,
                             NObjectHolder<NValue> value, NObjectHolder<NValue> maximum)
    : NControlContent(parent, std::move(name), ""),
      handling_(handling),
      value_(std::move(value)),
      maximum_(std::move(maximum)) {
    followsMouse = true;
    usesArrows = true;
    placement.ratio.height = 0;
    SetControlType(handling.type);
    ClearSize();
}

NContentDataRef NControlValue::GetContent() const {
    if (!GetValue()) return "";
    NString text = GetValue()->GetText();
    if (GetMaximum()) text += " .. " + GetMaximum()->GetText();
    return {text, NTextAlignment::Center | NTextAlignment::Middle | NTextAlignment::SingleLine};
}

static bool IsReversed(const NValue* value, const NValue* maximum) {
    return value && maximum && value->GetNormalized() > maximum->GetNormalized();
}

void NControlValue::Actualise() {
    if (IsReversed(GetValue(), GetMaximum())) {
        const double upper = GetValue()->GetNormalized();
        GetValue()->SetNormalized(GetMaximum()->GetNormalized());
        GetMaximum()->SetNormalized(upper);
    }
    Invalidate();
}

template <class Action> void NControlValue::Change(NValue& value, Action action) {
    const double before = value.GetNormalized();
    if (!action()) return;
    if (IsReversed(GetValue(), GetMaximum())) {
        const NValue& other = &value == GetValue() ? *GetMaximum() : *GetValue();
        value.SetNormalized(other.GetNormalized());
        if (value.GetNormalized() == before) return;
    }
    Actualise();
    PostNotify();
}

void NControlValue::Increment(NValue& value, int steps) {
    Change(value, [&] { return value.Increment(steps); });
}

void NControlValue::MoveBy(NValue& value, int dragSteps) {
    Change(value, [&] { return value.Drag(dragSteps, drag_->rest); });
}

void NControlValue::SetNormalized(NValue& value, double position) {
    Change(value, [&] { return value.SetNormalized(std::clamp(position, 0.0, 1.0)); });
}

void NControlValue::SetDefault() {
    const bool isValueChanged = GetValue()->SetDefault();
    const bool isMaximumChanged = GetMaximum() && GetMaximum()->SetDefault();
    if (!isValueChanged && !isMaximumChanged) return;
    Actualise();
    PostNotify();
}

void NControlValue::SetStep(int index) {
    NValue* const value = GetValue();
    if (value) Change(*value, [&] { return value->SetStep(index); });
}

void NControlValue::StepValue(int steps) {
    const int count = GetValue()->GetStepCount();
    if (count > 0) SetStep((GetValue()->GetStep() + steps % count + count) % count);
}

void NControlValue::SetText(NValue& value, const NString& text) {
    value.SetText(text);
    Actualise();
    PostNotify();
}

bool NControlValue::HasSteps() const {
    constexpr int mostInMenu = 1000;
    if (!GetValue() || GetMaximum()) return false;
    const int count = GetValue()->GetStepCount();
    return count > 0 && count <= mostInMenu;
}

void NControlValue::LoadFromXML(const NXMLItem& item) {
    NControlContent::LoadFromXML(item);
    if (const NXMLItem* value = item.FindSubItem("value")) value_ = NLoadValue(*value);
    if (const NXMLItem* maximum = item.FindSubItem("maxvalue")) maximum_ = NLoadValue(*maximum);
    Actualise();
}

bool NControlValue::SaveState(NXMLItem& item) {
    const bool hasState = NControlContent::SaveState(item);
    if (GetValue()) GetValue()->Save(item);
    if (GetMaximum()) GetMaximum()->Save(item.GetOrAddSubItem("MaxValue"));
    return hasState || GetValue() || GetMaximum();
}

void NControlValue::LoadState(const NXMLItem& item) {
    NControlContent::LoadState(item);
    const NXMLItem* const maximum = item.FindSubItem("MaxValue");
    if (GetValue()) GetValue()->Load(item);
    if (GetMaximum()) GetMaximum()->Load(maximum ? *maximum : NXMLItem());
    Actualise();
    OnNotifyCallback.Call({.source = this});
}
