#include "gui/core/NWindowProc.h"

#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "platform/Input.h"
#include "platform/NativeWindow.h"
#include "platform/Painting.h"
#include "streams/NFile.h"

LRESULT NWindowProc::Run(HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
    auto* const window = static_cast<NWindow*>(GetUserData(handle));
    return NGuard(LRESULT{0}, [&] { return NWindowProc(*window).Handle({handle, message, wParam, lParam}); });
}

LRESULT NWindowProc::Handle(const MSG& message) {
    switch (message.message) {
        case WM_PAINT:
            Paint(message.hwnd);
            return 0;
        case WM_SIZE:
            window_.TakeSystemSize({LOWORD(message.lParam), HIWORD(message.lParam)});
            return 0;
        case WM_CLOSE:
            window_.RequestClose();
            return 0;
        case WM_SETFOCUS:
            GainFocus();
            return 0;
        case WM_KILLFOCUS:
            LoseFocus(static_cast<NWindow*>(GetUserData(reinterpret_cast<HWND>(message.wParam))));
            return 0;
        case WM_TIMER:
            reinterpret_cast<NControl*>(message.wParam)->Refresh();
            return 0;
        case WM_KEYDOWN:
            return HandleKey(message, NSystemEvent::KeyDown);
        case WM_KEYUP:
            return HandleKey(message, NSystemEvent::KeyUp);
        case WM_CHAR:
            return HandleKey(message, NSystemEvent::Character);
        case WM_CAPTURECHANGED:
            LoseCapture();
            return 0;
        case WM_MOUSELEAVE:
            window_.OnMouseLeave();
            return 0;
        case WM_DROPFILES:
            return DropFiles();
        default:
            if (message.message >= WM_MOUSEMOVE && message.message <= WM_MOUSEWHEEL)
                return HandleMouse(message);
            return DefWindowProcW(message.hwnd, message.message, message.wParam, message.lParam);
    }
}

bool NWindowProc::HandleMouse(const MSG& message) {
    const auto x = static_cast<std::int16_t>(LOWORD(message.lParam));
    const auto y = static_cast<std::int16_t>(HIWORD(message.lParam));
    NSystemEvent event = {.type = NSystemEvent::MouseMove,
                          .position = {x, y},
                          .inputState = static_cast<std::uint8_t>(message.wParam)};
    if (message.message == WM_MOUSEWHEEL) {
        event.type = NSystemEvent::MouseWheel;
        event.wheelDelta = static_cast<std::int16_t>(HIWORD(message.wParam));
    } else if (message.message != WM_MOUSEMOVE) {
        const int kind = static_cast<int>(message.message - WM_LBUTTONDOWN);  // press, release, double-click
        event.type = static_cast<NSystemEvent::Type>(3 * (kind % 3) + kind / 3);
    }
    if (DispatchMouse(event)) return true;
    if (!event.IsDoubleClick()) return false;
    event.type = static_cast<NSystemEvent::Type>(event.Button());
    return DispatchMouse(event);
}

bool NWindowProc::DispatchMouse(NSystemEvent event) {
    if (!window_.isShown_) return false;  // it was hidden meanwhile
    if (window_.GetModalBlocker() || !ActivateFor(event)) {
        window_.UpdateCursor();
        return false;
    }
    const bool isClick = event.type != NSystemEvent::MouseMove;
    if (isClick && NWindows::Get().GetWindowSystem().DropsClicks()) return true;
    return window_.DispatchEvent(event);
}

/** A press activates the window. An inactive window gets nothing else, unless it lies in a host's window. */
bool NWindowProc::ActivateFor(const NSystemEvent& event) {
    if (window_.hasKeyboardFocus_ || !window_.FindControlAt(event.position).activatesWindow) return true;
    const bool activates = event.IsPress() || event.IsDoubleClick() || window_.isMenu;
    if (activates) window_.ActivateWindow();
    return activates || window_.isEmbedded_;
}

LRESULT NWindowProc::HandleKey(const MSG& message, NSystemEvent::Type type) {
    const bool isUsed =
        window_.DispatchEvent({.type = type,
                               .position = window_.GetMousePosition(),
                               .inputState = NWindows::Get().GetWindowSystem().GetInputState(),
                               .key = static_cast<int>(message.wParam),
                               .character = static_cast<char16_t>(message.wParam)});
    return isUsed ? 1 : DefWindowProcW(message.hwnd, message.message, message.wParam, message.lParam);
}

void NWindowProc::GainFocus() {
    window_.ActivateWindow();
    if (!window_.GetModalBlocker()) window_.DispatchEvent({.type = NSystemEvent::Focus, .isGained = true});
}

void NWindowProc::LoseFocus(NWindow* newWindow) {
    window_.DispatchEvent({.type = NSystemEvent::Focus, .newWindow = newWindow});
}

/** Also after the window itself has let go of the mouse: something else may be under it now. */
void NWindowProc::LoseCapture() {
    window_.drag_.reset();
    if (window_.capturingChild_) window_.OnCaptureReleased();
    window_.UpdateHover();
}

void NWindowProc::Paint(HWND handle) {
    NRect area;
    if (!GetUpdateRect(handle, &area)) return;
    ValidateRect(handle);
    window_.Paint();
    NBitmap& picture = window_.GetBackBuffer();
    ShowPicture(handle, area, {picture.GetPixels().data(), picture.GetSize()});
}

bool NWindowProc::DropFiles() {
    if (window_.GetModalBlocker()) return false;
    NStringList files;
    for (const NString& file : GetDroppedFiles()) files.Add(NFile::GetFullPath(file));
    NControl* control = &window_.FindControlAt(window_.GetMousePosition());
    while (control && !control->acceptsFiles) control = control->parent_;
    return control && control->OnFilesDropped(files);
}
