#include "platform/Desktop.h"
#include "platform/XcbScreen.h"

// What users, hosts and the window manager do.

void XcbScreen::ReadEvents() {
    while (const XcbEvent event = connection_.TakeEvent()) HandleEvent(*event);
    FollowHosts();
    if (menu_ != XCB_NONE && !isGrabbed_) GrabInput();
    TakeSingleKeys();
    xcb_flush(connection_);
}

void XcbScreen::HandleEvent(const xcb_generic_event_t& event) {
    switch (KindOf(event)) {
        case XCB_MOTION_NOTIFY:
        case XCB_ENTER_NOTIFY:
            return HandleMotion(event);
        case XCB_LEAVE_NOTIFY:
            return HandleLeave(As<xcb_leave_notify_event_t>(event));
        case XCB_BUTTON_PRESS:
        case XCB_BUTTON_RELEASE:
            return HandleButton(event);
        case XCB_KEY_PRESS:
        case XCB_KEY_RELEASE:
            return HandleKey(event);
        case XCB_KEYMAP_NOTIFY:
            return HandleHeldKeys(As<xcb_keymap_notify_event_t>(event));
        case XCB_FOCUS_IN:
        case XCB_FOCUS_OUT:
            return HandleFocus(event);
        case XCB_GE_GENERIC:  // we have asked for nothing else
            return HandlePressElsewhere(event);
        case XCB_EXPOSE:
            return HandleExposure(As<xcb_expose_event_t>(event));
        case XCB_MAP_NOTIFY:
            return HandleShown(As<xcb_map_notify_event_t>(event).window);
        case XCB_UNMAP_NOTIFY:
            return HandleUnmapped(As<xcb_unmap_notify_event_t>(event).window);
        case XCB_CONFIGURE_NOTIFY:
            return HandlePlaced(As<xcb_configure_notify_event_t>(event));
        case XCB_DESTROY_NOTIFY:
            return HandleDestroyed(As<xcb_destroy_notify_event_t>(event).window);
        case XCB_PROPERTY_NOTIFY:
            HandleProperty(As<xcb_property_notify_event_t>(event));
            break;
        case XCB_CLIENT_MESSAGE:
            HandleMessage(As<xcb_client_message_event_t>(event));
            break;
    }
    if (keyboard_.HandleEvent(event)) keyGrabs_.FollowLayout();
    if (const std::optional<XcbDrops::Drop> drop = drops_.HandleEvent(event))
        Desktop::Get().FilesDropped(FindWindow(drop->window), drop->files);
}

std::uint8_t XcbScreen::GetHeld(std::uint16_t state) {
    static constexpr std::pair<int, int> flags[] = {{XCB_KEY_BUT_MASK_BUTTON_1, NInputState::LeftButton},
                                                    {XCB_KEY_BUT_MASK_BUTTON_2, NInputState::MiddleButton},
                                                    {XCB_KEY_BUT_MASK_BUTTON_3, NInputState::RightButton},
                                                    {XCB_KEY_BUT_MASK_CONTROL, NInputState::Control},
                                                    {XCB_KEY_BUT_MASK_MOD_1, NInputState::Alt},
                                                    {XCB_KEY_BUT_MASK_SHIFT, NInputState::Shift}};
    int held = 0;
    for (const auto& [mask, flag] : flags)
        if (state & mask) held |= flag;
    return static_cast<std::uint8_t>(held);
}

/**
 * All mouse events begin like this one. While a button or a menu keeps the mouse, they may be about places
 * outside of all windows.
 */
MouseReport XcbScreen::Report(const xcb_motion_notify_event_t& event) const {
    const DesktopWindow* const window = Desktop::Get().Find(FindWindow(event.event));
    const bool isInside = window && window->ClientArea().Contains({event.event_x, event.event_y});
    return {isInside ? window->handle : NWindowId::None,
            {event.root_x - event.event_x, event.root_y - event.event_y},
            {{event.root_x, event.root_y}, GetHeld(event.state)},
            event.time};
}

void XcbScreen::HandleMotion(const xcb_generic_event_t& event) {
    if (!IsBefore(event, pointerRequest_))
        Desktop::Get().MouseMoved(Report(As<xcb_motion_notify_event_t>(event)));
}

/** That a menu takes the mouse away does not mean that it leaves. */
void XcbScreen::HandleLeave(const xcb_leave_notify_event_t& event) {
    if (event.mode == XCB_NOTIFY_MODE_NORMAL) Desktop::Get().MouseLeft(FindWindow(event.event));
}

void XcbScreen::HandleButton(const xcb_generic_event_t& event) {
    static constexpr int buttons[] = {NMouseButton::Left, NMouseButton::Middle, NMouseButton::Right};
    const MouseReport mouse = Report(As<xcb_motion_notify_event_t>(event));
    const int number = As<xcb_button_press_event_t>(event).detail;
    const bool isDown = KindOf(event) == XCB_BUTTON_PRESS;
    if (lastPressElsewhereMs_) lastPressElsewhereMs_ = 0;  // the server tells of presses in our windows, too
    if (number < XCB_BUTTON_INDEX_1) return;               // no mouse has it, but programs may send it
    if (number <= XCB_BUTTON_INDEX_3) {
        if (isDown) KeepKeysAfterPress(mouse.window);
        return Desktop::Get().ButtonChanged(mouse, buttons[number - XCB_BUTTON_INDEX_1], isDown);
    }
    const bool isWheel = number <= XCB_BUTTON_INDEX_5;
    if (isWheel && isDown) Desktop::Get().WheelTurned(mouse, number == XCB_BUTTON_INDEX_4 ? 1 : -1);
}

void XcbScreen::HandleHeldKeys(const xcb_keymap_notify_event_t& held) {
    Desktop::Get().HeldKeysFound([&held](std::uint8_t keyCode) {
        constexpr int firstCode = 8;
        const int bit = keyCode - firstCode;
        return bit >= 0 && (held.keys[bit / 8] >> bit % 8 & 1) != 0;
    });
}

void XcbScreen::HandleKey(const xcb_generic_event_t& event) {
    const auto& change = As<xcb_key_press_event_t>(event);
    const bool isDown = KindOf(event) == XCB_KEY_PRESS;
    const std::u16string text = isDown ? keyboard_.FindText(change) : std::u16string();
    const int key = keyboard_.FindKey(change);
    const bool isKeptFromHost = IsSent(event) || keyGrabs_.IsOfDrag(key);
    const NWindowId editor = keyGrabs_.FindEditor(change);
    Desktop& desktop = Desktop::Get();
    desktop.KeyChanged(editor == NWindowId::None ? desktop.GetFocus() : editor,
                       {.type = isDown ? NKeyEvent::Down : NKeyEvent::Up,
                        .key = key,
                        .inputState = GetHeld(change.state),
                        .hostKey = {change.detail, isKeptFromHost, change.state}},
                       text);
}

/** An editor in a host is watched from here on: before it was seen, the host may still move it about. */
void XcbScreen::HandleExposure(const xcb_expose_event_t& event) {
    DesktopWindow* const window = Desktop::Get().Find(FindWindow(event.window));
    if (!window) return;
    window->Invalidate(NRect::Of({event.x, event.y}, {event.width, event.height}));
    if (!window->host || event.count > 0) return;
    window->isHostHidden = false;
    WatchHostOf(*window);
}

/**
 * What the user does with windows of their own. Those in a host's go by what the host says, or follow its
 * size.
 */
void XcbScreen::HandlePlaced(const xcb_configure_notify_event_t& event) {
    Desktop& desktop = Desktop::Get();
    const DesktopWindow* const window = desktop.Find(FindWindow(event.window));
    const bool isAnswer = window && desktop.GetCapture() == window->handle;  // to an older request of a drag
    if (window && !window->host && !window->isMenu && !isAnswer) {
        desktop.PlaceChanged(window->handle,
                             NRect::Of(FindOrigin(event.window), {event.width, event.height}));
    }
    if (window && window->host) {  // which may enlarge the editor without a word
        const NSize size = GetSize(event.window);
        if ((size | window->Size()) != window->Size()) desktop.PlaceChanged(window->handle, NRect::Of(size));
    }
    for (auto& [handle, native] : natives_) {
        const DesktopWindow* const guest = desktop.Find(handle);
        if (guest->followsHost && GetHost(*guest) == event.window)
            native.hostSize = {event.width, event.height};
    }
}

static constexpr std::int64_t answerMs = 300;  // in which a host has answered a new size of the editor

/** Sizes that come sooner may be the host's answers to older sizes of the editor. */
void XcbScreen::FollowHosts() {
    for (auto& [handle, native] : natives_)
        if (native.hostSize && Now() - native.resizedMs >= answerMs)
            FollowHost(*Desktop::Get().Find(handle), native);
}

/** What a host leaves free beside an editor. */
static bool IsNarrow(NSize strip) {
    constexpr int widest = 8;
    return std::min(strip.width, strip.height) >= 0 && std::max(strip.width, strip.height) <= widest;
}

/**
 * Some hosts leave a narrow strip, and add a new one when it is filled. They open their window in the size
 * that it had in the last session, with the strip: the editor makes room for it, lest both grow each time.
 */
void XcbScreen::FollowHost(const DesktopWindow& editor, Native& native) {
    const NSize hostSize = *std::exchange(native.hostSize, {}), strip = hostSize - editor.Size();
    const bool addsStrip = IsNarrow(strip) && Now() - native.followedMs < answerMs;
    if (IsNarrow(strip) && !addsStrip) return;
    if (native.followedMs == 0) native.followedMs = Now();
    Desktop::Get().PlaceChanged(editor.handle, NRect::Of(addsStrip ? editor.Size() - strip : hostSize));
    Place(editor);
    if (!addsStrip) native.resizedMs = 0;
}

/** The editors that a host has in this window of its own, or in others inside it. */
std::vector<DesktopWindow*> XcbScreen::FindEditorsIn(xcb_window_t window) const {
    std::vector<DesktopWindow*> editors;
    for (const auto& [handle, native] : natives_) {
        DesktopWindow* const editor = Desktop::Get().Find(handle);
        if (editor->host && (window == GetHost(*editor) || window == native.hostTop))
            editors.push_back(editor);
    }
    return editors;
}

/** Its editors rest until a part of them is exposed again. */
void XcbScreen::HandleUnmapped(xcb_window_t window) {
    for (DesktopWindow* const editor : FindEditorsIn(window)) editor->isHostHidden = true;
    HandleHidden(window);
}

void XcbScreen::HandleHidden(xcb_window_t window) {
    for (const DesktopWindow* const editor : FindEditorsIn(window))
        if (IsWithdrawn(window)) Desktop::Get().HostHidden(editor->handle);
}

/** The window manager tells what has become of a host's window after it has vanished. */
void XcbScreen::HandleProperty(const xcb_property_notify_event_t& change) {
    if (change.atom == connection_.Atom("WM_STATE")) HandleHidden(change.window);
    if (change.atom != connection_.Atom("_NET_CLIENT_LIST")) return;
    for (const auto& [handle, native] : natives_)
        if (native.hostTop != XCB_NONE) HandleHidden(native.hostTop);
}

/**
 * A window that is only minimized, or on another desktop, keeps its state, or at least its place in the
 * window manager's list.
 */
bool XcbScreen::IsWithdrawn(xcb_window_t window) {
    constexpr std::uint32_t withdrawn = 0;
    const XcbConnection::Property state = connection_.GetProperty(window, connection_.Atom("WM_STATE"));
    if (!state.Numbers().empty() && state.Numbers()[0] != withdrawn) return false;
    const XcbConnection::Property managed =
        connection_.GetProperty(connection_.Root(), connection_.Atom("_NET_CLIENT_LIST"));
    return !IsMapped(window) && std::ranges::find(managed.Numbers(), window) == managed.Numbers().end();
}

bool XcbScreen::IsMapped(xcb_window_t window) {
    const auto cookie = xcb_get_window_attributes(connection_, window);
    const XcbAnswer<xcb_get_window_attributes_reply_t> attributes(
        xcb_get_window_attributes_reply(connection_, cookie, nullptr));
    return attributes && attributes->map_state != XCB_MAP_STATE_UNMAPPED;
}

/** A host may destroy its window and ours with it. Ours lives on, hidden and without a host. */
void XcbScreen::HandleDestroyed(xcb_window_t id) {
    DesktopWindow* const window = Desktop::Get().Find(FindWindow(id));
    if (!window) return;
    window->host = 0;
    window->isVisible = false;
    Create(*window);
    Desktop::Get().HostHidden(window->handle);
}

/**
 * Only dialogs close when they are asked to. GTK asks an editor, too, when it destroys the host's window, and
 * by then the editor may be open again.
 */
void XcbScreen::HandleMessage(const xcb_client_message_event_t& message) {
    const DesktopWindow* const window = Desktop::Get().Find(FindWindow(message.window));
    const bool isOpenDialog = window && window->isVisible && !window->host;
    const bool isFromManager = message.type == connection_.Atom("WM_PROTOCOLS");
    if (isOpenDialog && isFromManager && message.data.data32[0] == connection_.Atom("WM_DELETE_WINDOW"))
        Desktop::Get().events.Add(window->handle, NCloseEvent());
}
