#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "gui/draw/NDrawer.h"

// A request marks a rectangle of the control as dirty. When the window is painted, each control adds what its
// parent paints below it. It then paints itself over the parent's picture, into a picture of its own, and
// that part of it goes to the window.

void NControl::Invalidate() { InvalidateRectangle(visibleRectangle_); }

void NControl::InvalidateRectangle(const NRect& rectangle) {
    if (!window_.isPrepared_ || !IsShownRecursive()) return;
    const NRect visible = rectangle & visibleRectangle_;
    if (!MarkDirty(visible)) return;
    window_.GetSystemWindow().Invalidate(visible.MovedBy(windowOrigin_));
}

/** False when somebody has asked for it before. */
bool NControl::MarkDirty(const NRect& rectangle) {
    if (rectangle.IsEmpty() || (rectangle & dirtyRectangle_) == rectangle) return false;
    dirtyRectangle_ = dirtyRectangle_ | rectangle;
    if (controlType_ == NControlType::Empty && parent_) {
        parent_->MarkDirty(rectangle.MovedBy(GetPositionInParent()) & parent_->visibleRectangle_);
    }
    return true;
}

void NControl::CollectPaintRectangles(const NRect& paintedByParent) {
    paintRectangle_ = std::exchange(dirtyRectangle_, {}) | paintedByParent;
    for (NControl* child : children_) {
        if (!child->isVisible_ || child->GetSize().IsEmpty()) {
            child->dirtyRectangle_ = {};
        } else {
            const NRect place = child->GetRectangleInParent();
            child->CollectPaintRectangles((place & paintRectangle_).MovedBy(-place.TopLeft()));
        }
    }
}

void NControl::PaintTree() {
    if (!isVisible_ || GetSize().IsEmpty()) return;
    const NRect rectangle = paintRectangle_ & visibleRectangle_;
    if (!rectangle.IsEmpty() && controlType_ != NControlType::Empty) {
        NGuard([&] { Paint(rectangle); });  // one that fails leaves the others to be seen
    }
    for (NControl* child : children_) child->PaintTree();
    OnPainted.Call({.source = this});
}

void NControl::Paint(const NRect& rectangle) {
    picture_.Create(GetSize());
    NDrawer drawer(picture_, GetStyle(), GetLook());
    drawer.SetClipRect(rectangle);
    PaintGround(drawer, rectangle);
    PaintBackground(drawer);
    if (!isCollapsed_) PaintContent(drawer);

    NDrawer toWindow(window_.picture_);
    toWindow.BitBlt(rectangle.MovedBy(windowOrigin_), picture_, rectangle.TopLeft(), 255, NColorOp::Copy);
}

/** What lies under the control: the picture of the nearest parent that has one. */
void NControl::PaintGround(NDrawer& drawer, const NRect& rectangle) const {
    const NControl* ground = parent_;
    while (ground && ground->controlType_ == NControlType::Empty) ground = ground->parent_;
    if (ground) {
        const NPoint position = rectangle.TopLeft() + windowOrigin_ - ground->windowOrigin_;
        drawer.BitBlt(rectangle, ground->picture_, position, 255, NColorOp::Copy);
    } else {
        drawer.FillRectangle(rectangle, NColor::FromRGB(0, 0, 0), NColorOp::Copy);
    }
}

void NControl::PaintBackground(NDrawer& drawer) { GetStyle().PaintBackground(*this, drawer); }

void NControl::UpdateWindowNow() {
    if (window_.isPrepared_) window_.GetSystemWindow().Update();
}

void NControl::Refresh() {
    Invalidate();
    UpdateWindowNow();
}

NDrawer NControl::GetMeasuringDrawer() const {
    static NBitmap nowhere;
    return NDrawer(nowhere, GetStyle(), GetLook());
}

NDrawer::Look NControl::GetLook() const {
    return {this, GetStateFlags(), stdFont_,
            hasTextShadow ? GetStyle().GetTextShadowAlpha(*this) : std::uint8_t{0}};
}
