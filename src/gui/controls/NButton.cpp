#include "gui/controls/NButton.h"

#include "core/NTranslate.h"
#include "gui/content/NIconCaption.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/core/NWindow.h"
#include "gui/draw/NDrawer.h"

NButton::NButton(NControl& parent, NString name, NContentDataRef content)
    : NControlContent(parent, std::move(name), std::move(content)) {
    followsMouse = true;
    postsOwnClicks = true;
    AlignContents(NAlignment::Center);
    SetControlType(NControlType::Button);
}

struct StandardButton {
    NString caption;
    NStdIcon icon;
    NModalValue result;
};
static constexpr StandardButton standardButtons[] = {
    {"Ok", NStdIcon::Ok, NModalValue::Ok},
    {"Cancel", NStdIcon::Cancel, NModalValue::Cancel},
    {"Close", NStdIcon::Cancel, NModalValue::Cancel},
    {"Yes", NStdIcon::Ok, NModalValue::Yes},
    {"No", NStdIcon::Cancel, NModalValue::No},
    {"Process", NStdIcon::Process, NModalValue::None},
};

static NContentData MakeContent(const StandardButton& button) {
    return {.text = NTranslate(button.caption),
            .textAlignment = NTextAlignment::Middle | NTextAlignment::SingleLine,
            .image = button.icon};
}

NButton::NButton(NControl& parent, NString name, Kind kind)
    : NButton(parent, std::move(name), MakeContent(standardButtons[static_cast<int>(kind)])) {
    modalValue = standardButtons[static_cast<int>(kind)].result;
}

void NButton::SetShowBackground(bool isShown) {
    SetControlType(isShown ? NControlType::Button : NControlType::NoBackground);
}

void NButton::MakePart() {
    isTabStop = false;
    usesParentHelp = true;
    SetShowBackground(false);
}

void NButton::SetSecondText(NContentDataRef content) {
    secondContent_ = Aligned(std::move(content));
    Invalidate();
}

NContentDataRef NButton::GetContent() const {
    return secondContent_ && IsSwitched() ? *secondContent_ : NControlContent::GetContent();
}

bool NButton::IsSwitched() const { return groupValue_ ? *groupValue_ == ownValue_ : isOn_.Get(); }

void NButton::SetSwitched(bool isOn) {
    if (isOn == IsSwitched()) return;
    if (!groupValue_) {
        isOn_.Set(isOn);
    } else if (isOn) {
        RepaintSelectedOfGroup(GetWindow());
        *groupValue_ = ownValue_;
    } else if (isUnswitchable) {
        *groupValue_ = offValue_;
    }
    Invalidate();
}

/** The group may be spread over several panels. */
void NButton::RepaintSelectedOfGroup(const NControl& parent) const {
    for (NControl* child : parent.GetChildren()) {
        auto* const button = dynamic_cast<NButton*>(child);
        if (button && button->groupValue_ == groupValue_ && button->IsSwitched()) button->Invalidate();
        RepaintSelectedOfGroup(*child);
    }
}

void NButton::BindState(NValueStorage<bool> state) {
    isOn_ = state;
    Invalidate();
}

void NButton::SetGroupValue(int* variable) {
    groupValue_ = variable;
    Invalidate();
}

void NButton::SetOwnValue(int value) {
    ownValue_ = value;
    Invalidate();
}

void NButton::Press(const NSystemEvent& event) {
    if (isSwitchable) {
        SetSwitched(!IsSwitched());
        PostNotify();
    }
    OnClick.Post({.source = this, .position = event.position, .inputState = event.inputState});
    if (modalValue != NModalValue::None) GetWindow().CloseWindow(modalValue);
}

void NButton::EndPress(const NSystemEvent& event, bool isInside) {
    if (isInside) Press(event);
}

bool NButton::ProcessEvent(const NSystemEvent& event) {
    switch (event.type) {
        case NSystemEvent::LeftDown:
            BeginPress(event);
            return true;
        case NSystemEvent::LeftUp:
            EndPress(event, HitTest(event.position));
            return true;
        case NSystemEvent::FocusLost:
        case NSystemEvent::Hidden:
            HoldEnter(false);
            break;
        default:
            break;
    }
    return ProcessEnter(event) || NControlContent::ProcessEvent(event);
}

/** A default button gets Enter here, while another control has the focus. */
bool NButton::OnUnhandledEvent(const NSystemEvent& event) {
    const bool canBePressed = IsEnabledRecursive() && IsShownRecursive();
    return (canBePressed && ProcessEnter(event)) || NControlContent::OnUnhandledEvent(event);
}

/**
 * A click ends with the release of the key, and there is one however long the key is held. A key that was
 * pressed before the button had the focus was for somebody else.
 */
bool NButton::ProcessEnter(const NSystemEvent& event) {
    if (event.IsKeyDown(NKey::Enter)) {
        if (!isEnterHeld_ && !event.isRepeated) {
            HoldEnter(true);
            BeginPress(event);
        }
        return true;
    }
    if (!event.IsKeyUp(NKey::Enter)) return false;
    if (isEnterHeld_) {
        HoldEnter(false);
        EndPress(event, true);
    }
    return true;
}

void NButton::HoldEnter(bool isHeld) {
    if (isHeld == isEnterHeld_) return;
    isEnterHeld_ = isHeld;
    Invalidate();
}

int NButton::GetStateFlags() const {
    const int state = NControlContent::GetStateFlags() & ~NControlState::Pressed;
    return IsSwitched() || IsHeld() ? state | NControlState::Pressed : state;
}

void NButton::PaintBackground(NDrawer& drawer) {
    if (GetControlType() != NControlType::NoBackground) return NControlContent::PaintBackground(drawer);
    const int state = GetStateFlags();
    const bool isPressed = state & NControlState::Pressed;
    if (!showsHighlight) return;

    NColor color = drawer.GetStdColor(highlightColor);
    if (isPressed) {
        color = color.Inverted().Faded(230);
    } else if (state & NControlState::Hovered) {
        color = color.Faded(30);
    } else if (showsIdleHighlight) {
        color = color.Faded(10);
    } else {
        return;
    }
    drawer.FillRectangle(NRect::Of(GetSize()), color.Faded(drawer.GetContentAlpha()));
}

void NButton::LoadFromXML(const NXMLItem& item) {
    NControlContent::LoadFromXML(item);
    NLoadAttribute(item, "switchable", isSwitchable);
    NLoadAttribute(item, "unswitchable", isUnswitchable);
    NLoadAttribute(item, "switchedvalue", ownValue_);
    NLoadAttribute(item, "unswitchedvalue", offValue_);
    NLoadAttribute(item, "modalvalue", modalValue);
    if (bool isSet; NLoadAttribute(item, "switched", isSet)) SetSwitched(isSet);
    if (bool isSet; NLoadAttribute(item, "showbackground", isSet)) SetShowBackground(isSet);
}

bool NButton::SaveState(NXMLItem& item) {
    const bool hasState = NControlContent::SaveState(item);
    if (!isSwitchable && !groupValue_) return hasState;
    item.SetAttribute("switched", int{IsSwitched()});
    return true;
}

void NButton::LoadState(const NXMLItem& item) {
    NControlContent::LoadState(item);
    if (!isSwitchable && !groupValue_) return;
    bool isOn = IsSwitched();
    const bool isKnown = NLoadAttribute(item, "switched", isOn);
    if (isKnown && (isOn || !groupValue_)) SetSwitched(isOn);
}

NButtonWithInfo::NButtonWithInfo(NControl& parent, NString name, const NString& title, const NString& info,
                                 NSTMLImage::Source icon)
    : NButton(parent, std::move(name)) {
    AlignContents(NAlignment::Left);
    SetContent(NMakeIconCaption(title, info, icon));
}
