#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <xkbcommon/xkbcommon-compose.h>
#include <xkbcommon/xkbcommon.h>

#include "platform/XcbConnection.h"

/** Knows what the keys of the user's keyboard mean. */
class XcbKeyboard {
public:
    explicit XcbKeyboard(XcbConnection& connection);

    /** True when the user has chosen another layout. */
    bool HandleEvent(const xcb_generic_event_t& event);

    /** An NKey. */
    int FindKey(const xcb_key_press_event_t& event);
    /** What a pressed key types, together with dead keys before it. */
    std::u16string FindText(const xcb_key_press_event_t& event);

private:
    template <class Object, void (*destroy)(Object*)> struct Destroyer {
        void operator()(Object* object) const { destroy(object); }
    };
    template <class Object, void (*destroy)(Object*)>
    using Owner = std::unique_ptr<Object, Destroyer<Object, destroy>>;

    /** False when the server does not tell the layout. */
    bool PrepareFor(const xcb_key_press_event_t& event);
    void ReadLayout();
    int FindCharacterKey(xkb_keycode_t key) const;

    XcbConnection& connection_;
    std::uint8_t eventKind_ = 0;  // that all events about keyboards have
    Owner<xkb_context, xkb_context_unref> context_;
    Owner<xkb_keymap, xkb_keymap_unref> keymap_;
    Owner<xkb_state, xkb_state_unref> state_;
    Owner<xkb_compose_state, xkb_compose_state_unref> compose_;
};
