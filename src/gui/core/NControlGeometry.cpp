#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"

NSize NControl::GetSize() const {
    if (!isCollapsed_) return size_;
    return {collapsedSize_.width ? collapsedSize_.width : size_.width,
            collapsedSize_.height ? collapsedSize_.height : size_.height};
}

void NControl::SetSize(NSize size) {
    if (size == size_) return;
    if (!parent_) return window_.Resize(size);

    const NRect before = GetRectangleInParent();
    size_ = size;
    ShowMoved(before);
}

void NControl::SetPosition(NPoint position) {
    if (position == position_) return;
    const NRect before = GetRectangleInParent();
    position_ = position;
    if (parent_) ShowMoved(before);
}

void NControl::ShowMoved(const NRect& before) {
    if (!window_.isPrepared_ || !isVisible_) return;
    if (!isLayoutManaged_) parent_->InvalidateRectangle(before);
    ShowInParent();
}

void NControl::ClearSize() {
    size_ = GetStyle().GetDefaultSize(*this);
    minimalSize_ = {};
}

NPoint NControl::GetPositionInParent() const {
    if (isOverlay || (isLayoutManaged_ && isScrollFixed)) return position_;
    const NPoint position = position_ + scrollOffset_;
    return isLayoutManaged_ || !parent_ ? position : position + parent_->clientRectangle_.TopLeft();
}

NRect NControl::GetRectangleInParent() const { return NRect::Of(GetPositionInParent(), GetSize()); }

NPoint NControl::GetScreenOrigin() const {
    return window_.GetSystemWindow().GetPlace().TopLeft() + windowOrigin_;
}

void NControl::UpdateWindowOrigin() {
    windowOrigin_ = parent_ ? parent_->windowOrigin_ + GetPositionInParent() : NPoint();
}

/** The layouts share the client area in turn, and the client control gets the rest. */
void NControl::UpdateClientRectangles() {
    auto [frame, client] = GetStyle().GetFrameRectangles(*this);
    AdjustFrame(frame, client);
    fullClientRectangle_ = client;
    UpdateWindowOrigin();

    for (NControl* child : children_)
        if (child->isCollapsed_) child->collapsedSize_ = GetStyle().GetCollapsedSize(*child);
    for (const auto& layout : layouts_) client = layout->Arrange(client);
    clientRectangle_ = client;
    frameRectangle_ = frame & client;
    if (clientControl_) clientControl_->PlaceInCell(client);
}

void NControl::UpdateVisibleRectangle() {
    GetStyle().UpdateControlState(*this);
    hasStyleData_ = true;
    UpdateClientRectangles();

    if (!parent_) {
        visibleRectangle_ = NRect::Of(GetSize());
        return;
    }
    NRect visible = GetRectangleInParent() & parent_->visibleRectangle_;
    if (!isOverlay) {
        visible = visible & (isLayoutManaged_ ? parent_->fullClientRectangle_ : parent_->clientRectangle_);
    }
    visibleRectangle_ = visible.MovedBy(-GetPositionInParent());
}

void NControl::UpdateVisibleRectangles() {
    if (!window_.isPrepared_) return;
    UpdateVisibleRectangle();
    for (NControl* child : children_)
        if (child->isVisible_) child->UpdateVisibleRectangles();
    hasGeometry_ = true;
}

void NControl::UpdateLayout() {
    if (!window_.isPrepared_ || !isVisible_) return;
    Invalidate();
    UpdateVisibleRectangles();
}
