#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "gui/draw/NCursor.h"

// Mouse events go down to the innermost control under the pointer, or to the one that has captured the mouse;
// keys go down to the focus. What a control does not use comes back up through its parents.

bool NControl::DispatchEvent(const NSystemEvent& event) {
    if (event.IsMouse()) return DispatchMouse(event);
    if (GetStyle().HandleControlEvent(*this, event)) return true;
    return PreviewEvent(event) || DispatchToFocus(event) || FinishEvent(event);
}

/** Keys go on to the child with the focus, all other events stay here. */
bool NControl::DispatchToFocus(const NSystemEvent& event) {
    if (event.IsKey() && window_.focusedControl_ && focusedChild_) return focusedChild_->DispatchEvent(event);
    return Process(event);
}

bool NControl::DispatchMouse(const NSystemEvent& event) {
    NControl* const child = HitTestChildren(event.position);
    if (event.type < NSystemEvent::MouseEnter && !TrackHover(child)) return true;
    if (GetStyle().HandleControlEvent(*this, event)) return true;
    if (PreviewEvent(event)) return FinishEvent(event);

    if (capturingChild_) return capturingChild_->DispatchEvent(event) || FinishEvent(event);
    const bool isForChild = child && child->CanReceiveMouse() && !HasMouseCapture();
    if (isForChild && child->DispatchEvent(event)) return true;
    const std::weak_ptr life = life_;
    const bool isUsed = !IsStrayRelease(event) && Process(event);
    if (life.expired()) return true;
    if (!isForChild) ApplyCursor(event.position - windowOrigin_);
    return isUsed || FinishEvent(event);
}

bool NControl::CanReceiveMouse() const { return takesInput && IsEnabledRecursive() && IsShownRecursive(); }

/** Whether the button went down on another control. */
bool NControl::IsStrayRelease(const NSystemEvent& event) const {
    return event.IsRelease() && !IsPressed(event.Button());
}

/** Whoever hears of the event may delete the control. Then it counts as used, and nobody goes on with it. */
bool NControl::Process(const NSystemEvent& event) {
    const std::weak_ptr life = life_;
    if (event.IsPress()) TakeFocus();
    if (life.expired()) return true;
    BeforeProcessEvent(event);
    const bool isUsed = ProcessEvent(event);
    if (life.expired()) return true;
    AfterProcessEvent(event);
    return isUsed;
}

void NControl::BeforeProcessEvent(const NSystemEvent& event) {
    if (event.IsPress() || event.IsDoubleClick()) {
        if (event.type == NSystemEvent::LeftDown && showsLinkCursor) PostClick(OnPress, event);
        if (capturesMouse) CaptureMouse();
        pressedButtons_ |= 1 << event.Button();
        ShowMouseState();
    } else if (event.type == NSystemEvent::MouseEnter) {
        ShowMouseState();
    } else if (event.type == NSystemEvent::FocusGained || event.type == NSystemEvent::FocusLost) {
        if (!isMouseTransparent) Invalidate();
    }
}

void NControl::AfterProcessEvent(const NSystemEvent& event) {
    static constexpr NEvent<NOnClickParams> NControl::*clicks[] = {
        &NControl::OnClick, &NControl::OnRightClick, &NControl::OnMiddleClick};
    static constexpr NEvent<NOnClickParams> NControl::*doubleClicks[] = {
        &NControl::OnDoubleClick, &NControl::OnRightDoubleClick, &NControl::OnMiddleDoubleClick};

    if (event.IsRelease()) {
        pressedButtons_ &= ~(1 << event.Button());
        const std::weak_ptr life = life_;
        if (pressedButtons_ == 0) ReleaseMouse();  // which may leave it now
        if (life.expired()) return;
        ShowMouseState();
        if (event.Button() != 0 || !postsOwnClicks) PostClick(this->*clicks[event.Button()], event);
    } else if (event.IsDoubleClick()) {
        PostClick(this->*doubleClicks[event.Button()], event);
    } else if (event.type == NSystemEvent::MouseLeave) {
        pressedButtons_ = 0;
        ShowMouseState();
    }
}

void NControl::PostClick(NEvent<NOnClickParams>& click, const NSystemEvent& event) {
    if (!frameRectangle_.Contains(event.position - windowOrigin_)) return;
    click.Post({.source = this, .position = event.position, .inputState = event.inputState});
}

void NControl::ShowMouseState() {
    if (followsMouse && !isMouseTransparent) Invalidate();
}

/** Shortcuts, and at the top of the window those who wait for what nobody uses. */
bool NControl::FinishEvent(const NSystemEvent& event) {
    bool isUsed = PostShortcut(event, false);
    if (!parent_) isUsed = window_.FinishWindowEvent(event, isUsed);
    return isUsed || (event.IsPress() && !letsPressesThrough && window_.movesByCaptionOnly);
}

bool NControl::PostShortcut(const NSystemEvent& event, bool isPreview) {
    if (event.type != NSystemEvent::KeyDown) return false;
    return OnKeyboardShortcut.Post({.source = this,
                                    .key = static_cast<std::uint32_t>(event.key),
                                    .modifiers = event.inputState,
                                    .x = event.position.x,
                                    .y = event.position.y,
                                    .isPreview = isPreview});
}

bool NControl::PreviewEvent(const NSystemEvent& event) { return PostShortcut(event, true); }

bool NControl::ProcessEvent(const NSystemEvent& event) {
    if (event.type != NSystemEvent::KeyDown) return false;
    switch (event.key) {
        case NKey::Tab:
            MoveFocus(event.Holds(NInputState::Shift) ? -1 : 1);
            return true;
        case NKey::Left:
        case NKey::Up:
            MoveFocusBack();
            return true;
        case NKey::Right:
        case NKey::Down:
            MoveFocusAway();
            return true;
        case NKey::Escape:
            if (!window_.closesOnEscape) return false;
            if (!event.isRepeated) window_.RequestClose();  // one window, however long it is held
            return true;
        default:
            return false;
    }
}

bool NControl::OnFilesDropped(const NStringList& files) { return parent_ && parent_->OnFilesDropped(files); }

bool NControl::ForwardMouseEvent(NControl& target, NSystemEvent event) {
    event.position = event.position + window_.GetScreenOrigin() - target.window_.GetScreenOrigin();
    return target.DispatchEvent(event);
}

bool NControl::HitTest(NPoint position) const {
    return GetStyle().IsPointInside(*this, position - windowOrigin_);
}

/** The first one has the mouse, although later ones are painted above it. */
NControl* NControl::HitTestChildren(NPoint position) const {
    for (NControl* child : children_)
        if (child->isVisible_ && child->HitTest(position)) return child;
    return nullptr;
}

NControl& NControl::FindControlAt(NPoint position) {
    NControl* const child = HitTestChildren(position);
    return child ? child->FindControlAt(position) : *this;
}

bool NControl::TrackHover(NControl* child) {
    if (capturingChild_ || HasMouseCapture() || window_.IsDragged()) return true;
    const std::weak_ptr life = life_, lifeOfChild = child ? child->life_ : life_;
    SetHoveredChild(child);
    if (!life.expired() && !isHovered_) OnMouseEnter();
    return !life.expired() && !lifeOfChild.expired();
}

void NControl::SetHoveredChild(NControl* child) {
    NControl* const before = std::exchange(hoveredChild_, child);
    if (before && before != child) before->OnMouseLeave();
}

void NControl::OnMouseEnter() {
    isHovered_ = true;
    if (parent_) parent_->hoveredChild_ = this;
    if (!parent_) window_.GetSystemWindow().TrackMouseLeave();
    DispatchCurrent(NSystemEvent::MouseEnter);
}

void NControl::OnMouseLeave() {
    isHovered_ = false;
    capturingChild_ = nullptr;
    if (parent_ && parent_->hoveredChild_ == this) parent_->hoveredChild_ = nullptr;
    const std::weak_ptr life = life_;
    if (NControl* const child = std::exchange(hoveredChild_, nullptr)) child->OnMouseLeave();
    if (!life.expired()) DispatchCurrent(NSystemEvent::MouseLeave);
}

void NControl::OnCaptureReleased() {
    if (NControl* const child = std::exchange(capturingChild_, nullptr)) child->OnCaptureReleased();
    for (NControl* control = this; control; control = std::exchange(control->hoveredChild_, nullptr)) {
        control->isHovered_ = false;
    }
    DispatchCurrent(NSystemEvent::MouseLeave);
}

/** Finds out what is under the mouse, from here on. */
void NControl::UpdateHover() {
    const NPoint mouse = GetMousePosition();
    if (!HitTest(mouse)) return SetHoveredChild(nullptr);
    NControl* const child = HitTestChildren(mouse);
    if (TrackHover(child) && child) child->UpdateHover();
}

/** Tells the control alone, with where the mouse is now. */
void NControl::DispatchCurrent(NSystemEvent::Type type) {
    Process({.type = type,
             .position = GetMousePosition(),
             .inputState = NWindows::Get().GetWindowSystem().GetInputState()});
}

// The captured mouse is a chain from the window down: each control knows the child that leads on.

void NControl::CaptureMouse() {
    capturingChild_ = nullptr;
    for (NControl* control = this; control->parent_; control = control->parent_) {
        control->parent_->capturingChild_ = control;
        control->parent_->SetHoveredChild(control);
    }
    window_.GetSystemWindow().CaptureMouse();
}

void NControl::ReleaseMouse() {
    for (NControl* control = parent_; control; control = control->parent_) control->capturingChild_ = nullptr;
    NWindows::Get().GetWindowSystem().ReleaseMouse();
}

bool NControl::HasMouseCapture() const {
    return parent_ && parent_->capturingChild_ == this && !capturingChild_;
}

NPoint NControl::GetMousePosition() const {
    return NWindows::Get().GetWindowSystem().GetScreenCursorPosition() -
           window_.GetSystemWindow().GetPlace().TopLeft();
}

void NControl::HoldPointer(NPoint position) {
    if (NWindows::Get().IsTabletMode()) return;
    NWindows::Get().GetWindowSystem().HoldPointer(GetScreenOrigin() + position);
}

void NControl::UpdateCursor() {
    const NPoint mouse = GetMousePosition();
    if (!HitTest(mouse)) return;
    NControl& control = FindControlAt(mouse);
    control.ApplyCursor(mouse - control.windowOrigin_);
}

/** It is made once for each cursor. */
static const NSystemCursor& GetSystemCursor(const NCursor& cursor) {
    if (const auto* const made = cursor.attachments.Find<NSystemCursor>()) return *made;
    NBitmap image = cursor.bitmap;
    for (NColor& pixel : image.GetPixels()) pixel.alpha = pixel.alpha < cursor.alphaThreshold ? 0 : 255;
    const Picture picture = {image.GetPixels().data(), image.GetSize()};
    return cursor.attachments.Attach(std::make_unique<NSystemCursor>(picture, cursor.hotSpot));
}

void NControl::ApplyCursor(NPoint position) const {
    NWindows& windows = NWindows::Get();
    const bool isActive = window_.hasKeyboardFocus_ || window_.isEmbedded_;
    const NStdCursor own = isActive ? GetCursor(position) : NStdCursor::Arrow;
    const NStdCursor cursor = windows.GetForcedCursor().value_or(own);
    windows.GetWindowSystem().SetCursor(GetSystemCursor(GetStyle().GetCursor(cursor)));
}

NStdCursor NControl::GetCursor(NPoint position) const {
    if (showsLinkCursor) return NStdCursor::Link;
    if (!isMouseTransparent || !parent_) return NStdCursor::Arrow;
    return parent_->GetCursor(position + GetPositionInParent());
}
