#include "gui/controls/NCheckBox.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/content/NSTML.h"
#include "gui/core/NStyle.h"

NCheckBox::NCheckBox(NControl& parent, NString name, NContentDataRef content, NValueStorage<bool> isOn)
    : NControlContent(parent, std::move(name), std::move(content)), isOn_(isOn) {
    defaultState = GetState();
    followsMouse = true;
    placement.ratio.height = 0;
    SetControlType(NControlType::CheckBox);
    ClearSize();
}

NCheckBox::NCheckBox(NControl& parent, NString name, NContentDataRef content, NCheckBoxState* state)
    : NCheckBox(parent, std::move(name), std::move(content)) {
    BindState(state);
    defaultState = GetState();
}

/** Variables and files may hold any number. */
static NCheckBoxState ToState(int number) { return static_cast<NCheckBoxState>(std::clamp(number, 0, 2)); }

NCheckBoxState NCheckBox::GetState() const {
    const NCheckBoxState state = ToState(static_cast<int>(state_.Get()));
    if (!isOn_) return state;
    if (!isOn_->Get()) return NCheckBoxState::Off;
    return state == NCheckBoxState::Grayed ? state : NCheckBoxState::On;
}

void NCheckBox::SetState(NCheckBoxState state) {
    if (state == GetState()) return;
    if (group_) return group_->Check(*this);
    StoreState(state);
}

void NCheckBox::StoreState(NCheckBoxState state) {
    state_.Set(state);
    if (isOn_) isOn_->Set(state != NCheckBoxState::Off);
    Invalidate();
}

void NCheckBox::BindState(NValueStorage<bool> isOn) {
    isOn_ = isOn;
    Invalidate();
}

void NCheckBox::BindState(NCheckBoxState* state) {
    state_ = state;
    isOn_.reset();
    Invalidate();
}

void NCheckBox::Toggle() {
    const NCheckBoxState state = GetState();
    if (state == NCheckBoxState::Off) {
        SetState(NCheckBoxState::On);
    } else if (state == NCheckBoxState::On && isThreeState) {
        SetState(NCheckBoxState::Grayed);
    } else {
        SetState(NCheckBoxState::Off);
    }
    PostNotify();
}

bool NCheckBox::ProcessEvent(const NSystemEvent& event) {
    if (event.type == NSystemEvent::LeftDown) {
        Toggle();
        return true;
    }
    if (event.IsKeyDown(NKey::Enter)) {
        if (!event.isRepeated) Toggle();
        return true;
    }
    return NControlContent::ProcessEvent(event);
}

int NCheckBox::GetBoxSize() const { return GetStyle().GetMetric(NStdMetric::CheckBoxIconSize); }

void NCheckBox::AdjustFrame(NRect& frame, NRect& client) {
    frame.left += GetBoxSize();
    client.left += GetBoxSize();
}

NSize NCheckBox::GetContentSize() { return NControlContent::GetContentSize() + NSize{GetBoxSize(), 0}; }

int NCheckBox::ComputePlasticSize(NAxis axis, int extent) {
    if (axis == NAxis::X) return NControlContent::ComputePlasticSize(axis, extent - GetBoxSize());
    return NControlContent::ComputePlasticSize(axis, extent) + GetBoxSize();
}

static bool ReadState(const NXMLItem& item, const NString& attribute, NCheckBoxState& state) {
    int number = 0;
    if (!NLoadAttribute(item, attribute, number)) return false;
    state = ToState(number);
    return true;
}

void NCheckBox::LoadFromXML(const NXMLItem& item) {
    NControlContent::LoadFromXML(item);
    NLoadAttribute(item, "threestate", isThreeState);
    ReadState(item, "default", defaultState);
    if (NCheckBoxState state; ReadState(item, "check", state)) SetState(state);
}

bool NCheckBox::SaveState(NXMLItem& item) {
    NControlContent::SaveState(item);
    item.SetAttribute("check", static_cast<int>(GetState()));
    return true;
}

void NCheckBox::LoadState(const NXMLItem& item) {
    NControlContent::LoadState(item);
    NCheckBoxState state = defaultState;
    ReadState(item, "check", state);
    StoreState(state);
}

static NContentData MakeContent(const NString& title, const NString& info) {
    return {.customItem = NSTML::Read(NFormatText("<b>{0}</b><p>{1}", title, info)),
            .alignment = NAlignment::Left};
}

NCheckBoxWithInfo::NCheckBoxWithInfo(NControl& parent, NString name, const NString& title,
                                     const NString& info, NValueStorage<bool> isOn)
    : NCheckBox(parent, std::move(name), MakeContent(title, info), isOn) {}

void NCheckBoxGroup::Add(NCheckBox& box) {
    if (GetChecked()) box.StoreState(NCheckBoxState::Off);
    boxes_.push_back(&box);
    box.group_ = this;
}

NCheckBox* NCheckBoxGroup::GetChecked() const {
    const auto checked = std::ranges::find_if(boxes_, &NCheckBox::IsOn);
    return checked == boxes_.end() ? nullptr : *checked;
}

void NCheckBoxGroup::Check(NCheckBox& box) {
    for (NCheckBox* const other : boxes_) {
        const auto state = other == &box ? NCheckBoxState::On : NCheckBoxState::Off;
        if (state != other->GetState()) other->StoreState(state);
    }
}
