#include "gui/core/NControl.h"

#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"

static NString NameOrNumber(NString name) {
    static int unnamedCount = 0;
    return name.IsEmpty() ? NString::FromInteger(unnamedCount++) : name;
}

NControl::NControl(NControl& parent, NString name)
    : name_(NameOrNumber(std::move(name))), window_(parent.window_), parent_(&parent) {
    parent.children_.Add(this);
}

NControl::NControl(NString name, NWindow& self) : name_(NameOrNumber(std::move(name))), window_(self) {}

NControl::~NControl() {
    if (!parent_) return;  // a window has cleared itself while it still was one
    Clear();
    LeaveWindow();
}

/** Ends all that needs the control to be a part of its window. */
void NControl::Clear() {
    StopTimer();
    if (HasMouseCapture()) ReleaseMouse();
    DeleteChildren();
    captionButtons_.Clear();
}

/** Nobody refers to it afterwards. */
void NControl::LeaveWindow() {
    if (placingLayout_) placingLayout_->RemoveControl(*this);
    if (IsFocused()) window_.SetFocusedControl(nullptr);
    for (NControl** reference : {&parent_->focusedChild_, &parent_->hoveredChild_, &parent_->capturingChild_,
                                 &parent_->clientControl_}) {
        if (*reference == this) *reference = nullptr;
    }
    window_.eventHooks_.Remove(this);
    window_.ForEach([this](NControl& control) {
        if (control.linkedControl_ == this) control.linkedControl_ = nullptr;
    });
    parent_->children_.Remove(this);
}

NString NControl::GetPath(int maximalNameLength) const {
    const NString name = name_.Mid(0, maximalNameLength);
    const NString path = parent_ ? parent_->GetPath(maximalNameLength) : NString();
    return path.IsEmpty() || name.IsEmpty() ? path + name : path + "_" + name;
}

void NControl::SetClientControl(NControl* child) {
    if (child == clientControl_) return;
    if (clientControl_) clientControl_->isLayoutManaged_ = true;
    if (child) child->isLayoutManaged_ = true;
    clientControl_ = child;
}

void NControl::MoveLastLayout(int index) { layouts_.Move(layouts_.Count() - 1, index); }

void NControl::DeleteLayouts() { layouts_.Clear(); }

bool NControl::DeleteChildren(int first) {
    const NControl* const focused = window_.focusedControl_;
    SetClientControl(nullptr);
    DeleteLayouts();
    if (first == 0) ReleaseStyleData();
    for (int index = first; index < children_.Count();) {
        if (first > 0 && children_[index]->belongsToStyle) {
            ++index;
        } else {
            delete children_[index];
        }
    }
    scrollOffset_ = {};
    return focused && !window_.focusedControl_;
}

void NControl::ReleaseStyleData() {
    picture_.Clear();
    if (std::exchange(hasStyleData_, false)) GetStyle().ReleaseControlState(*this);
}

NStyle& NControl::GetStyle() const { return window_.style_ ? *window_.style_ : NWindows::Get().GetStyle(); }

NColor NControl::GetStyleColor(NStdColor color) const {
    return GetStyle().GetColor(color, this, GetStateFlags());
}

void NControl::SetControlType(NControlType type) {
    controlType_ = type;
    Invalidate();
}

void NControl::SetStdFont(NStdFont font) {
    stdFont_ = font;
    Invalidate();
}

int NControl::GetStateFlags() const {
    int state = 0;
    if (IsEnabledRecursive()) state |= NControlState::Enabled;
    if (IsFocused()) state |= NControlState::Focused;
    if (isHovered_ && followsMouse) state |= NControlState::Hovered;
    if (IsPressed(0) && showsPress) state |= NControlState::Pressed;
    return state;
}

void NControl::SetCaption(NString text, NCaptionType type) {
    captionContent_.reset();
    if (type == captionType_ && NString::CompareNoCase(text, caption_) == 0) return;
    caption_ = std::move(text);
    captionType_ = type;
    if (!parent_) window_.ShowTitle();
    UpdateLayout();
}

NString NControl::GetCaption() const { return caption_; }

void NControl::SetCaptionContent(NContentDataRef content) { captionContent_ = std::move(content); }

NContentDataRef NControl::GetCaptionContent() const { return captionContent_.value_or(caption_); }

void NControl::SetCaptionType(NCaptionType type) {
    captionType_ = type;
    UpdateLayout();
}

void NControl::SetShowHelp(int stdCaptionButtons) {
    if (stdCaptionButtons == stdCaptionButtons_) return;
    stdCaptionButtons_ = stdCaptionButtons;
    UpdateLayout();
}

NCaptionButton& NControl::AddCaptionButton(NString name, NContentDataRef caption, bool isSwitchable,
                                           NValueStorage<bool> state) {
    return *captionButtons_.Add(std::make_unique<NCaptionButton>(*this, std::move(name), std::move(caption),
                                                                 isSwitchable, std::move(state)));
}

void NControl::ClearCaptionButtons() { captionButtons_.Clear(); }

void NControl::SetVisible(bool isVisible) {
    if (isVisible == isVisible_) return;
    const bool wasShown = IsShownRecursive();
    isVisible_ = isVisible;
    if (wasShown) NotifyHidden();
    if (linkedControl_) linkedControl_->SetVisible(isVisible);
    if (!window_.isPrepared_) return;

    if (!isVisible && HasFocus()) MoveFocusAway();
    if (!parent_) {
        Invalidate();
    } else if (parent_->IsShownRecursive()) {
        ShowInParent();
    }
}

/** Has the parent show that the control was moved, shown or hidden. */
void NControl::ShowInParent() {
    if (isLayoutManaged_) {
        parent_->UpdateLayout();
    } else {
        if (isVisible_) UpdateVisibleRectangles();
        parent_->InvalidateRectangle(GetRectangleInParent());
    }
}

void NControl::NotifyHidden() {
    picture_.Clear();
    DispatchEvent({.type = NSystemEvent::Hidden});
    for (NControl* child : children_)
        if (child->isVisible_) child->NotifyHidden();
}

bool NControl::IsShownRecursive() const { return !GetSize().IsEmpty() && HasVisibleParents(); }

bool NControl::HasVisibleParents() const {
    for (const NControl* control = this; control; control = control->parent_)
        if (!control->isVisible_) return false;
    return true;
}

void NControl::SetEnabled(bool isEnabled) {
    if (isEnabled == isEnabled_) return;
    isEnabled_ = isEnabled;
    Invalidate();
    if (linkedControl_) linkedControl_->SetEnabled(isEnabled);
    if (!isEnabled && HasFocus()) MoveFocusAway();
}

bool NControl::IsEnabledRecursive() const {
    for (const NControl* control = this; control; control = control->parent_)
        if (!control->isEnabled_) return false;
    return true;
}

void NControl::SetCollapsed(bool isCollapsed) {
    if (isCollapsed == isCollapsed_) return;
    isCollapsed_ = isCollapsed;
    OnCollapsedChanged();
    if (collapseGroup != 0) {
        window_.ForEach([this](NControl& control) {
            if (control.collapseGroup == collapseGroup) control.isCollapsed_ = isCollapsed_;
        });
    }
    if (!window_.isPrepared_) return;

    DispatchEvent({.type = NSystemEvent::CollapseChanged});
    if (parent_) {
        parent_->UpdateVisibleRectangles();
        parent_->Invalidate();
    } else {
        window_.TakeCollapsedSize();
    }
}

void NControl::StartTimer(int intervalMs) {
    isTimerRunning_ = true;
    window_.GetSystemWindow().StartTimer(this, intervalMs, ticksUnseen);
}

void NControl::StopTimer() {
    if (std::exchange(isTimerRunning_, false)) window_.GetSystemWindow().StopTimer(this);
}

void NControl::PostNotify() { OnNotify.Post({.source = this}); }

void NControl::Notify() { OnNotify.Call({.source = this}); }
