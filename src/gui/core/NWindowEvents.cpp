#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"

// What the system tells a window, and how the window hands it to its controls.

bool NWindow::HandleEvent(const NWindowEvent& event) {
    const auto handle = [this](const auto& happened) { return Handle(happened); };
    return NGuard(true, [&] { return std::visit(handle, event); });
}

static NSystemEvent::Type GetType(const NMouseEvent& event) {
    const auto ofButton = [&event](NSystemEvent::Type ofLeftButton) {
        return static_cast<NSystemEvent::Type>(ofLeftButton + event.button);
    };
    switch (event.type) {
        case NMouseEvent::Press:
            return ofButton(NSystemEvent::LeftDown);
        case NMouseEvent::Release:
            return ofButton(NSystemEvent::LeftUp);
        case NMouseEvent::DoubleClick:
            return ofButton(NSystemEvent::LeftDoubleClick);
        case NMouseEvent::Wheel:
            return NSystemEvent::MouseWheel;
        default:
            return NSystemEvent::MouseMove;
    }
}

/** A double-click that no control uses is a second press. What its first press brought there gets neither. */
bool NWindow::Handle(const NMouseEvent& event) {
    if (event.type == NMouseEvent::Press) pressedControl_ = &FindControlAt(event.position);
    if (event.type == NMouseEvent::DoubleClick && pressedControl_ != &FindControlAt(event.position))
        return true;
    NSystemEvent happened = {.type = GetType(event),
                             .position = event.position,
                             .inputState = event.inputState,
                             .wheelDelta = event.wheelDelta};
    if (DispatchMouse(happened)) return true;
    if (!happened.IsDoubleClick()) return false;
    happened.type = GetType({.type = NMouseEvent::Press, .button = event.button});
    return DispatchMouse(happened);
}

bool NWindow::DispatchMouse(const NSystemEvent& event) {
    if (!isShown_) return false;  // it was hidden meanwhile
    if (!NWindows::Get().processesMouse_ || GetModalBlocker() || !ActivateFor(event)) {
        UpdateCursor();
        return false;
    }
    const bool isClick = event.type != NSystemEvent::MouseMove;
    if (isClick && NWindows::Get().DropsClicks()) return true;
    return DispatchEvent(event);
}

/** A press activates the window. An inactive window gets nothing else, unless it lies in a host's window. */
bool NWindow::ActivateFor(const NSystemEvent& event) {
    if (hasKeyboardFocus_ || !FindControlAt(event.position).activatesWindow) return true;
    const bool activates = event.IsPress() || event.IsDoubleClick() || isMenu;
    if (activates) ActivateWindow();
    return activates || isEmbedded_;
}

bool NWindow::Handle(const NKeyEvent& event) {
    if (!NWindows::Get().processesKeys_) return true;
    if (event.type != NKeyEvent::Character && !drag_) UpdateCursor();  // Shift may have changed it
    static constexpr NSystemEvent::Type types[] = {NSystemEvent::KeyDown, NSystemEvent::KeyUp,
                                                   NSystemEvent::Character};
    return DispatchEvent({.type = types[event.type],
                          .position = GetMousePosition(),
                          .inputState = event.inputState,
                          .key = event.key,
                          .isRepeated = event.isRepeated,
                          .character = event.character});
}

/** What is open beside a host's mixer stays open while that is used. */
bool NWindow::IsBesideMixer() const {
    if (!isDialog_ || !closesOnDeactivation) return false;
    const NWindowSystem& system = NWindows::Get().GetWindowSystem();
    const std::string title = NToUTF8(system.GetTitleAt(system.GetScreenCursorPosition()));
    return title.find("mixer") != std::string::npos;  // in small letters only
}

bool NWindow::Handle(const NFocusEvent& event) {
    const bool isLostToOthers = !event.isGained && event.other == NWindowId::None;
    if (isLostToOthers && IsBesideMixer()) {
        ActivateWindow();
        return true;
    }
    const bool comesWithPress = capturingChild_ != nullptr;  // the mouse is still held
    if (event.isGained && !comesWithPress) ActivateWindow();
    if (event.isGained && GetModalBlocker()) return true;
    return DispatchEvent({.type = NSystemEvent::Focus,
                          .isGained = event.isGained,
                          .newWindow = NWindows::Get().Find(event.other)});
}

bool NWindow::Handle(const NTimerEvent& event) {
    static_cast<NControl*>(event.owner)->Refresh();
    return true;
}

bool NWindow::Handle(const NResizeEvent& event) {
    TakeSystemSize(event.size);
    return true;
}

/** They go to the innermost control there that takes files. */
bool NWindow::Handle(const NDropEvent& event) {
    if (GetModalBlocker()) return false;
    NStringList files;
    for (const NString& file : event.files) files.Add(NFile::GetFullPath(file));
    NControl* control = &FindControlAt(GetMousePosition());
    while (control && !control->acceptsFiles) control = control->parent_;
    return control && control->OnFilesDropped(files);
}

bool NWindow::Handle(const NPaintEvent&) {
    const NRect area = systemWindow_->TakeUpdateArea();
    if (area.IsEmpty()) return true;
    Paint();
    systemWindow_->ShowPicture(area, {picture_.GetPixels().data(), picture_.GetSize()});
    UpdateFileDrops();
    return true;
}

/** When the host has hidden the editor, the user has cancelled nothing but what waits for an answer. */
bool NWindow::Handle(const NCloseEvent& event) {
    const bool isWaitedFor = isDialog_ && isModal_;
    if (event.isByUser || isWaitedFor) {
        RequestClose();
    } else {
        HideWindow();
    }
    return true;
}

bool NWindow::Handle(const NMouseLeaveEvent&) {
    OnMouseLeave();
    return true;
}

/** Comes even when the window has let go of the mouse itself. Another control may be under it now. */
bool NWindow::Handle(const NCaptureLostEvent&) {
    drag_.reset();
    if (capturingChild_) OnCaptureReleased();
    UpdateHover();
    return true;
}
