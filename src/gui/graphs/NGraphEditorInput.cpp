#include "gui/controls/NZoomer.h"
#include "gui/core/NWindows.h"
#include "gui/graphs/NGraphEditor.h"

bool NGraphEditor::ProcessEvent(const NSystemEvent& event) {
    NSystemEvent local = event;
    local.position = event.position - GetWindowOrigin();
    if (showsValues && event.type == NSystemEvent::MouseMove) Invalidate();
    if (event.type == NSystemEvent::MouseLeave) {
        EndDrag();
        for (NGraph* graph : graphs_) graph->ProcessEvent(local);
        return NControl::ProcessEvent(event);
    }
    if (draggedGraph_ && ProcessGraphDrag(local)) return true;
    if (CanZoom() && ProcessZoomEvent(local)) return true;

    for (NGraph* graph : graphs_) {
        if (!graph->isEnabled || !graph->isVisible) continue;
        if (graph->ProcessEvent(local) || BeginDrag(*graph, local)) return true;
    }
    return ProcessUnusedEvent(local) || NControl::ProcessEvent(event);
}

bool NGraphEditor::BeginDrag(NGraph& graph, const NSystemEvent& event) {
    if (!event.IsPress() && !event.IsDoubleClick()) return false;
    if (draggedGraph_ || !graph.BeginDrag(event)) return false;
    draggedGraph_ = &graph;
    dragButton_ = event.Button();
    Invalidate();
    return true;
}

/** Other buttons do nothing meanwhile. */
bool NGraphEditor::ProcessGraphDrag(const NSystemEvent& event) {
    if (event.type == NSystemEvent::MouseMove) {
        draggedGraph_->Drag(event);
        Invalidate();
        return true;
    }
    if (event.IsRelease() && event.Button() == dragButton_) EndDrag();
    return event.IsPress() || event.IsDoubleClick() || event.IsRelease();
}

void NGraphEditor::EndDrag() {
    if (!draggedGraph_ && drag_ == Drag::None) return;
    drag_ = Drag::None;
    if (NGraph* const graph = std::exchange(draggedGraph_, nullptr)) graph->EndDrag();
    Invalidate();
}

/** What users do to the view with Alt held. */
bool NGraphEditor::ProcessZoomEvent(const NSystemEvent& event) {
    const bool isForView = event.Holds(NInputState::Alt) && GetArea().Contains(event.position);
    const NPointF place = GetMapping({}).ToValue(event.position);
    switch (event.type) {
        case NSystemEvent::LeftDown:
            if (!isForView) return false;
            drag_ = event.Holds(NInputState::Control) ? Drag::Scroll : Drag::ZoomRectangle;
            dragStart_ = dragEnd_ = place;
            return true;
        case NSystemEvent::LeftDoubleClick:
        case NSystemEvent::RightDoubleClick:
            if (isForView) ZoomAt(event.position, event.type == NSystemEvent::RightDoubleClick);
            return isForView;
        case NSystemEvent::MouseMove:
            if (drag_ == Drag::None) return false;
            if (drag_ == Drag::Scroll) DragView(place);
            dragEnd_ = place;
            Invalidate();
            return true;
        case NSystemEvent::LeftUp:
            if (drag_ == Drag::None) return false;
            if (drag_ == Drag::ZoomRectangle) ZoomToRectangle();
            EndDrag();
            return true;
        default:
            return false;
    }
}

void NGraphEditor::ZoomToRectangle() {
    const auto [left, right] = std::minmax(dragStart_.x, dragEnd_.x);
    const auto [bottom, top] = std::minmax(dragStart_.y, dragEnd_.y);
    if (left == right || bottom == top) return;
    zoomerX_.SetVisible({left, right - left});
    zoomerY_.SetVisible({1 - top, top - bottom});
}

/** Moves what lies under the pointer along with it. */
void NGraphEditor::DragView(NPointF place) {
    const auto& [startX, sizeX] = zoomerX_.GetVisible();
    const auto& [startY, sizeY] = zoomerY_.GetVisible();
    zoomerX_.SetVisible({startX + dragStart_.x - place.x, sizeX});
    zoomerY_.SetVisible({startY + place.y - dragStart_.y, sizeY});
}

void NGraphEditor::ZoomAt(NPoint position, bool zoomsIn) {
    const auto zoom = [zoomsIn](NZoomer& zoomer, double place) {
        if (!zoomer.IsVisible()) return;
        if (zoomsIn) {
            zoomer.ZoomInAt(place);
        } else {
            zoomer.ZoomOutAt(place);
        }
    };
    const auto [x, y] = GetMapping({}).ToValue(position);
    zoom(zoomerX_, x);
    zoom(zoomerY_, 1 - y);
    Invalidate();
}

bool NGraphEditor::ProcessUnusedEvent(const NSystemEvent& event) {
    if (event.type == NSystemEvent::MouseWheel) {
        ZoomAt(event.position, event.wheelDelta >= 0);
        return true;
    }
    if (event.type == NSystemEvent::Character) return ZoomByDigit(event.character);
    if (event.type != NSystemEvent::KeyDown) return false;

    struct Arrow {
        int key;
        NZoomer& zoomer;
        void (NZoomer::*scroll)();
    };
    const Arrow arrows[] = {{NKey::Left, zoomerX_, &NZoomer::ScrollBack},
                            {NKey::Right, zoomerX_, &NZoomer::ScrollForward},
                            {NKey::Up, zoomerY_, &NZoomer::ScrollBack},
                            {NKey::Down, zoomerY_, &NZoomer::ScrollForward}};
    for (const auto& [key, zoomer, scroll] : arrows) {
        if (event.key != key) continue;
        (zoomer.*scroll)();
        Invalidate();
        return true;
    }
    return false;
}

/** 1 shows all, each further digit a smaller part, and 0 the smallest. */
bool NGraphEditor::ZoomByDigit(char16_t digit) {
    const bool canZoom = zoomerX_.IsVisible() || zoomerY_.IsVisible();
    if (!canZoom || digit < '0' || digit > '9') return false;
    const double share = std::pow(0.75, digit == '0' ? 9 : digit - '1');
    for (NZoomer* zoomer : {&zoomerX_, &zoomerY_})
        if (zoomer->IsVisible()) zoomer->SetZoom(share);
    Invalidate();
    return true;
}

NStdCursor NGraphEditor::GetCursor(NPoint position) const {
    if (drag_ == Drag::Scroll) return NStdCursor::Move;
    if (drag_ == Drag::ZoomRectangle) return NStdCursor::Cross;
    for (const NGraph* graph : graphs_)
        if (graph->isEnabled && graph->isVisible)
            if (const auto cursor = graph->GetCursor(position)) return *cursor;

    const int held = NWindows::Get().GetWindowSystem().GetInputState();
    if (!CanZoom() || !(held & NInputState::Alt)) return NControl::GetCursor(position);
    return held & NInputState::Control ? NStdCursor::Move : NStdCursor::Cross;
}
