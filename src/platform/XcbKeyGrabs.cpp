#include "platform/XcbKeyGrabs.h"

#include <algorithm>

#include "platform/NKey.h"
#include "platform/XcbKeyboard.h"

struct Taken {
    int key;
    int keys;
};
static constexpr Taken takenKeys[] = {
    {NKey::F1, XcbKeyGrabs::Help},           {NKey::Left, XcbKeyGrabs::Arrows},
    {NKey::Right, XcbKeyGrabs::Arrows},      {NKey::Up, XcbKeyGrabs::Arrows},
    {NKey::Down, XcbKeyGrabs::Arrows},       {NKey::Home, XcbKeyGrabs::Arrows},
    {NKey::End, XcbKeyGrabs::Arrows},        {NKey::Escape, XcbKeyGrabs::DragEnd},
    {NKey::Backspace, XcbKeyGrabs::DragEnd},
};

static int FindKeys(int key) {
    const auto found = std::ranges::find(takenKeys, key, &Taken::key);
    return found == std::end(takenKeys) ? 0 : found->keys;
}

void XcbKeyGrabs::Take(NWindowId editor, xcb_window_t top, int keys) {
    if (editor == editor_ && top == top_ && keys == keys_) return;
    if (keys_ != 0) xcb_ungrab_key(connection_, XCB_GRAB_ANY, top_, XCB_MOD_MASK_ANY);
    editor_ = editor;
    top_ = top;
    keys_ = keys;
    if (keys != 0 && places_.empty()) ReadLayout();
    for (const Place& place : places_)
        if (place.keys & keys)
            xcb_grab_key(connection_, false, top, place.modifiers, place.code, XCB_GRAB_MODE_ASYNC,
                         XCB_GRAB_MODE_ASYNC);
}

/**
 * F1 alone may belong to another program, so help also comes with Ctrl, Shift or Alt. In a drag, Ctrl may be
 * held for small steps.
 */
static int GetKeysTakenWith(int modifiers) {
    const int held = modifiers & (XCB_MOD_MASK_SHIFT | XCB_MOD_MASK_CONTROL | XCB_MOD_MASK_1);
    if (held == 0) return XcbKeyGrabs::Help | XcbKeyGrabs::Arrows | XcbKeyGrabs::DragEnd;
    return held == XCB_MOD_MASK_CONTROL ? XcbKeyGrabs::Help | XcbKeyGrabs::DragEnd : XcbKeyGrabs::Help;
}

/** With Num Lock, some keys are digits. */
void XcbKeyGrabs::ReadLayout() {
    constexpr int modifierSets = 1 << 5;  // of Shift, Caps Lock, Ctrl, Alt and Num Lock
    const xcb_setup_t& setup = *xcb_get_setup(connection_);
    for (int code = setup.min_keycode; code <= setup.max_keycode; ++code)
        for (int modifiers = 0; modifiers < modifierSets; ++modifiers) {
            xcb_key_press_event_t press = {};
            press.detail = static_cast<xcb_keycode_t>(code);
            press.state = static_cast<std::uint16_t>(modifiers);
            const int keys = FindKeys(keyboard_.FindKey(press)) & GetKeysTakenWith(modifiers);
            if (keys != 0) places_.push_back({keys, press.detail, press.state});
        }
}

void XcbKeyGrabs::FollowLayout() {
    const int keys = keys_;
    LetGo();
    places_.clear();
    Take(editor_, top_, keys);
}

/** A key that is held stays the editor's until it comes up. */
NWindowId XcbKeyGrabs::FindEditor(const xcb_key_press_event_t& event) const {
    return event.event == top_ ? editor_ : NWindowId::None;
}

bool XcbKeyGrabs::IsOfDrag(int key) const { return keys_ & DragEnd & FindKeys(key); }
