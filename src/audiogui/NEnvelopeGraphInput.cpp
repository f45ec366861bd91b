/*
 * Turns presses, drags, wheel steps and keys into changes of the envelope. A press takes a copy of
 * the envelope into dragged_ and picks a tool, and each further move hands that copy to the drag
 * and writes the result back, provided that nobody else has changed the envelope meanwhile. The
 * wheel, Delete and double clicks on handles go through Targets and Edit instead, which make the
 * same check. Selecting is kept apart from other changes, since it doesn't notify anybody.
 */
#include <numeric>

#include "audiogui/NEnvelopeGraph.h"
#include "gui/core/NWindows.h"

using ControlPoint = NEnvelope::ControlPoint;
using Search = NEnvelopeLayout::Search;
using Target = NEnvelopeLayout::Target;

// Dragging

bool NEnvelopeGraph::BeginDrag(const NSystemEvent& event) {
    // In the order in which Button() numbers them.
    enum { Left, Right, Middle };
    const bool hasControl = event.Holds(NInputState::Control);
    // A right press without Ctrl isn't taken, because its release brings up the menu in
    // ProcessRightClick. With Ctrl it erases.
    const bool isForMenu = event.Button() == Right && !hasControl;
    if (isForMenu || !GetEditor().GetClientRectangle().Contains(event.position)) return false;

    Layout layout = GetLayout();
    // Has to come before the branches: the drag starts from dragged_, and a double click adds its
    // point to it.
    dragged_ = layout.envelope;
    if (event.Button() == Right) {
        BeginDrag(Tool::Erase, -1, event);
    } else if (event.Button() == Middle || hasControl || dragged_.isInDrawingMode) {
        BeginDrag(Tool::Draw, -1, event);
    } else if (event.IsDoubleClick()) {
        // Comes after the drawing branch, so a double click in drawing mode or with Ctrl draws
        // like any other press.
        ProcessDoubleClick(layout, event);
    } else {
        const auto [part, index] = layout.Find(event.position, Search::Movable);
        BeginDrag(NEnvelopeDrag::GetTool(part), index, event);
    }
    return true;
}

/** Without a point to hold, it has an effect at once. */
void NEnvelopeGraph::BeginDrag(Tool tool, int index, const NSystemEvent& event) {
    drag_.emplace(GetEditor(), dragged_, NEnvelopeDrag::Limits{fewestPoints, mostPoints}, tool, index, event);
    if (index < 0) Drag(event);
}

/** It ends when a preset, the host or a key has changed the envelope. */
void NEnvelopeGraph::Drag(const NSystemEvent& event) {
    if (!drag_) return;
    const bool isSelecting = drag_->GetTool() == Tool::Select;
    // Both write the result to dragged_ when they succeed, so the next move builds on it. They
    // return false when the current envelope is no longer the one in dragged_.
    const auto replace = isSelecting ? &NEnvelopeGraph::ReplaceSelection : &NEnvelopeGraph::Replace;
    const bool isKept = (this->*replace)(dragged_, drag_->Move(dragged_, event));
    if (!isKept) drag_.reset();
}

std::optional<NStdCursor> NEnvelopeGraph::GetCursor(NPoint position) const {
    if (drag_) return NEnvelopeDrag::GetCursor(drag_->GetTool());
    const int held = NWindows::Get().GetWindowSystem().GetInputState();
    // With Alt the mouse is left to the editor, and the graph asks for no cursor of its own.
    if (held & NInputState::Alt) return {};
    Layout layout = GetLayout();
    if (held & NInputState::Control || layout.envelope.isInDrawingMode) return NStdCursor::Pen;
    return NEnvelopeDrag::GetCursor(NEnvelopeDrag::GetTool(layout.Find(position, Search::Movable).part));
}

// Clicks

/** Removes a point, straightens a line or closes a controller. Elsewhere a new point follows the mouse. */
void NEnvelopeGraph::ProcessDoubleClick(Layout& layout, const NSystemEvent& event) {
    const auto [part, index] = layout.Find(event.position, Search::All);
    Targets target = {layout.envelope, {index}};
    if (part == Target::None || part == Target::Line) {
        // AddPoint also updates dragged_, so the drag that follows starts from an envelope that
        // has the new point in it. When there are as many points as may be, it returns -1 and no
        // drag begins.
        const int added = AddPoint(dragged_, event.position);
        if (added >= 0) BeginDrag(Tool::Move, added, event);
    } else if (part == Target::Point) {
        Edit(target, [this](NEnvelope& envelope, auto indices) { envelope.Remove(indices, fewestPoints); });
    } else if (!layout.envelope.points[index].Has(ControlPoint::IsLocked)) {
        EditPoints(target, [part](ControlPoint& point) {
            if (part == Target::Circle) {
                // Zero puts the circle halfway between both points, as FindCircle takes (1 +
                // curvature) / 2 of the way.
                point.curvature = point.curvatureX = 0;
            } else {
                point.smoothX1 = point.smoothX2 = 0;
            }
        });
    }
}

/** Asks for the menu of what is under the mouse. */
bool NEnvelopeGraph::ProcessRightClick(const NSystemEvent& event) {
    // A release with Ctrl belongs to erasing, so it must not open a menu on top of that.
    if (event.Holds(NInputState::Shift | NInputState::Control)) return false;
    Layout layout = GetLayout();
    const NEnvelope& envelope = layout.envelope;
    // In drawing mode no handles are shown, so the menu is for the selection or the entire
    // envelope, wherever the mouse is.
    const Target target = envelope.isInDrawingMode ? Target() : layout.Find(event.position, Search::All);
    const bool isPoint = target.part == Target::Point;
    const bool isSelected = isPoint && envelope.points[target.index].Has(ControlPoint::IsSelected);

    std::vector<int> indices = {target.index};
    // A line is known by the index of its left point. FindLine only returns lines that have a
    // right point too, so the next index exists.
    if (target.part == Target::Line) indices.push_back(target.index + 1);
    // A selected point stands for the entire selection, while an unselected one is taken alone. On
    // empty ground the index in the list means nothing and is replaced here.
    if (target.part == Target::None || isSelected) indices = envelope.GetSelected();
    // Nothing is selected and nothing was hit, so the menu is for all points: with four of them
    // the list becomes 0, 1, 2, 3.
    if (indices.empty()) {
        indices.resize(envelope.points.size());
        std::iota(indices.begin(), indices.end(), 0);
    }
    onMenuRequest_.Post({.source = this, .item = {{envelope, std::move(indices)}, event.position, !isPoint}});
    return true;
}

void NEnvelopeGraph::ShowMenu(const NOnItemParams<MenuRequest>& request) {
    const auto show = showMenu;  // the graph may go meanwhile
    if (show) show(request.item);
}

bool NEnvelopeGraph::ProcessEvent(const NSystemEvent& event) {
    switch (event.type) {
        case NSystemEvent::RightUp:
            return ProcessRightClick(event);
        case NSystemEvent::MouseWheel:
            return ProcessWheel(event);
        case NSystemEvent::KeyDown:
            return ProcessKey(event);
        default:
            return false;
    }
}

bool NEnvelopeGraph::ProcessWheel(const NSystemEvent& event) {
    constexpr double shareOfNotch = 0.05;
    const Layout layout = GetLayout();
    const NEnvelope& envelope = layout.envelope;
    const Target target = layout.FindController(event.position, Search::Movable);
    const bool isForView = event.Holds(NInputState::Alt) || envelope.isInDrawingMode;
    // The event is left to others when it is meant for the view or no controller is under the
    // mouse.
    if (isForView || !target.part) return false;

    Targets targets = {envelope, {target.index}};
    if (envelope.points[target.index].Has(ControlPoint::IsSelected)) targets.indices = envelope.GetSelected();
    // Each side is clamped by itself, so a difference between them can shrink at the limits. One
    // step up turns 0.97 and 0.5 into 1.0 and 0.55.
    EditPoints(targets, [change = NWheelSteps(event) * shareOfNotch](ControlPoint& point) {
        // The point under the mouse can't be locked, as the search skips those, but others in the
        // selection can.
        if (point.Has(ControlPoint::IsLocked)) return;
        point.smoothX2 = std::clamp(point.GetSmoothX2() + change, 0.0, 1.0);
        point.smoothX1 = std::clamp(point.smoothX1 + change, 0.0, 1.0);
    });
    return true;
}

bool NEnvelopeGraph::ProcessKey(const NSystemEvent& event) {
    Targets selected = {GetEnvelope(), {}};
    selected.indices = selected.envelope.GetSelected();
    if (event.key == NKey::Delete && !selected.indices.empty()) {
        // Remove is given fewestPoints, so that the limit of the graph counts here as it does for
        // a double click. The key counts as used even if the edit is refused.
        Edit(selected, [this](NEnvelope& envelope, auto indices) { envelope.Remove(indices, fewestPoints); });
        return true;
    }
    if (event.key != 'A' || !event.Holds(NInputState::Control)) return false;
    NEnvelope changed = selected.envelope;
    for (ControlPoint& point : changed.points) point.Set(ControlPoint::IsSelected, true);
    // Selecting changes no sound, so this repaints the editor without a notification.
    ReplaceSelection(selected.envelope, std::move(changed));
    return true;
}

std::span<const NString> NEnvelopeGraph::GetHelpItems() const {
    // The array is static because the caller gets a span that refers to it.
    static constexpr NString items[] = {
        "<control>Left mouse button</control> selects points. Drag a <i>point</i> to move it (or the entire "
        "selection), a <i>curvature circle</i> to set the tension, a <i>line</i> to move the points at both "
        "of its ends, or a <i>smoothing controller</i> to change its size. Hold <control>Shift</control> to "
        "drag more accurately. Hold <control>Ctrl</control> to create a new point and remove any points "
        "above or below.",
        "<control>Double-click with the left mouse button</control> creates a new point. On a <i>point</i>, "
        "it removes the point instead. On a <i>curvature circle</i>, it sets the tension to zero, and on a "
        "<i>smoothing controller</i> its size.",
        "<control>Right mouse button</control> shows a menu for the object under the cursor or for the "
        "entire selection. Hold <control>Ctrl</control> to remove any points above or below.",
        "<control>Dragging with the middle mouse button</control> creates a new point and removes any points "
        "above or below, as the left mouse button does while you hold Ctrl.",
        "<control>Mouse wheel</control> over a point changes its smoothing controller. If the point is "
        "selected, the entire selection is changed.",
        "<control>Ctrl+A</control> selects all points. <control>Delete</control> deletes all selected "
        "points."};
    return items;
}
