#include <cstdlib>
#include <ranges>

#include "platform/Desktop.h"

struct ButtonMessages {
    int button;
    UINT down, up, doubleClick;
};
static constexpr ButtonMessages buttonMessages[] = {
    {NMouseButton::Left, WM_LBUTTONDOWN, WM_LBUTTONUP, WM_LBUTTONDBLCLK},
    {NMouseButton::Middle, WM_MBUTTONDOWN, WM_MBUTTONUP, WM_MBUTTONDBLCLK},
    {NMouseButton::Right, WM_RBUTTONDOWN, WM_RBUTTONUP, WM_RBUTTONDBLCLK},
};

static constexpr std::int64_t doubleClickMs = 500;
static constexpr int doubleClickDistance = 4;

static bool IsDoubleClick(const Desktop::Press& first, const Desktop::Press& second) {
    return first.window == second.window && first.button == second.button &&
           second.timeMs - first.timeMs <= doubleClickMs &&
           std::abs(second.point.x - first.point.x) <= doubleClickDistance &&
           std::abs(second.point.y - first.point.y) <= doubleClickDistance;
}

void Desktop::MouseMoved(const MouseReport& mouse) {
    hovered = mouse.window;
    PostLeave();
    MouseReport move = mouse;
    if (heldPointer) move.pointer.point = heldPointer->Follow(mouse.pointer.point);
    PostMouse(WM_MOUSEMOVE, move, mouse.pointer.held);
}

/** Only between two moves that are handled: what the mouse does until the screen obeys is lost. */
void Desktop::PutPointerBack() {
    const std::optional<NPoint> place = heldPointer ? heldPointer->PutBack() : std::nullopt;
    if (place) GetScreen().MovePointer(*place);
}

void Desktop::LetGoOfPointer() {
    const std::optional<NPoint> place = heldPointer ? heldPointer->PutBack(true) : std::nullopt;
    heldPointer.reset();
    if (place) GetScreen().MovePointer(*place);
}

void Desktop::MouseLeft(HWND window) {
    if (hovered == window) hovered = nullptr;
    PostLeave();
}

/** A captured mouse has not left, wherever it is. */
void Desktop::PostLeave() {
    if (!leaving || hovered == leaving || capture == leaving) return;
    messages.Add({leaving, WM_MOUSELEAVE, 0, 0});
    leaving = nullptr;
}

void Desktop::ButtonChanged(const MouseReport& mouse, int button, bool isDown) {
    const ButtonMessages& kinds = *std::ranges::find(buttonMessages, button, &ButtonMessages::button);
    const int held = mouse.pointer.held ^ NInputState::Of(button);
    if (!isDown) return PostMouse(kinds.up, mouse, static_cast<WPARAM>(held));

    FocusChanged(mouse.window ? mouse.window : focus, mouse.window != nullptr);  // closes an open menu
    const Press press = {mouse.window, button, mouse.pointer.point, mouse.timeMs};
    const bool isDoubleClick = IsDoubleClick(lastPress, press);
    lastPress = isDoubleClick ? Press() : press;
    PostMouse(isDoubleClick ? kinds.doubleClick : kinds.down, mouse, static_cast<WPARAM>(held));
}

void Desktop::WheelTurned(const MouseReport& mouse, int notches) {
    const auto distance = static_cast<std::uint16_t>(120 * notches);
    PostMouse(WM_MOUSEWHEEL, mouse, mouse.pointer.held | WPARAM{distance} << 16);
}

void Desktop::PostMouse(UINT message, const MouseReport& mouse, WPARAM wParam) {
    const DesktopWindow* const window = Find(capture ? capture : mouse.window);
    if (!window) return;
    const NPoint origin = window->handle == mouse.window ? mouse.origin : GetScreen().GetOrigin(*window);
    const auto x = static_cast<std::uint16_t>(mouse.pointer.point.x - origin.x);
    const auto y = static_cast<std::uint16_t>(mouse.pointer.point.y - origin.y);
    messages.Add({window->handle, message, wParam, static_cast<LPARAM>(std::uint32_t{y} << 16 | x)});
}

void Desktop::KeyChanged(HWND window, int key, const KeyDetails& details, bool isDown,
                         std::u16string_view text) {
    if (!window) return;
    messages.Add({window, isDown ? WM_KEYDOWN : WM_KEYUP, static_cast<WPARAM>(key), details.Pack()});
    for (const char16_t unit : text) {
        const bool isControlCharacter = unit < u' ' || unit == 127;
        if (!isControlCharacter) messages.Add({window, WM_CHAR, unit, 0});
    }
}

/** When the focus goes from one window of ours to another, the first has not lost it to somebody else. */
void Desktop::FocusChanged(HWND window, bool hasFocus) {
    messages.Drop(focus, WM_ACTIVATE);
    if (window) messages.Add({window, WM_ACTIVATE, hasFocus, 0});
}

void Desktop::PlaceChanged(HWND window, const NRect& place) {
    DesktopWindow* const changed = Find(window);
    if (!changed) return;
    const NSize oldSize = changed->Size();
    changed->place = place;
    if (changed->Size() != oldSize) messages.Add({window, WM_SIZE, 0, 0});
}

void Desktop::HostHidden(HWND editor) {
    EndWaitsOf(editor);
    for (const auto& [handle, window] : windows) {
        const bool belongsToIt = handle != editor && FindEditor(handle) == editor;
        if (!belongsToIt || !window.isVisible) continue;
        messages.Drop(handle, WM_CLOSE);  // a host may hide several windows around the editor
        messages.Add({handle, WM_CLOSE, 0, 0});
    }
}

void Desktop::FilesDropped(HWND window, NStringList files) {
    droppedFiles = std::move(files);
    messages.Add({window, WM_DROPFILES, 0, 0});
}
