#include <xcb/xinput.h>

#include "platform/Desktop.h"
#include "platform/XcbScreen.h"

// Who gets the keys, and the mouse while a menu is open.

static constexpr std::int64_t managerMs = 300;  // in which a window manager has answered a press

void XcbScreen::SetFocus(const DesktopWindow* window) {
    OpenMenu(window && window->isMenu ? GetId(window->handle) : XCB_NONE);
    if (window && window->isMenu) return;
    clipboard_.FetchTexts(window && window->TakesKeys());
    if (!window) return;
    SelectEvents(*window);
    if (window->TakesKeys()) {
        isFocusNewer_ = true;
        GiveKeysTo(GetId(window->handle));
    } else if (HasKeys()) {
        GiveKeysTo(FindTop(GetId(window->handle)));
    }
}

/** Before the window goes. Otherwise some window managers give them to the host's main window. */
void XcbScreen::PassKeysToOwner(const DesktopWindow& window) {
    const DesktopWindow* const owner = Desktop::Get().Find(window.owner);
    if (!owner || window.isMenu || Desktop::Get().GetFocus() != window.handle || !HasKeys()) return;
    const xcb_window_t id = GetId(owner->handle);
    GiveKeysTo(owner->TakesKeys() ? id : FindTop(id));
}

xcb_window_t XcbScreen::GetFocus() {
    const auto cookie = xcb_get_input_focus(connection_);
    const XcbAnswer<xcb_get_input_focus_reply_t> focus(
        xcb_get_input_focus_reply(connection_, cookie, nullptr));
    return focus ? focus->focus : XCB_NONE;
}

bool XcbScreen::HasKeys() { return FindWindow(GetFocus()) != NWindowId::None; }

void XcbScreen::GiveKeysTo(xcb_window_t id) {
    focusRequest_ = xcb_set_input_focus(connection_, XCB_INPUT_FOCUS_PARENT, id, XCB_CURRENT_TIME).sequence;
}

/** In windows of whatever program, by mouse and by touch: so we know whether the user has turned to one. */
void XcbScreen::WatchPressesElsewhere() {
    if (!connection_.FindExtension(xcb_input_id)) return;
    const XcbAnswer<xcb_input_xi_query_version_reply_t> version(xcb_input_xi_query_version_reply(
        connection_, xcb_input_xi_query_version(connection_, 2, 2), nullptr));
    if (!version || version->minor_version < 2) return;
    const struct {
        xcb_input_event_mask_t head = {XCB_INPUT_DEVICE_ALL_MASTER, 1};
        std::uint32_t events =
            XCB_INPUT_XI_EVENT_MASK_RAW_BUTTON_PRESS | XCB_INPUT_XI_EVENT_MASK_RAW_TOUCH_BEGIN;
    } mask;
    xcb_input_xi_select_events(connection_, connection_.Root(), 1, &mask.head);
    lastPressElsewhereMs_ = 0;
}

/** What grabs and the pointer do to the focus does not count, nor what was before the newest request. */
void XcbScreen::HandleFocus(const xcb_generic_event_t& event) {
    const auto& change = As<xcb_focus_in_event_t>(event);
    if (menu_ != XCB_NONE && change.mode == XCB_NOTIFY_MODE_WHILE_GRABBED) return LeaveMenuWithFocus();
    const bool isOfGrab = change.mode == XCB_NOTIFY_MODE_GRAB || change.mode == XCB_NOTIFY_MODE_UNGRAB;
    const bool isOfPointer = change.detail >= XCB_NOTIFY_DETAIL_POINTER;
    if (isOfGrab || isOfPointer || IsBefore(event, focusRequest_)) return;

    const DesktopWindow* const window = Desktop::Get().Find(FindWindow(change.event));
    if (!window || !window->TakesKeys()) return;
    const DesktopWindow* const focused = Desktop::Get().Find(Desktop::Get().GetFocus());
    const bool hasFocus = KindOf(event) == XCB_FOCUS_IN;
    const bool isOfPress = (window->host || isFocusNewer_) && Now() - lastPressMs_ < managerMs;
    if (!hasFocus && window == focused && isOfPress) return GiveKeysTo(change.event);
    const bool isOfPressElsewhere = !lastPressElsewhereMs_ || Now() - *lastPressElsewhereMs_ < managerMs;
    const bool isBack = hasFocus && window == focused;
    isFocusKept_ = focused && focused->keepsFocus && !isOfPressElsewhere && !isBack;
    if (!isFocusKept_) Desktop::Get().FocusChanged(window->handle, hasFocus);
}

/** The focus may go before it, as it does on Wayland and where it follows the mouse, or after it. */
void XcbScreen::HandlePressElsewhere(const xcb_generic_event_t& event) {
    const auto& press = As<xcb_input_raw_button_press_event_t>(event);
    const bool isWheel = press.event_type == XCB_INPUT_RAW_BUTTON_PRESS && press.detail > XCB_BUTTON_INDEX_3;
    if (isWheel) return;
    lastPressElsewhereMs_ = Now();
    const DesktopWindow* const focused = Desktop::Get().Find(Desktop::Get().GetFocus());
    if (!isFocusKept_ || !focused || focused->place.Contains(GetPointer().point)) return;
    isFocusKept_ = false;
    Desktop::Get().FocusChanged(focused->handle, false);
}

/**
 * A press in the window of a Wayland program gives it the focus, and an open menu hears of nothing else. The
 * press that has opened the menu may only now give the focus to the host or to one of our dialogs.
 */
void XcbScreen::LeaveMenuWithFocus() {
    const NWindowId menu = Desktop::Get().GetFocus();
    const auto editor = natives_.find(Desktop::Get().FindEditor(menu));
    const bool isOfHost = editor != natives_.end() && editor->second.hostTop == FindTop(GetFocus());
    if (!isOfHost && !HasKeys()) Desktop::Get().FocusChanged(menu, false);
}

/**
 * At each press, the window manager gives the keys to the host's window. A text that is edited takes them
 * back, be it before or after that, and so does a window that the press has opened. Without a window manager,
 * nobody else gives them to a dialog.
 */
void XcbScreen::KeepKeysAfterPress(NWindowId pressed) {
    lastPressMs_ = Now();
    isFocusNewer_ = isFocusKept_ = false;
    const DesktopWindow* const window = Desktop::Get().Find(pressed);
    if (window && window->TakesKeys() && !window->isMenu && Desktop::Get().GetFocus() == pressed)
        GiveKeysTo(GetId(pressed));
}

/** Takes the keys from the host that mean something to the editor under the pointer. */
void XcbScreen::TakeSingleKeys() {
    Desktop& desktop = Desktop::Get();
    const DesktopWindow* const window = desktop.Find(desktop.MouseTarget());
    if (!window || window->TakesKeys() || !window->IsOnScreen()) return keyGrabs_.LetGo();
    int keys = XcbKeyGrabs::Help;
    if (window->wantsArrows) keys |= XcbKeyGrabs::Arrows;
    if (desktop.GetCapture() != NWindowId::None) keys |= XcbKeyGrabs::DragEnd;
    keyGrabs_.Take(window->handle, natives_.at(window->handle).hostTop, keys);
}

/** A window can get the keys only once it is seen. */
void XcbScreen::HandleShown(xcb_window_t id) {
    const DesktopWindow* const window = Desktop::Get().Find(FindWindow(id));
    if (window && window->handle == Desktop::Get().GetFocus()) SetFocus(window);
}

void XcbScreen::OpenMenu(xcb_window_t menu) {
    if (menu == menu_) return;
    if (menu_ != XCB_NONE) {  // it may have got only one of the two
        xcb_ungrab_pointer(connection_, XCB_CURRENT_TIME);
        xcb_ungrab_keyboard(connection_, XCB_CURRENT_TIME);
    }
    isGrabbed_ = false;
    menu_ = menu;
    if (menu_ != XCB_NONE) GrabInput();
}

/** Other windows of ours still get their own mouse events. Fails while another program has a menu open. */
void XcbScreen::GrabInput() {
    constexpr std::uint16_t events =
        XCB_EVENT_MASK_BUTTON_PRESS | XCB_EVENT_MASK_BUTTON_RELEASE | XCB_EVENT_MASK_POINTER_MOTION;
    const auto pointerCookie = xcb_grab_pointer(connection_, true, menu_, events, XCB_GRAB_MODE_ASYNC,
                                                XCB_GRAB_MODE_ASYNC, XCB_NONE, XCB_NONE, XCB_CURRENT_TIME);
    const auto keyboardCookie = xcb_grab_keyboard(connection_, true, menu_, XCB_CURRENT_TIME,
                                                  XCB_GRAB_MODE_ASYNC, XCB_GRAB_MODE_ASYNC);
    const XcbAnswer<xcb_grab_pointer_reply_t> pointer(
        xcb_grab_pointer_reply(connection_, pointerCookie, nullptr));
    const XcbAnswer<xcb_grab_keyboard_reply_t> keyboard(
        xcb_grab_keyboard_reply(connection_, keyboardCookie, nullptr));
    isGrabbed_ = pointer && pointer->status == XCB_GRAB_STATUS_SUCCESS;
}

void XcbScreen::HandKeyToHost(const DesktopWindow& window, const NHostKey& key, bool isDown) {
    xcb_key_press_event_t event = {};
    event.response_type = isDown ? XCB_KEY_PRESS : XCB_KEY_RELEASE;
    event.detail = key.code;
    event.state = key.modifiers;
    event.time = XCB_CURRENT_TIME;
    event.root = connection_.Root();
    event.event = FindTop(GetHost(window));
    event.same_screen = true;
    xcb_send_event(connection_, false, event.event, XCB_EVENT_MASK_NO_EVENT,
                   reinterpret_cast<const char*>(&event));
}
