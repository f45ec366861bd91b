#include <cstdlib>
#include <utility>

#include "platform/Desktop.h"

// What the mouse, the keyboard and the user do.

static constexpr std::int64_t doubleClickMs = 500;

bool Desktop::FollowsLastPress(const Press& press) const {
    const Press& last = lastPress_;
    return last.window != NWindowId::None && last.button == press.button &&
           press.timeMs - last.timeMs <= doubleClickMs &&
           std::abs(press.point.x - last.point.x) <= doubleClickDistance_ &&
           std::abs(press.point.y - last.point.y) <= doubleClickDistance_;
}

void Desktop::SetFocus(NWindowId window) {
    const NWindowId loser = focus_;
    if (window == loser) return;
    focus_ = window;
    GetScreen().SetFocus(Find(window));
    Send(loser, NFocusEvent{.isGained = false, .other = window});
    const bool isStillWanted = focus_ == window;  // the loser may have taken it back
    if (isStillWanted) Send(window, NFocusEvent{.isGained = true});
}

void Desktop::SetCapture(NWindowId window) {
    const NWindowId loser = std::exchange(capture_, window);
    if (loser != window) LetGoOfPointer();
    if (loser != window) Send(loser, NCaptureLostEvent());
    PostLeave();
}

void Desktop::MouseMoved(const MouseReport& mouse) {
    hovered_ = mouse.window;
    PostLeave();
    MouseReport move = mouse;
    if (heldPointer_) move.pointer.point = heldPointer_->Follow(mouse.pointer.point);
    PostMouse(move, {.type = NMouseEvent::Move});
}

void Desktop::HoldPointer(NPoint screenStart) {
    if (capture_ == NWindowId::None) return;
    heldPointer_.emplace(screenStart, screen_->GetPointer().point, screen_->CanMovePointer());
}

/** Only between two moves that are handled: what the mouse does until the screen obeys is lost. */
void Desktop::PutPointerBack() {
    const std::optional<NPoint> place = heldPointer_ ? heldPointer_->PutBack() : std::nullopt;
    if (place) GetScreen().MovePointer(*place);
}

void Desktop::LetGoOfPointer() {
    const std::optional<NPoint> place = heldPointer_ ? heldPointer_->PutBack() : std::nullopt;
    heldPointer_.reset();
    if (place) GetScreen().MovePointer(*place);
}

void Desktop::MouseLeft(NWindowId window) {
    if (hovered_ == window) hovered_ = NWindowId::None;
    PostLeave();
}

void Desktop::TrackMouseLeave(NWindowId window) {
    leaving_ = window;
    PostLeave();
}

/** A captured mouse has not left, wherever it is. */
void Desktop::PostLeave() {
    if (leaving_ == NWindowId::None || hovered_ == leaving_ || capture_ == leaving_) return;
    events.Add(std::exchange(leaving_, NWindowId::None), NMouseLeaveEvent());
}

/** Of quick clicks at one place, the others change nothing once one has opened or closed a window. */
void Desktop::ButtonChanged(const MouseReport& mouse, int button, bool isDown) {
    MouseReport after = mouse;
    after.pointer.held ^= NInputState::Of(button);
    if (!isDown) return PostMouse(after, {.type = NMouseEvent::Release, .button = button});

    Press press = {mouse.window, button, mouse.pointer.point, mouse.timeMs};
    const bool isNextClick = FollowsLastPress(press);
    if (isNextClick && (lastPress_.hasOpenedWindow || lastPress_.window != press.window)) {
        lastPress_.timeMs = press.timeMs;
        events.Drop<NFocusEvent>(focus_);  // at each press, the window manager gives it to the window there
        return GetScreen().SetFocus(Find(focus_));
    }

    press.isDoubleClick = isNextClick && !lastPress_.isDoubleClick;
    lastPress_ = press;
    const bool isInside = mouse.window != NWindowId::None;
    FocusChanged(isInside ? mouse.window : focus_, isInside);  // closes an open menu
    PostMouse(after, {.type = press.isDoubleClick ? NMouseEvent::DoubleClick : NMouseEvent::Press,
                      .button = button});
}

/** The second press of a double-click may have come while the host was busy. It would close a menu. */
void Desktop::WindowOpened() {
    lastPress_.hasOpenedWindow = true;
    events.DropIf([](const QueuedEvent& queued) {
        const auto* const mouse = std::get_if<NMouseEvent>(&queued.event);
        const bool isSecondPress = mouse && mouse->type == NMouseEvent::DoubleClick;
        return isSecondPress || std::holds_alternative<NFocusEvent>(queued.event);
    });
}

void Desktop::WheelTurned(const MouseReport& mouse, int notches) {
    PostMouse(mouse, {.type = NMouseEvent::Wheel, .wheelDelta = 120 * notches});
}

void Desktop::PostMouse(const MouseReport& mouse, NMouseEvent event) {
    const DesktopWindow* const window = Find(capture_ != NWindowId::None ? capture_ : mouse.window);
    if (!window) return;
    const NPoint origin = window->handle == mouse.window ? mouse.origin : GetScreen().GetOrigin(*window);
    event.position = mouse.pointer.point - origin;
    event.inputState = mouse.pointer.held;
    events.Add(window->handle, event);
}

bool Desktop::IsRepeated(std::uint8_t keyCode, bool isDown) {
    constexpr std::int64_t longestPauseMs = 1000;  // after it, another program has had the release
    const KeyPress before = lastKeyPress_;
    const std::int64_t now = GetScreen().Now();
    if (isDown) {
        lastKeyPress_ = {keyCode, now};
    } else if (before.code == keyCode) {
        lastKeyPress_ = {};
    }
    return isDown && before.code == keyCode && now - before.timeMs < longestPauseMs;
}

void Desktop::KeyChanged(NWindowId window, NKeyEvent event, std::u16string_view text) {
    event.isRepeated = IsRepeated(event.hostKey.code, event.type == NKeyEvent::Down);
    if (window == NWindowId::None) return;
    events.Add(window, event);
    for (const char16_t unit : text) {
        const bool isControlCharacter = unit < u' ' || unit == 127;
        if (!isControlCharacter)
            events.Add(
                window,
                NKeyEvent{.type = NKeyEvent::Character, .character = unit, .inputState = event.inputState});
    }
}

void Desktop::HeldKeysFound(const std::function<bool(std::uint8_t keyCode)>& isHeld) {
    if (!isHeld(lastKeyPress_.code)) lastKeyPress_ = {};
}

/** When the focus goes from one window of ours to another, the first has not lost it to somebody else. */
void Desktop::FocusChanged(NWindowId window, bool hasFocus) {
    events.Drop<NFocusEvent>(focus_);
    events.Add(window, NFocusEvent{.isGained = hasFocus});
}

void Desktop::PlaceChanged(NWindowId window, const NRect& place) {
    DesktopWindow* const changed = Find(window);
    if (!changed) return;
    const NSize oldSize = changed->Size();
    changed->place = place;
    if (changed->Size() != oldSize) events.Add(window, NResizeEvent{place.Size()});
}

void Desktop::HostHidden(NWindowId editor) {
    EndWaitsOf(editor);
    for (const auto& [handle, window] : windows_) {
        const bool belongsToIt = handle != editor && FindEditor(handle) == editor;
        if (!belongsToIt || !window.isVisible) continue;
        events.Drop<NCloseEvent>(handle);  // a host may hide several windows around the editor
        events.Add(handle, NCloseEvent{.isByUser = false});
    }
}

void Desktop::FilesDropped(NWindowId window, NStringList files) {
    events.Add(window, NDropEvent{std::move(files)});
}
