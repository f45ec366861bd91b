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

/** With Num Lock, some keys are digits. In a drag, Ctrl may be held for small steps. */
void XcbKeyGrabs::ReadLayout() {
    constexpr int caps = XCB_MOD_MASK_LOCK, num = XCB_MOD_MASK_2, control = XCB_MOD_MASK_CONTROL;
    constexpr int modifierSets[] = {0,       caps,           num,           caps | num,
                                    control, control | caps, control | num, control | caps | num};
    const xcb_setup_t& setup = *xcb_get_setup(connection_);
    for (int code = setup.min_keycode; code <= setup.max_keycode; ++code)
        for (const int modifiers : modifierSets) {
            xcb_key_press_event_t press = {};
            press.detail = static_cast<xcb_keycode_t>(code);
            press.state = static_cast<std::uint16_t>(modifiers);
            const int keys = FindKeys(keyboard_.FindKey(press));
            const bool isTaken = modifiers & control ? keys == DragEnd : keys != 0;
            if (isTaken) places_.push_back({keys, press.detail, press.state});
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
