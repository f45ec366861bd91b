#include "gui/controls/NControlValue.h"
#include "gui/controls/NValueMenu.h"
#include "gui/core/NStyle.h"
#include "gui/core/NWindows.h"

bool NControlValue::AsksForText(const NSystemEvent& event) const {
    return allowsTextEntry &&
           (event.Holds(NInputState::Shift) || IsOnText(event.position - GetWindowOrigin()));
}

void NControlValue::ShowValueMenu() {
    if (allowsMenu && HasSteps()) attachments.Attach(std::make_unique<NValueMenu>(*this));
}

void NControlValue::EditAsText(NValue& value) {
    if (const auto& showEntry = NWindows::Get().showValueEntry) showEntry(*this, value);
}

NValue& NControlValue::GetTarget(const NSystemEvent& event) const {
    return GetMaximum() && event.Holds(NInputState::Alt) ? *GetMaximum() : *GetValue();
}

bool NControlValue::ProcessEvent(const NSystemEvent& event) {
    if (!GetValue()) return NControlContent::ProcessEvent(event);
    switch (event.type) {
        case NSystemEvent::LeftDown:
            if (!AsksForText(event)) BeginDrag(event, GetTarget(event));
            return true;
        case NSystemEvent::MiddleDown:
            BeginDrag(event, GetTarget(event));
            return true;
        case NSystemEvent::RightDown:
            SetDefault();
            return true;
        case NSystemEvent::MouseMove:
            if (!IsDragging()) break;
            ContinueDrag(event);
            return true;
        case NSystemEvent::LeftUp:
        case NSystemEvent::RightUp:
        case NSystemEvent::MiddleUp:
            EndPress(event);
            return true;
        case NSystemEvent::MouseLeave:  // or the mouse was taken away
            EndDrag();
            break;
        case NSystemEvent::MouseWheel:
            Increment(GetTarget(event), handling_.stepsPerNotch * NWheelSteps(event));
            return true;
        case NSystemEvent::KeyDown:
            if (ProcessKey(event)) return true;
            break;
        default:
            break;
    }
    return NControlContent::ProcessEvent(event);
}

void NControlValue::BeginDrag(const NSystemEvent& event, NValue& value, DragKind kind) {
    if (IsDragging()) return;  // another button is held
    drag_ = {.value = &value,
             .kind = kind,
             .button = event.Button(),
             .last = event.position,
             .before = value.GetNormalized()};
    value.BeginTouch();
    if (kind == DragKind::ToPointer) return ContinueDrag(event);
    HoldPointer(event.position - GetWindowOrigin());
}

void NControlValue::EndDrag() {
    if (const auto drag = std::exchange(drag_, std::nullopt)) drag->value->EndTouch();
}

void NControlValue::ContinueDrag(const NSystemEvent& event) {
    if (drag_->kind == DragKind::ToPointer) {
        const int x = event.position.x - GetWindowOrigin().x;
        return SetNormalized(*drag_->value, GetStyle().GetTrackerValueAt(*this, x));
    }
    const NPoint way = event.position - std::exchange(drag_->last, event.position);
    if (way == NPoint()) return;
    const bool isFine = event.Holds(NInputState::Control) || IsPressed(2);
    const int stepsPerPixel = isFine ? 1 : handling_.stepsPerPixel;
    MoveBy(GetTarget(event), -stepsPerPixel * way.y);
}

void NControlValue::EndPress(const NSystemEvent& event) {
    if (IsDragging()) {
        if (event.Button() == drag_->button) EndDrag();
        return;
    }
    NValue* const values[] = {GetValue(), GetMaximum(), nullptr};
    NValue* const edited = values[event.Button()];
    if (edited && AsksForText(event)) EditAsText(*edited);
}

bool NControlValue::ProcessKey(const NSystemEvent& event) {
    NValue& value = GetTarget(event);
    switch (event.key) {
        case NKey::Escape:
        case NKey::Backspace:
            if (!handling_.restoresOnEscape || !IsDragging()) return false;
            SetNormalized(*drag_->value, drag_->before);
            return true;
        case NKey::Home:
            SetNormalized(value, 0);
            return true;
        case NKey::End:
            SetNormalized(value, 1);
            return true;
        case NKey::Left:
        case NKey::Down:
            Increment(value, -1);
            return true;
        case NKey::Right:
        case NKey::Up:
            Increment(value, 1);
            return true;
        default:
            return false;
    }
}

NStdCursor NControlValue::GetCursor(NPoint position) const {
    const bool isShiftHeld = NWindows::Get().GetWindowSystem().GetInputState() & NInputState::Shift;
    if (allowsTextEntry && (isShiftHeld || IsOnText(position))) return NStdCursor::Link;
    if (!IsDragging()) return handling_.cursor;
    return drag_->kind == DragKind::Relative ? NStdCursor::Hollow : NStdCursor::Arrow;
}
