#pragma once

#include <vector>

#include "platform/NWindowEvent.h"
#include "platform/XcbConnection.h"

class XcbKeyboard;

/** Keys that an editor takes away from its host. They arrive wherever the host's window has its focus. */
class XcbKeyGrabs {
public:
    enum Keys { Help = 1, Arrows = 2, DragEnd = 4 };

    XcbKeyGrabs(XcbConnection& connection, XcbKeyboard& keyboard)
        : connection_(connection), keyboard_(keyboard) {}

    /** Takes these keys, and no others, for the editor. `top` is the outermost window around that. */
    void Take(NWindowId editor, xcb_window_t top, int keys);
    void LetGo() { Take(editor_, top_, 0); }
    /** The user has chosen another layout. */
    void FollowLayout();

    /** The editor that an event is for; none when the key was not taken. */
    NWindowId FindEditor(const xcb_key_press_event_t& event) const;
    /** Whether the key has to do with a drag, and the host would take it for something else. */
    bool IsOfDrag(int key) const;

private:
    struct Place {
        int keys;
        xcb_keycode_t code;
        std::uint16_t modifiers;
    };

    void ReadLayout();

    XcbConnection& connection_;
    XcbKeyboard& keyboard_;
    std::vector<Place> places_;  // of all keys that are ever taken
    NWindowId editor_ = NWindowId::None;
    xcb_window_t top_ = XCB_NONE;
    int keys_ = 0;
};
